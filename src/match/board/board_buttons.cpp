#include "match/board/board_buttons.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "match/board/board_container.h"
#include "runtime/art/art.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

constexpr Point CENTER{BoardContainer::BOARD_CENTER_X, BoardContainer::BOARD_CENTER_Y};
constexpr double BTN_SHIFT_X = 15;  // from the centre to Done
constexpr double UNDO_SHIFT_X = 5;  // from Undo to the centre, while Done shows
constexpr double UNDO_SHIFT_Y = 46;
constexpr double LABEL_SIZE = 16;

void centre(Button& button, Point at) {
  button.moveTo(at.x - button.width() / 2, at.y - button.height() / 2);
}

}  // namespace

BoardButtons::BoardButtons()
    : rollBtn(addButton(assets()->newYellowButton(), "game.rollBtn", "Roll")),
      doubleBtn(addButton(Art::create("double_button"), "game.doubleBtn", "Double")),
      undoBtn(addButton(assets()->newRedButton(), "game.undoBtn", "Undo")),
      doneBtn(Environment::isPhone() ? addButton(assets()->newDoneButton(), "game.doneBtn", "Done")
                                     : nullptr) {
  centre(*rollBtn, CENTER);
  placeDouble(false);
  undoBtn->moveTo(rollBtn->x(), rollBtn->y() + UNDO_SHIFT_Y);
  if (!doneBtn) return;
  doneBtn->moveTo(CENTER.x + BTN_SHIFT_X, undoBtn->y());
  grayState_ = doneBtn->getAsset()->child("gray_state");
  grayState_->setAlpha(0);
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
  undoBtn->setX(shown ? CENTER.x - UNDO_SHIFT_X - undoBtn->width() : rollBtn->x());
}

void BoardButtons::startCountdown(const Callback<>& onEnd) {
  stopCountdown();
  countdown_ =
      tween(grayState_, {.alpha = 1}, CHANGE_TURN_TIME, {.ease = ease::linear, .complete = onEnd});
}

void BoardButtons::stopCountdown() {
  countdown_.cancel();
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
