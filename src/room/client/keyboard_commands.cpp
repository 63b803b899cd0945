/*
 * Waits for one debug key combination on the stage, then copies the full logs to the clipboard and
 * lays their tail over the game. initListener must run first, since it stores the container that
 * show draws into.
 */
#include "room/client/keyboard_commands.h"

#include "framework/logs/logger.h"
#include "framework/timers/listeners.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"

#include <algorithm>
#include <cstddef>
#include <string>

namespace bg {

namespace {
const PerWorld<Logger> keyboardCommandsLog{"KeyboardCommands", 10};
}

void DebugKeys::initListener(const Ref<Container>& stage) {
  stage_ = stage;
  RT3_vs_RT2::myAddEventListener("KeyboardCommands", stage, KeyEvent::DOWN,
                                 {this, &DebugKeys::keyDown});
}

void DebugKeys::keyDown(const KeyEvent& event) {
  const KeyEvent::Key& key = event.key;
  if (!key.control || !key.shift || !key.alt) return;
  // Shift is held, so the 2 key may arrive as the character it types, which is @ on a US keyboard.
  if (key.character != "2" && key.character != "@") return;
  keyboardCommandsLog->info("Showing traces");
  const Text traces = StaticFunctions::getTraces();
  StaticFunctions::setClipboard(traces);
  show(traces);
}

/// Only the end is shown, since drawing all the logs takes many seconds. The game can be played on
/// beneath it.
void DebugKeys::show(const Text& traces) {
  constexpr std::size_t SHOWN_UNITS = 5000;
  std::u16string units = toUnits(traces);
  // Of 12000 UTF-16 units, the first 7000 are dropped.
  if (units.size() > SHOWN_UNITS) units.erase(0, units.size() - SHOWN_UNITS);
  const auto field = make<TextField>(fromUnits(units));
  field->setOutline(TextField::Outline{.width = 4, .colour = 0xFFFFFF});
  field->setWordWrap(true);
  field->setWidth(stage_->stage()->stageWidth());
  // A field taller than the stage moves up until its end is visible: heights of 600 and 900 give
  // -300.
  field->setY(std::min(0.0, stage_->stage()->stageHeight() - field->height()));
  field->setPointerEnabled(false);
  stage_->add(field);
}

}  // namespace bg
