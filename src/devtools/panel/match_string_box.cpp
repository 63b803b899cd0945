/*
 * Draws a dialog around its own origin, with a caption, a one-line input and a button, and centres
 * itself once it is added to the stage. A click on the button takes the box off the stage and then
 * passes the typed text to the callback given at construction.
 */
#include "devtools/panel/match_string_box.h"

#include "app/helpers/static_gui.h"
#include "runtime/display/display_event.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"

namespace bg {

namespace {
constexpr Rect BOX{-200, -100, 400, 200};
}

MatchStringBox::MatchStringBox(Callback<const Text&> onEnter)
    : onEnter_(std::move(onEnter)), input_(make<TextField>("", TextFormat{.size = 20})) {
  setName("matchStringBox");
  StaticGUI::drawRect(drawing(), BOX, 0xFFFFFF);

  const auto caption = make<TextField>("matchString:", TextFormat{.size = 20});
  // The caption ends at x = -35 whatever its width, which leaves a gap of 10 before the input at
  // -25.
  caption->moveTo(-35 - caption->width(), -45);
  add(caption);

  input_->setName("matchStringInput");
  input_->setWidth(200);
  input_->setHeight(30);
  input_->setBorder(0x000000);
  input_->setMultiline(false);
  input_->setEditable(true);
  input_->moveTo(-25, -45);
  add(input_);

  const Ref<Container> button = StaticGUI::createTestButton("Enter", 100, 40, 0xFFFFFF, 0x000000);
  button->moveTo(-50, 25);
  button->listen(PointerEvent::CLICK, {this, &MatchStringBox::enter});
  add(button);
  listen(DisplayEvent::ADDED, {this, &MatchStringBox::added});
}

void MatchStringBox::added() {
  moveTo(stage()->stageWidth() / 2, stage()->stageHeight() / 2);
  stage()->setFocus(input_);
}

void MatchStringBox::enter() {
  detach();
  onEnter_(input_->text());
}

}  // namespace bg
