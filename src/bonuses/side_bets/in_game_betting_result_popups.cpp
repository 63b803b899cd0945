/*
 * Plays the win and lose popups from tables of timed motions. The base constructor applies the
 * first poses at once, turns the other entries into delayed tweens and schedules its own dispose,
 * so a popup goes away without being closed. The win popup adds a count-up of the prize, timed to
 * its table. dispose may also come early from the owner, and therefore stops whatever is still
 * running.
 */
#include "bonuses/side_bets/in_game_betting_result_popups.h"

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "model/player/tokens_animation.h"
#include "runtime/tween/tween.h"

namespace bg {

/// Where a child goes between two moments, in seconds. A motion that ends at 0 is its first pose.
struct InGameBettingResultPopup::Motion {
  const char* child;
  double from;
  double to;
  // A goal names just what changes; pose leaves the other properties as they are.
  Goal goal;
};

namespace {

using Motion = InGameBettingResultPopup::Motion;

// Shared by the money title's motions and the start of the count, so the amount begins to run as
// the title lands.
constexpr double COUNT_DELAY = 1.1;
constexpr double WIN_SECONDS = 3.7;
// Parts overshoot and settle: "bck" starts at 0.07 of its size, reaches 1.1 at 0.3 s and returns
// to 1 at 0.4 s. The last motion here ends at 1.2 s, and the rest of WIN_SECONDS is left for the
// count and for reading.
constexpr Motion WIN[] = {
    {"bck", 0, 0, {.scale = 0.07, .alpha = 0}},
    {"bck", 0, 0.3, {.scale = 1.1, .alpha = 1}},
    {"bck", 0.3, 0.4, {.scale = 1}},
    {"burst", 0, 0, {.scale = 0.05, .alpha = 0.82}},
    {"burst", 0.5, 0.7, {.scale = 1.51, .alpha = 0.5}},
    {"burst", 0.7, 0.9, {.scale = 1.92, .alpha = 0}},
    {"small_shine", 0, 0, {.alpha = 0}},
    {"small_shine", 0.7, 1, {.alpha = 1}},
    {"l_vensel", 0, 0, {.x = -10, .scale = 0.657, .alpha = 0.37}},
    {"l_vensel", 0.4, 0.6, {.x = -112, .scale = 1.09, .alpha = 1}},
    {"l_vensel", 0.6, 0.8, {.x = -100, .scale = 1}},
    {"r_vensel", 0, 0, {.x = 10, .scale = 0.657, .alpha = 0.37}},
    {"r_vensel", 0.4, 0.6, {.x = 115, .scale = 1.09, .alpha = 1}},
    {"r_vensel", 0.6, 0.8, {.x = 103, .scale = 1}},
    {"lucky_title", 0, 0, {.scale = 0.078, .alpha = 0}},
    {"lucky_title", 0.6, 0.8, {.scale = 1.1, .alpha = 1}},
    {"lucky_title", 0.8, 0.9, {.scale = 1}},
    {"win_title", 0, 0, {.y = 15, .alpha = 0}},
    {"win_title", 0.8, 1, {.alpha = 1}},
    {"win_title", 1, 1.1, {.y = 9}},
    {"money_title", 0, 0, {.scale = 9.9, .alpha = 0}},
    {"money_title", 0.8, COUNT_DELAY, {.scale = 0.65, .alpha = 1}},
    {"money_title", COUNT_DELAY, 1.2, {.scale = 1}},
};

constexpr double LUCK_FIELD_ANIMATION_DELAY = 2.5;
constexpr double VENSELS_ANIMATION_DELAY = 3.4;
// Both the popup's life and the end of the last "t_vensel" and "b_vensel" motions, so it is
// removed as they finish fading. A new value also changes the length of that fade, which starts at
// 3.6 s.
constexpr double LOSE_SECONDS = 4.3;
constexpr Motion LOSE[] = {
    {"bck", 0, 0, {.scale = 0.07, .alpha = 0}},
    {"bck", 0, 0.3, {.scale = 1.1, .alpha = 1}},
    {"bck", 0.3, 0.4, {.scale = 1}},
    {"t_vensel", 0, 0, {.y = -37, .scaleX = 0.21, .alpha = 0}},
    {"t_vensel", 0.3, 0.5, {.scaleX = 1.07, .alpha = 1}},
    {"t_vensel", 0.5, 0.6, {.scaleX = 1}},
    {"t_vensel", 0.6, 0.8, {.y = -52}},
    {"t_vensel", 0.8, 0.9, {.y = -32}},
    {"t_vensel", VENSELS_ANIMATION_DELAY, 3.6, {.y = -27}},
    {"t_vensel", 3.6, LOSE_SECONDS, {.y = -62, .alpha = 0}},
    {"b_vensel", 0, 0, {.y = 31, .scaleX = 0.21, .alpha = 0}},
    {"b_vensel", 0.3, 0.5, {.scaleX = 1.07, .alpha = 1}},
    {"b_vensel", 0.5, 0.6, {.scaleX = 1}},
    {"b_vensel", 0.6, 0.8, {.y = 46}},
    {"b_vensel", 0.8, 0.9, {.y = 26}},
    {"b_vensel", VENSELS_ANIMATION_DELAY, 3.6, {.y = 21}},
    {"b_vensel", 3.6, LOSE_SECONDS, {.y = 56, .alpha = 0}},
    {"luck_text", 0, 0, {.scale = 2.44, .alpha = 0}},
    {"luck_text", 0.7, 1.1, {.scale = 0.9, .alpha = 1}},
    {"luck_text", 1.1, 1.2, {.scale = 1}},
    {"luck_text", LUCK_FIELD_ANIMATION_DELAY, 3.5, {.alpha = 0}},
};

void pose(DisplayObject& child, const Goal& goal) {
  child.moveTo(goal.x.value_or(child.x()), goal.y.value_or(child.y()));
  if (goal.scale) child.setScale(*goal.scale);
  if (goal.scaleX) child.setScaleX(*goal.scaleX);
  if (goal.alpha) child.setAlpha(*goal.alpha);
}

}  // namespace

InGameBettingResultPopup::InGameBettingResultPopup(const Ref<Clip>& art,
                                                   std::span<const Motion> motions, double seconds)
    : ui(art) {
  add(art);
  // Taps go through to the board beneath, as the popup has nothing to press.
  setPointerEnabled(false);
  setChildrenEnabled(false);
  for (const Motion& motion : motions) {
    const auto child = ui.get<DisplayObject>(motion.child);
    // The tables write a literal 0 for first poses, so the exact comparison holds. An entry from
    // 0.3 to 0.5 becomes a tween of 0.2 s after a delay of 0.3 s.
    if (motion.to == 0) {
      pose(*child, motion.goal);
    } else {
      tween(child, motion.goal, motion.to - motion.from, {.delay = motion.from});
    }
  }
  ui.later(seconds, {this, &InGameBettingResultPopup::dispose});
}

void InGameBettingResultPopup::dispose() {
  // Timers, the count and the tweens are stopped before the popup leaves its parent, or they would
  // go on changing art that is off the board. The loop still reads ui.art() after ui.dispose, so
  // the art must remain reachable there. It covers direct children, which is where the motions
  // act.
  ui.dispose();
  TokensAnimation::removeAll(this);
  for (const Ref<DisplayObject>& child : ui.art()->children()) cancelTweens(child);
  detach();
}

InGameBettingWinPopup::InGameBettingWinPopup(std::int32_t winValue)
    : InGameBettingResultPopup(assets()->newIGBWinPopup(), WIN, WIN_SECONDS) {
  ui.text("win_title/win_text", I18n::getVar("You Won"));
  writeMoney(winValue);  // fits the field to the largest amount
  // The field then shows 1 until the count starts, matching the count's first value.
  writeMoney(1);
  // After COUNT_DELAY the amount runs from 1 to the prize, with writeMoney called on updates and
  // pulse at the end.
  const TokensAnimationParams count{.from = 1,
                                    .to = winValue,
                                    .onUpdate = {this, &InGameBettingWinPopup::writeMoney},
                                    .onComplete = {this, &InGameBettingWinPopup::pulse}};
  ui.later(COUNT_DELAY, {this, [this, count] { TokensAnimation::addAnimation(this, count); }});
}

void InGameBettingWinPopup::writeMoney(std::int32_t amount) {
  ui.text("money_title/money_text", "$" + StaticGUI::commaNum(amount));
}

void InGameBettingWinPopup::pulse() {
  // The second tween waits for the first: the title grows for 0.1 s and shrinks back over the next
  // 0.2 s.
  tween(ui.get("money_title"), {.scale = 1.54}, 0.1);
  tween(ui.get("money_title"), {.scale = 1}, 0.2, {.delay = 0.1});
}

InGameBettingLosePopup::InGameBettingLosePopup()
    : InGameBettingResultPopup(assets()->newIGBLosePopup(), LOSE, LOSE_SECONDS) {}

}  // namespace bg
