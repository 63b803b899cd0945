/*
 * Fits the shared bar to the top of wider screens and adds the experience display and the score
 * panel. The art's two ends move towards or away from the middle as the width changes, while the
 * background stretches. setSize() applies only the difference from the last layout, so
 * layoutWidth_ must match where the parts stand. postConstruct() decides between showing bets and
 * scores or a tournament's plainer bar.
 */
#include "match/screen/view/game_top_bar.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "config/user.h"
#include "match/items/player_items.h"
#include "match/screen/features/game_features.h"
#include "match/screen/view/xp_game_bar.h"
#include "popups/game_score_panel.h"
#include "runtime/art/art.h"

#include <algorithm>

namespace bg {

namespace {

constexpr double TOP_BAR_AVATAR_SIZE = 53;
/// The art is drawn for this width, and never spread wider.
constexpr double MAX_WIDTH = 1360;
/// On a narrower screen the players would touch the bets, so the whole bar shrinks.
constexpr double MIN_WIDTH = 1100;

constexpr const char* LEFT_END[] = {"my_turn", "my_name", "my_timer", "my_timer_icon"};
constexpr const char* RIGHT_END[] = {"op_turn",       "op_name",     "op_timer",
                                     "op_timer_icon", "op_xp_plate", "op_xp_level"};

// Accepts null because xpBar_ is not created when isMirvo() holds.
void shift(const Ref<DisplayObject>& part, double by) {
  if (part) part->setX(part->x() + by);
}

}  // namespace

GameTopBar::GameTopBar() : GameBar(TOP_BAR_AVATAR_SIZE, "Current bet"), layoutWidth_(MAX_WIDTH) {
  PlayerItems::opponents().gift->flip(true);
  ui.hide("score_panel");
  if (Environment::isMirvo()) return;
  for (const char* child : {"xp_bar", "op_xp_plate", "op_xp_level"}) ui.show(child);
  xpBar_ = ui.own(make<XPGameBar>(ui.get("xp_bar")));
  ui.text("op_xp_level", "")->setLinkFormat(XPGameBar::levelFormat());
}

GameTopBar::~GameTopBar() = default;

void GameTopBar::postConstruct() {
  const Ref<GameTournament> tournament = GameFeatures->tournament;
  if (tournament->hasMatchClock()) addMatchClock(Art::create("top_match_clock"));
  // Bets and score go together: a tournament location or a match clock removes both.
  showsScore_ = !tournament->currentTournamentLocation() && !tournament->hasMatchClock();
  if (showsScore_) return;
  hideBets();
  ui.hide("bet_image");
}

Ref<XPBar> GameTopBar::xpBar() const {
  return xpBar_;
}

void GameTopBar::setOpponent(const Ref<User>& user) {
  GameBar::setOpponent(user);
  if (Environment::isMirvo()) return;
  ui.get<TextField>("op_xp_level")
      ->setStyledText(I18n::getVar("Level <a>$level$</a>", {{"level", user->xp_level()}}));
}

void GameTopBar::setScore(const Ref<User>& user, const List<std::int32_t>& scores) {
  // Built at the first score and reused afterwards; later calls pass on the scores alone.
  if (!scorePanel_) scorePanel_ = ui.own(make<GameScorePanel>(ui.get("score_panel"), user->id));
  scorePanel_->setScore(scores);
  // The panel is updated even where showsScore_ keeps it hidden.
  ui.show("score_panel", showsScore_);
}

void GameTopBar::setSize(double w, double h) {
  constexpr double MARGIN = 4;
  moveTo(0, -h / 2);
  // Shrinks below 1100 but never enlarges: a width of 1000 gives about 0.91.
  setScale(std::min(1.0, w / MIN_WIDTH));
  ui.get("back")->setScaleX(std::max(1.0, w / ui.art()->width()));

  // Uses unscaled units, so a narrow screen counts as 1100. A width of 1000 gives 1100 - 8 = 1092,
  // and very wide screens stop at 1360.
  const double width = std::min(std::max(w, MIN_WIDTH) - 2 * MARGIN, MAX_WIDTH);
  // Half the change goes to each end. From 1360 to 1092 both move inwards by 134; from there to
  // 1192 the result is -50, which moves them outwards. The same size twice moves nothing.
  const double inwards = (std::exchange(layoutWidth_, width) - width) / 2;
  for (const char* name : LEFT_END) shift(ui.get<DisplayObject>(name), inwards);
  for (const char* name : RIGHT_END) shift(ui.get<DisplayObject>(name), -inwards);
  shift(me_.avatar, inwards);
  shift(xpBar_, inwards);
  shift(op_.avatar, -inwards);
  // Has to follow the shifts, because it reads where the pictures are now. The gifts hang 1.2 * 53
  // = 63.6 below the centres.
  placeGiftSlots({0, 1.2 * TOP_BAR_AVATAR_SIZE});
}

}  // namespace bg
