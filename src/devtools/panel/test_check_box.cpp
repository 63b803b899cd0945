/*
 * Shows one switch as a labelled clip whose frame follows the state held in the TestInfo. The box
 * has no copy of that state and reads it again after each click and whenever it is added to the
 * stage.
 */
#include "devtools/panel/test_check_box.h"

#include "app/debug/test_unit.h"
#include "app/widgets/controls.h"
#include "runtime/art/art.h"
#include "runtime/display/display_event.h"

namespace bg {

TestCheckBox::TestCheckBox(Ref<TestInfo> info)
    : info_(std::move(info)), art_(Art::create("test_check_box")) {
  add(art_);
  Controls(art_).text("label", info_->name);
  setHandCursor(true);
  setChildrenEnabled(false);
  listen(PointerEvent::CLICK, {this, &TestCheckBox::flip});
  listen(DisplayEvent::ADDED, {this, &TestCheckBox::showState});  // code changes switches too
  showState();
}

void TestCheckBox::flip() {
  info_->toggle();
  showState();
  // The action runs last, when the info and the picture already have the new state.
  info_->callFunction();
}

void TestCheckBox::showState() {
  art_->stopAt(info_->isActive ? "on" : "off");
}

}  // namespace bg
