#pragma once

#include "app/widgets/controls.h"
#include "bonuses/daily/slot_records.h"

namespace bg {

class DaysBonus;
class Prize;

/// Shows what a spin has won, step by step or at once: the prize, the streak, the friends bonus and
/// the total.
class BonusCount final : public Object {
 public:
  /// `art` is the popup's symbol.
  BonusCount(const Ref<Container>& art, const SlotConfig& config);
  ~BonusCount() override;

  void start(const SpinResult& result, const Ref<Prize>& prize, const Callback<>& onComplete);
  /// Shows the final amounts, silently. Without a prize its line stays empty.
  void showAtOnce(const SpinResult& result, const Ref<Prize>& prize);
  /// Ends the pending steps and running counts where they are.
  void stop();
  /// Empties the counters, hides the lines and the login button, and turns the streak lights off.
  void reset();

 private:
  using Writer = void (BonusCount::*)(std::int32_t);
  using Step = void (BonusCount::*)();

  void showLines(const SpinResult& result, const Ref<Prize>& prize);
  void placeFriendsLine();
  void writePrize(std::int32_t amount);
  void writeFriends(std::int32_t amount);
  void writeTotal(std::int32_t amount);
  std::int32_t friendsAmount() const;

  void countUp(Writer write, std::int32_t amount, const Callback<>& then);
  void goOn(Step step, bool afterPause);
  void prizeCounted();
  void lightStreak();
  void streakLit();
  void countFriends();
  void friendsCounted();
  void countTotal();

  Controls ui;
  const Ref<DaysBonus> days_;
  const std::int32_t bonusPerFriend_;
  const double friendsLineWidth_;  // as it is drawn
  SpinResult result_;
  Ref<Prize> prize_;
  Callback<> onComplete_;
  Pending nextStep_;
};

}  // namespace bg
