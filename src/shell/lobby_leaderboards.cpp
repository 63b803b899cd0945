/*
 * Connects the lobby's view to the rankings. App events open and close the top leaderboard, which
 * is a shared instance placed in a layer of the view and fitted again when the stage is resized.
 * Outside the mobile edition the constructor also fills the friends bar and shows achievements
 * that Main has collected in Globals. Disposing stops the listeners and empties both layers.
 */
#include "shell/lobby_leaderboards.h"

#include "app/app.h"
#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/tracking.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "lobby/view/lobby_view.h"
#include "model/player/my_xp.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/display/stage.h"
#include "social/friends_bar/leaderboard.h"
#include "social/leaderboard/achievement_popup.h"
#include "social/leaderboard/leaderboard_top_segmeted.h"

namespace bg {

namespace {

constexpr Point FRIENDS_BAR_PLACE{-350, 149};
constexpr Point TOP_PLACE{-313, -314};  ///< except on phones

}  // namespace

LobbyLeaderboards::LobbyLeaderboards(const Ref<LobbyView>& view) : view_(view) {
  ui.onApp(AppEvent::OPEN_LEADERBOARD_TOP, {this, &LobbyLeaderboards::openTop});
  ui.onApp(AppEvent::CLOSE_LEADERBOARD_TOP, {this, &LobbyLeaderboards::closeTop});
  // The mobile edition stops here, so its friends layer stays empty and achievements are not
  // listened for.
  if (Environment::isMobile()) return;
  addFriendsBar();
  ui.onService(BGLoaderEvent::TOURNAMENT_ACHIEVEMENT_RECEIVED,
               {this, &LobbyLeaderboards::showAchievement});
  // An achievement may have arrived before this lobby was opened, when nothing here was listening.
  // A user's first match comes before such notices.
  if (!StaticConfig->isUserFirstMatch()) showAchievement();
}

LobbyLeaderboards::~LobbyLeaderboards() = default;

void LobbyLeaderboards::addFriendsBar() {
  Leaderboard::init();
  const Ref<Leaderboard> bar = Leaderboard::getInstance();
  bar->moveTo(FRIENDS_BAR_PLACE);
  view_->layers().lbFriends->add(bar);
  bar->updateLevel(MyXp::instance()->level());
}

void LobbyLeaderboards::showAchievement() {
  // With another popup open, the achievement is skipped but stays in Globals, so a later call can
  // still show it.
  if (Globals->achievement.empty() || view_->msm()->isShowing()) return;
  view_->msm()->showPopup(make<AchievementPopup>());
}

void LobbyLeaderboards::openTop() {
  if (Globals->isGuest) return Shell::instance()->openLoginPopup();
  KontAgent::trackEvent("LeaderBoard", "Show");
  Tutorial::INSTANCE->closeTutorial(Tutorial::LOBBY, Tutorial::LEADERBOARD_TOP);
  Display::exitFullScreen();
  const Ref<LeaderboardTopSegmeted> top = LeaderboardTopSegmeted::getInstance();
  view_->layers().lbTop->setVisible(true);
  view_->layers().lbTop->add(top);
  placeTop();
  // The stage is taken from the leaderboard itself, so this has to follow its adding to the layer.
  ui.on(top->stage(), DisplayEvent::RESIZE, {this, &LobbyLeaderboards::placeTop});
}

void LobbyLeaderboards::placeTop() {
  LeaderboardTopSegmeted::getInstance()->fit(Environment::isPhone() ? Point{} : TOP_PLACE);
}

void LobbyLeaderboards::closeTop() {
  view_->layers().lbTop->removeAll();
  view_->layers().lbTop->setVisible(false);
}

void LobbyLeaderboards::dispose() {
  // Listeners go first, so that no event can open the leaderboard again while the layers are
  // emptied.
  ui.dispose();
  closeTop();
  view_->layers().lbFriends->removeAll();
}

}  // namespace bg
