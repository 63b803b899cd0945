/*
 * Fills in the opponent's name and picture and offers two ways out, a new match or leaving the
 * game; both call the game screen first and then remove the popup.
 */
#include "match/result/opponent_left_popup.h"

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"

namespace bg {

OpponentLeftPopup::OpponentLeftPopup(const Ref<GameScreen>& game)
    : Popup(assets()->newOpponentLeftPopup()), game_(game) {}

void OpponentLeftPopup::init() {
  const Ref<User> opponent = game_.lock()->getOpponent();
  ui.cutText("left_txt", I18n::getVar("Opponent has left the match"));
  constexpr double MIN_NAME_SIZE = 17;  // what is still too long is cut
  StaticGUI::setText(ui.text("op_name", opponent->name(), MIN_NAME_SIZE), opponent->name());
  ui.avatar("op_avatar", 108, opponent->avatarUrl());
  ui.button("play_now_btn", "opponentLeftPopup.playBtn", I18n::getVar("Play now"),
            {this, &OpponentLeftPopup::playNow});
  ui.button("close_btn", "opponentLeftPopup.closeBtn", {this, &OpponentLeftPopup::close});
}

void OpponentLeftPopup::playNow() {
  // Disabled before the game screen is called, so that a second tap cannot ask for another match.
  ui.get<Button>("play_now_btn")->setEnabled(false);
  game_.lock()->playAgain();
  removeMyself();
}

void OpponentLeftPopup::close() {
  game_.lock()->exitGame();
  removeMyself();
}

}  // namespace bg
