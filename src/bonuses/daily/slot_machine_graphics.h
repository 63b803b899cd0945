#pragma once

#include "app/widgets/controls.h"
#include "bonuses/daily/slot_records.h"

#include <optional>

namespace bg {

class BonusCount;
class PrizeList;
class Wheels;

/// The view of the daily bonus: the reels, the count of what a spin has won, and the buttons.
class SlotMachineGraphics final : public Container, public IDisposable {
 public:
  /// `spin` sends the request whose reply comes to `spinComplete`.
  SlotMachineGraphics(SlotConfig config, const Ref<PrizeList>& prizes, const Ref<Wheels>& wheels,
                      Callback<> spin);
  ~SlotMachineGraphics() override;

  /// Starts the first spin, or idles when the player has none.
  void init(std::int32_t spins);
  /// Shows the server's count. The view asks for it after each purchase.
  void setSpins(std::int32_t count);
  /// The reels stop when the reply has come and they have spun for a second.
  void spinComplete(const Value& obj);
  /// The request has failed: the controls are unlocked.
  void spinFailed() { ui.answer().giveUp(); }
  bool isSpinning() { return ui.answer().isWaiting(); }
  /// Skips to the end of the count, if a result has come.
  void showResultAtOnce();
  void dispose() override;

 private:
  void reset();
  void idle();
  void unlock(bool isUnlocked = true);
  void updateSpinsLabel();

  void startSpin();
  void minimumTimePassed();
  void giveUpSpin();
  void refused(const Text& reason);
  void tryStopWheels();
  void countResult();
  void finish();

  void spinAgain();
  void buy();
  void login();

  const SlotConfig config_;
  const Ref<PrizeList> prizes_;
  const Callback<> spin_;
  Controls ui;
  const Ref<Wheels> wheels_;
  const Ref<BonusCount> count_;
  std::int32_t spins_ = 0;  // only shown; the server's count decides
  std::optional<SpinResult> result_;
  Pending minimumTime_;
  bool hasSpunEnough_ = false;
};

}  // namespace bg
