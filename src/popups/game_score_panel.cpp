/*
 * Fills in the art of a two-player score panel and lets the player share the result. Names,
 * avatars and the share button are looked up first, so art without them works too. setScore() both
 * shows the scores and keeps them, and the share button later sends the kept ones.
 */
#include "popups/game_score_panel.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "config/static_config.h"

namespace bg {

GameScorePanel::GameScorePanel(Ref<Container> asset, std::int32_t opponentId,
                               const List<std::int32_t>& scores)
    : ui(std::move(asset)), opponentId_(opponentId) {
  ui.text("title_txt", I18n::getVar("Game score"));
  ui.text("vs_txt", I18n::getVar("vs."));
  const Ref<User> me = StaticConfig->my_user;
  const Ref<User> opponent = User::staticGet(opponentId);
  // Only the player's own field is tested, so art that has "my_name" needs "op_name" as well.
  if (ui.has("my_name")) {
    constexpr double MIN_SIZE = 5;
    ui.text("my_name", me->name(), MIN_SIZE);
    ui.text("op_name", opponent->name(), MIN_SIZE);
  }
  if (ui.has("my_avatar") && ui.has("op_avatar")) {
    ui.avatar("my_avatar", 43, me->avatarUrl());
    ui.avatar("op_avatar", 43, opponent->avatarUrl());
  }
  if (ui.has("share_btn")) {
    ui.button("share_btn", "gameScorePanel.shareBtn", I18n::getVar("Share score"),
              {this, &GameScorePanel::shareClicked});
    ui.show("share_btn", !Environment::isMirvo());
  }
  // Without scores, the art's own texts stay until setScore() is called.
  if (scores) setScore(scores);
}

// The list needs two entries, the player's own score first: {3, 5} puts 3 in "my_score_txt" and 5
// in "op_score_txt".
void GameScorePanel::setScore(const List<std::int32_t>& scores) {
  scores_ = scores;
  ui.text("my_score_txt", std::to_string(scores[0]));
  ui.text("op_score_txt", std::to_string(scores[1]));
}

void GameScorePanel::shareClicked() {
  // The button stays enabled here, so a guest can press it again.
  if (Globals->isGuest) {
    Shell::instance()->openLoginPopup();
    return;
  }
  // Nothing in this class enables the button again, not even a new score.
  ui.get<Button>("share_btn")->setEnabled(false);
  social()->shareGameScore(opponentId_, scores_);
  if (!Environment::isMirvo()) {
    service()->trackEvent("social", "Share", ShareSource::GAME_SCORE, 1,
                          Dict{{"userId", Globals->userId}});
  }
  KontAgent::trackEvent("GameScore", "ClickShare");
}

}  // namespace bg
