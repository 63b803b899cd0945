/*
 * Presents one toggle above the Roll button with a closed and an open face, of which one shows at
 * a time. A tap or a call of changeState flips isOpen_, redraws through setOpen and then runs the
 * matching callback. show goes back to the closed face without any callback.
 */
#include "bonuses/side_bets/in_game_betting_lucky_button.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "bonuses/side_bets/betting_options.h"
#include "runtime/data/letter_case.h"

namespace bg {

namespace {

struct Face {
  const char* button;
  const char* id;
  const char* sparks;
  bool isOpen;
};
constexpr Face FACES[] = {{"state1", "IGBLuckyButton.state1", "state1_anim", false},
                          {"state2", "IGBLuckyButton.state2", "state2_anim", true}};

}  // namespace

InGameBettingLuckyButton::InGameBettingLuckyButton(const Ref<Button>& rollBtn, Callback<> onOpen,
                                                   Callback<> onClose)
    : rollBtn_(rollBtn),
      onOpen_(std::move(onOpen)),
      onClose_(std::move(onClose)),
      ui(assets()->newIGBLuckyButton()) {
  add(ui.art());
  for (const Face& face : FACES) {
    ui.button(face.button, face.id, upperCase(I18n::getVar("Feeling Lucky?")),
              {this, &InGameBettingLuckyButton::clicked});
    // Otherwise the sparks could take taps meant for the button.
    ui.get(face.sparks)->setPointerEnabled(false);
    ui.get(face.sparks)->setChildrenEnabled(false);
  }
  const auto closed = ui.get<Button>("state1");
  // Centres the closed face over the Roll button, with its bottom on that button's top edge: for x
  // 100, width 200 and a face 120 wide, x becomes 140.
  moveTo(rollBtn->x() + (rollBtn->width() - closed->width()) / 2, rollBtn->y() - closed->height());
}

void InGameBettingLuckyButton::show(bool visible) {
  // This comes before setOpen, which plays the sparks only if there is a parent.
  visible ? rollBtn_->parent()->add(this) : detach();
  setOpen(false);
}

void InGameBettingLuckyButton::setOpen(bool isOpen) {
  isOpen_ = isOpen;
  for (const Face& face : FACES) {
    const bool shows = face.isOpen == isOpen;
    ui.show(face.button, shows);
    ui.show(face.sparks, shows);
    const auto sparks = ui.get<Clip>(face.sparks);
    shows&& parent() ? sparks->play() : sparks->stopAt(1);
  }
}

void InGameBettingLuckyButton::changeState() {
  setOpen(!isOpen_);
  isOpen_ ? onOpen_() : onClose_();
}

void InGameBettingLuckyButton::clicked() {
  changeState();
  // Taps that open the offer are tracked here; the skip setting calls changeState directly and so
  // is not counted as a click.
  if (isOpen_) BettingOptions::track("Click", "Feeling Lucky button");
}

void InGameBettingLuckyButton::dispose() {
  show(false);
  ui.dispose();
}

}  // namespace bg
