/*
 * Runs the tally after a spin as a chain of callbacks: the prize counts up, the streak lights run,
 * the friends bonus counts up, and the total comes last and calls the caller back. showLines
 * stores the result and the prize that the later steps read, so it comes before the writers. The
 * chain can be waiting on a pause, on a running count or on the streak panel. showAtOnce writes
 * the same lines with their final amounts and does not use the chain.
 */
#include "bonuses/daily/bonus_count.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "bonuses/daily/days_bonus.h"
#include "bonuses/daily/prize.h"
#include "bonuses/daily/slot_sounds.h"
#include "model/player/tokens_animation.h"

namespace bg {

namespace {

constexpr double PAUSE_SECONDS = 1.2;

// A text field and its two font sizes. Only the dollar amount inside the text gets amountSize, as
// in TOTAL, where the words have size 24 and the amount 36.
struct Line {
  const char* field;
  double bodySize;
  double amountSize;
};
constexpr Line PRIZE{"txt1", 26, 26};
constexpr Line FRIENDS{"txt3", 22, 22};
constexpr Line TOTAL{"txt4", 24, 36};

/// The lines are plain text, so that no name from the server is read as markup.
Ref<TextField> writeText(const Controls& ui, const Line& line, const Text& text) {
  const auto field = ui.get<TextField>(line.field);
  field->setFormat({.size = line.bodySize, .bold = true});
  field->setText(text);
  StaticGUI::fitTextSize(field, 8, 0);
  return field;
}

void writeAmount(const Controls& ui, const Line& line, const Text& pattern, std::int32_t amount,
                 Dict values = Dict::make()) {
  const Text money = "$" + StaticGUI::commaNum(amount);
  values.set("amount", money);
  const Ref<TextField> field = writeText(ui, line, I18n::getVar(pattern, values));
  // The amount is looked up in the finished text because the pattern decides where it stands.
  // "Total $50" gives 6, so characters 6 to 8 get the larger size. A text without the amount keeps
  // one size.
  const std::size_t from = field->text().rfind(money);
  if (from == Text::npos || line.amountSize == line.bodySize) return;
  field->setFormat({.size = line.amountSize}, from, from + money.size());
}

}  // namespace

// The width of the friends line is read here, before placeFriendsLine first changes it. The phone
// layout scales from this value each time, and so does not shrink a line that is already narrowed.
BonusCount::BonusCount(const Ref<Container>& art, const SlotConfig& config)
    : ui(art),
      days_(make<DaysBonus>(ui.get("days_bonus"), config.daysInRowBonuses)),
      bonusPerFriend_(config.bonusPerFriend),
      friendsLineWidth_(ui.get<TextField>(FRIENDS.field)->width()) {}

BonusCount::~BonusCount() = default;

// The pause, the count and the streak lights run independently of each other, so each has to be
// ended. Counts are registered under this object, which is why it is the key for removing them.
void BonusCount::stop() {
  nextStep_.cancel();
  TokensAnimation::removeAll(this);
  days_->stopAnimation();
}

void BonusCount::reset() {
  stop();
  for (const Line& line : {PRIZE, FRIENDS, TOTAL}) ui.hide(line.field);
  ui.hide("login_btn");
  days_->reset();
}

// Unlike start, this accepts a null prize. The total is the server's figure, while the friends
// amount is worked out here.
void BonusCount::showAtOnce(const SpinResult& result, const Ref<Prize>& prize) {
  showLines(result, prize);
  writePrize(prize ? prize->amount : 0);
  writeFriends(friendsAmount());
  writeTotal(result.totalBonus);
  days_->showDay(result.daysInRow);
}

// The lines.

void BonusCount::showLines(const SpinResult& result, const Ref<Prize>& prize) {
  // A count or pause left from an earlier result would otherwise go on and write over the new
  // lines.
  stop();
  result_ = result;
  prize_ = prize;
  for (const Line& line : {PRIZE, FRIENDS, TOTAL}) ui.show(line.field);
  placeFriendsLine();
}

/// A guest's line makes room for the login button.
void BonusCount::placeFriendsLine() {
  const auto field = ui.get<TextField>(FRIENDS.field);
  const bool isGuest = Globals->isGuest;
  ui.show("login_btn", isGuest);
  if (Environment::isPhone()) {
    // Phones keep the left edge and narrow the line to 45% for a guest. Elsewhere the full line
    // runs from -240 to 240, and a guest's from -184 to 16.
    field->setWidth(friendsLineWidth_ * (isGuest ? 0.45 : 1));
    field->setX(-275);
  } else {
    field->setWidth(isGuest ? 200 : 480);
    field->setX(isGuest ? -184 : -240);
  }
}

// Only a coin prize shows the amount. An item shows its name and a missing prize an empty line,
// whatever amount is passed.
void BonusCount::writePrize(std::int32_t amount) {
  if (prize_ && !prize_->isItem()) return writeAmount(ui, PRIZE, "$amount$", amount);
  writeText(ui, PRIZE, prize_ ? prize_->name : "");
}

void BonusCount::writeFriends(std::int32_t amount) {
  if (Globals->isGuest) {
    writeText(ui, FRIENDS, "No Friends Bonus");
  } else {
    writeAmount(ui, FRIENDS, "Friends Bonus($totalFriends$) = $amount$", amount,
                {{"totalFriends", result_.totalFriends}});
  }
}

void BonusCount::writeTotal(std::int32_t amount) {
  writeAmount(ui, TOTAL, "Total $amount$", amount);
}

// Multiplies as double, because 100,000 friends at 50,000 coins make 5,000,000,000, which
// overflows a 32-bit integer before wrapToInt could act.
std::int32_t BonusCount::friendsAmount() const {
  return wrapToInt(static_cast<double>(result_.totalFriends) * bonusPerFriend_);
}

// The steps, in their order.

void BonusCount::start(const SpinResult& result, const Ref<Prize>& prize,
                       const Callback<>& onComplete) {
  // The prize must not be null from here on; tryStopWheels in the view takes the other path when
  // there is none.
  onComplete_ = onComplete;
  showLines(result, prize);
  writePrize(0);
  writeFriends(0);
  writeTotal(0);
  if (prize->amount > 0) SlotSounds::play(SlotSounds::NUMBERS_UP);
  // An item has nothing to count, and writePrize(0) has already written its name.
  if (prize->isItem()) return prizeCounted();
  countUp(&BonusCount::writePrize, prize->amount, {this, &BonusCount::prizeCounted});
}

// With a streak of 0 there is no pause, and the panel calls back at once, so the chain goes
// straight on to the friends.
void BonusCount::prizeCounted() {
  goOn(&BonusCount::lightStreak, result_.daysInRow > 0);
}

void BonusCount::lightStreak() {
  days_->startAnimation(result_.daysInRow, {this, &BonusCount::streakLit});
}

void BonusCount::streakLit() {
  goOn(&BonusCount::countFriends, result_.totalFriends > 0);
}

// Tests the amount as well as the number of friends, since the bonus per friend may be 0.
void BonusCount::countFriends() {
  if (friendsAmount() <= 0) return friendsCounted();
  SlotSounds::play(SlotSounds::NUMBERS_UP);
  countUp(&BonusCount::writeFriends, friendsAmount(), {this, &BonusCount::friendsCounted});
}

// This pause comes even when no friends were counted. A streak of 3 without friends gives a pause,
// the lights, another pause and then the total.
void BonusCount::friendsCounted() {
  nextStep_ = callLater(PAUSE_SECONDS, {this, &BonusCount::countTotal});
}

void BonusCount::countTotal() {
  SlotSounds::play(SlotSounds::TOTAL_WIN);
  countUp(&BonusCount::writeTotal, result_.totalBonus, onComplete_);
}

void BonusCount::goOn(Step step, bool afterPause) {
  if (!afterPause) return (this->*step)();
  nextStep_ = callLater(PAUSE_SECONDS, {this, step});
}

// Both callbacks run after this call has returned, so `write` and `then` are captured by value; a
// captured reference to `then` could dangle.
void BonusCount::countUp(Writer write, std::int32_t amount, const Callback<>& then) {
  const auto update = [this, write](std::int32_t value) {
    (this->*write)(value);
    SlotSounds::play(SlotSounds::COIN);
  };
  TokensAnimation::addAnimation(
      this, {.to = amount, .onUpdate = {this, update}, .onComplete = {this, [then] { then(); }}});
}

}  // namespace bg
