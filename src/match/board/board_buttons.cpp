/*
 * Creates the board's buttons, places them around fixed centres and runs the countdown on Done.
 * The opacity of the gray cover is both the picture of the countdown and its memory: holding Undo
 * cancels the tween, and letting go starts a new one from the opacity reached. Without a Done
 * button there is no cover either, and Undo keeps to the middle.
 */
#include "match/board/board_buttons.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "match/board/board_container.h"
#include "runtime/art/art.h"
#include "runtime/display/pointer_event.h"
#include "runtime/tween/tween.h"

#include <utility>

namespace bg {

namespace {

constexpr Point CENTER{BoardContainer::BOARD_CENTER_X, BoardContainer::BOARD_CENTER_Y};
/// The place of Undo, or the middle between Undo and Done: in the half without the player's dice,
/// between the fifth pieces of the upper and the lower points.
constexpr Point TURN_CENTER{-135, 23};
constexpr double BTN_SHIFT_X = 4;  // from there to each button, while both show
constexpr double LABEL_SIZE = 16;

void centre(Button& button, Point at) {
  button.moveTo(at.x - button.width() / 2, at.y - button.height() / 2);
}

}  // namespace

BoardButtons::BoardButtons()
    : rollBtn(addButton(assets()->newYellowButton(), "game.rollBtn", "Roll")),
      doubleBtn(addButton(Art::create("double_button"), "game.doubleBtn", "Double")),
      undoBtn(addButton(Art::create("undo_button"), "game.undoBtn", "Undo")),
      doneBtn(Environment::isPhone() ? addButton(assets()->newDoneButton(), "game.doneBtn", "Done")
                                     : nullptr) {
  centre(*rollBtn, CENTER);
  placeDouble(false);
  centre(*undoBtn, TURN_CENTER);
  // Elsewhere grayState_ stays null, which stopCountdown allows for.
  if (!doneBtn) return;
  doneBtn->moveTo(TURN_CENTER.x + BTN_SHIFT_X, undoBtn->y());
  grayState_ = doneBtn->getAsset()->child("gray_state");
  grayState_->setAlpha(0);
  undoBtn->listen(PointerEvent::DOWN, {this, &BoardButtons::holdCountdown});
  // OUT counts as well, because a finger may slide off Undo before it is lifted.
  for (const char* end : {PointerEvent::UP, PointerEvent::OUT}) {
    undoBtn->listen(end, {this, &BoardButtons::letCountdownGoOn});
  }
}

Ref<Button> BoardButtons::addButton(const Ref<Clip>& art, const Text& id, const Text& label) {
  const auto button = make<Button>(art, id);
  button->setLabel(I18n::getVar(label));
  button->setFontSize(LABEL_SIZE);
  button->setVisible(false);
  add(button);
  return button;
}

void BoardButtons::placeDouble(bool isCubeMine) {
  centre(*doubleBtn, {-291, isCubeMine ? 201. : 56.});
}

void BoardButtons::showDone(bool shown) {
  if (!doneBtn) return;
  doneBtn->setVisible(shown);
  // Together, Undo ends at -135 - 4 = -139 and Done begins at -131, which leaves a gap of 8.
  // Alone, Undo is centred on -135.
  undoBtn->setX(TURN_CENTER.x - (shown ? BTN_SHIFT_X + undoBtn->width() : undoBtn->width() / 2));
}

void BoardButtons::startCountdown(const Callback<>& onEnd) {
  stopCountdown();
  onCountdownEnd_ = onEnd;
  runCountdown();
}

void BoardButtons::runCountdown() {
  // A cover at opacity 0.4 leaves 3 * 0.6 = 1.8 seconds. This holds only while the easing is
  // linear.
  const double left = CHANGE_TURN_TIME * (1 - grayState_->alpha());
  countdown_ =
      tween(grayState_, {.alpha = 1}, left, {.ease = ease::linear, .complete = onCountdownEnd_});
}

/// A player who has pressed Undo in time must not lose it by lifting the finger late.
void BoardButtons::holdCountdown() {
  if (countdown_.isOver()) return;
  countdown_.cancel();
  isCountdownHeld_ = true;
}

void BoardButtons::letCountdownGoOn() {
  // Clearing the flag in the same step lets UP followed by OUT resume the countdown just once.
  if (std::exchange(isCountdownHeld_, false)) runCountdown();
}

void BoardButtons::stopCountdown() {
  countdown_.cancel();
  // Otherwise lifting the finger from Undo after the stop would start the countdown again.
  isCountdownHeld_ = false;
  if (grayState_) grayState_->setAlpha(0);
}

void BoardButtons::hideAll() {
  for (const Ref<Button>& button : {rollBtn, doubleBtn, undoBtn}) button->setVisible(false);
  showDone(false);
}

void BoardButtons::dispose() {
  stopCountdown();
  for (const Ref<DisplayObject>& button : children()) button.as<Button>()->dispose();
  removeAll();
}

}  // namespace bg
