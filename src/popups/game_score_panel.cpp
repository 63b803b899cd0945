#include "popups/game_score_panel.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "config/static_config.h"

namespace bg {

GameScorePanel::GameScorePanel(Ref<Container> asset, std::int32_t opponentId,
                               const List<std::int32_t>& scores)
    : asset_(std::move(asset)), opponentId_(opponentId) {
  write("title_txt", I18n::getVar("Game score"));
  write("vs_txt", I18n::getVar("vs."));
  const Ref<User> me = StaticConfig->my_user;
  const Ref<User> opponent = User::staticGet(opponentId);
  if (asset_->child("my_name")) {
    constexpr double MIN_SIZE = 5;
    write("my_name", me->name(), MIN_SIZE);
    write("op_name", opponent->name(), MIN_SIZE);
  }
  const auto myAvatar = asset_->child<Container>("my_avatar");
  const auto opAvatar = asset_->child<Container>("op_avatar");
  if (myAvatar && opAvatar) {
    constexpr double SIZE = 43;
    myAvatar_ = make<Avatar>(myAvatar, SIZE, SIZE, me->avatarUrl());
    opAvatar_ = make<Avatar>(opAvatar, SIZE, SIZE, opponent->avatarUrl());
  }
  if (const auto share = asset_->child<Clip>("share_btn")) {
    shareBtn_ = make<Button>(share, "gameScorePanel.shareBtn");
    shareBtn_->setLabel(I18n::getVar("Share score"));
    shareBtn_->setVisible(!Environment::isMirvo());
    shareBtn_->listen(PointerEvent::CLICK, {this, &GameScorePanel::shareClicked});
  }
  if (scores) setScore(scores);
}

void GameScorePanel::write(const char* field, const Text& text, double minSize) {
  const auto txt = asset_->child<TextField>(field);
  txt->setText(text);
  StaticGUI::fitTextSize(txt, minSize);
}

void GameScorePanel::setScore(const List<std::int32_t>& scores) {
  scores_ = scores;
  write("my_score_txt", std::to_string(scores[0]));
  write("op_score_txt", std::to_string(scores[1]));
}

void GameScorePanel::shareClicked() {
  if (Globals->isGuest) {
    Shell::instance()->openLoginPopup();
    return;
  }
  shareBtn_->setEnabled(false);
  const Ref<IFactory> factory = Factory::getInstance();
  factory->getSocial()->shareGameScore(opponentId_, scores_);
  if (!Environment::isMirvo()) {
    factory->getService()->trackEvent("social", "Share", ShareSource::GAME_SCORE, 1,
                                      Dict{{"userId", Globals->userId}});
  }
  KontAgent::trackEvent("GameScore", "ClickShare");
}

void GameScorePanel::dispose() {
  if (shareBtn_) shareBtn_->unlisten(PointerEvent::CLICK, {this, &GameScorePanel::shareClicked});
}

}  // namespace bg
