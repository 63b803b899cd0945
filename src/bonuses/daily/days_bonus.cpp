/*
 * Labels the days of the streak panel and moves a light along them, one day per timer tick.
 * showDay sets the lights and also cancels the pending tick, so step must call it before it
 * schedules the next one.
 */
#include "bonuses/daily/days_bonus.h"

#include "app/helpers/i18n.h"
#include "bonuses/daily/slot_records.h"
#include "bonuses/daily/slot_sounds.h"

namespace bg {

namespace {

constexpr std::int32_t DAYS = SpinResult::LONGEST_STREAK;
constexpr double STEP_SECONDS = 0.2;

}  // namespace

DaysBonus::DaysBonus(const Ref<Container>& art, const List<std::int32_t>& bonuses) : ui(art) {
  // Days count from 1 and the list from 0. Day 7 reads "7+", and a day without a configured bonus
  // gets an empty text.
  for (std::size_t day = 1; day <= DAYS; ++day) {
    const std::string number = std::to_string(day);
    const std::string dayNum = day == DAYS ? number + "+" : number;
    ui.text("dayTxt" + number, I18n::getVar("Day $dayNum$", {{"dayNum", dayNum}}));
    ui.text("tokensTxt" + number, day <= bonuses.size() ? std::to_string(bonuses[day - 1]) : "");
  }
  reset();
}

void DaysBonus::startAnimation(std::int32_t targetDay, const Callback<>& onComplete) {
  targetDay_ = targetDay;
  onComplete_ = onComplete;
  reset();
  if (targetDay < 1) return onComplete();
  step(1);
}

// With target 3, day 1 lights at once, day 2 after 0.2 seconds and day 3 after 0.4, where the
// callback runs. The target must not exceed DAYS.
void DaysBonus::step(std::int32_t day) {
  showDay(day);
  SlotSounds::play(day == targetDay_ ? SlotSounds::LAST_DAY : SlotSounds::DAY);
  if (day == targetDay_) return onComplete_();
  nextStep_ = callLater(STEP_SECONDS, {this, [this, day] { step(day + 1); }});
}

void DaysBonus::showDay(std::int32_t day) {
  stopAnimation();
  for (std::int32_t each = 1; each <= DAYS; ++each) {
    ui.get<Clip>("day" + std::to_string(each))->stopAt(each == day ? "on" : "off");
  }
}

}  // namespace bg
