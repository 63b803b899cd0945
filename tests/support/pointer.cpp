/*
 * Turns names of controls into pointer input on the current world's stage. `tap` and `canTap` use
 * the same lookup, whose empty `problem` means that the control can be reached.
 */
#include "tests/support/pointer.h"

#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "runtime/input/input.h"
#include "runtime/world/world.h"

namespace bg {

void tap(const Text& control) {
  const Control found = findControl(World::current().stage(), control);
  if (!found.problem.empty()) throw Error(found.problem);
  Input::current().press(found.place);
  // A press that the input refuses leaves it unpressed; that is how a tap made too soon shows.
  if (!Input::current().isPressed()) throw Error(control + " is tapped too soon after another");
  Input::current().release(found.place);
}

void tapAt(Point onStage) {
  Input::current().press(onStage);
  Input::current().release(onStage);
}

bool canTap(const Text& control) {
  return findControl(World::current().stage(), control).problem.empty();
}

bool sees(const Text& nameOrText) {
  return isShown(World::current().stage(), nameOrText);
}

}  // namespace bg
