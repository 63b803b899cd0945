#pragma once

#include "app/widgets/controls.h"
#include "bonuses/mega/i_mega_bonus_graphics.h"
#include "bonuses/mega/mega_bonus_data.h"
#include "bonuses/mega/mega_bonus_timer.h"

namespace bg {

/// The countdown, the cooldown and the steps of a collect.
class MegaBonusLogic final : public Object, public IDisposable {
 public:
  MegaBonusLogic(Ref<IMegaBonusGraphics> graphics, Callback<> loadStageCallback,
                 Callback<> collectStageCallback);

  /// Shows a loaded stage: nothing during a cooldown, else its countdown or its button.
  void updateState(const MegaBonusData& data);
  /// The server has paid: coins fly to the balance.
  void collected();
  void offerCollect();
  /// 1 to 5.
  std::int32_t stage() const { return stage_; }
  void dispose() override;

 private:
  void setCooldown(double delay);
  void startTimer(std::int32_t delay);
  void tick();
  void writeTime();
  void collectClicked(const MegaBonusEvent& event);
  void buttonCoinsRose();

  const Ref<IMegaBonusGraphics> graphics_;
  const Callback<> loadStage_;
  const Callback<> collectStage_;
  const Ref<MegaBonusTimer> countdown_ = make<MegaBonusTimer>();
  Ref<Timer> cooldown_;
  Controls ui;
  std::int32_t secondsLeft_ = 0;
  double readyAt_ = 0;  // seconds since 1970
  std::int32_t stage_ = 1;
  bool awaitsButtonCoins_ = false;
};

}  // namespace bg
