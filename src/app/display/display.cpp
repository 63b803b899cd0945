/*
 * Switches the stage in and out of full screen and reports which it is. On mobile, init()
 * registers no page callback and exitFullScreen() does nothing, so Environment::init() has to run
 * before init() for that check to work.
 */
#include "app/display/display.h"

#include "app/edition/environment.h"
#include "app/services/java_script.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

void Display::init() {
  if (Environment::isMobile()) return;
  Stage* stage = &World::current().stage();
  JavaScript::addCallback("exitFullScreen", {stage, [] { exitFullScreen(); }});
}

void Display::exitFullScreen() {
  if (!Environment::isMobile()) World::current().stage().setFullScreen(false);
}

void Display::fullScreen() {
  World::current().stage().setFullScreen(true);
}

bool Display::isFullScreen() {
  return World::current().stage().isFullScreen();
}

Text Display::disaplyState() {
  return isFullScreen() ? FULL_SCREEN_INTERACTIVE : NORMAL;
}

}  // namespace bg
