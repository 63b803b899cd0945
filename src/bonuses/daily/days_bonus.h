#pragma once

#include "app/widgets/controls.h"
#include "runtime/data/list.h"

namespace bg {

/// The streak panel: seven days with their coins, of which one at most is lit.
class DaysBonus final : public Object {
 public:
  DaysBonus(const Ref<Container>& art, const List<std::int32_t>& bonuses);

  /// Moves the light from day 1 to the target. A target of 0 calls back at once.
  void startAnimation(std::int32_t targetDay, const Callback<>& onComplete);
  void stopAnimation() { nextStep_.cancel(); }
  /// 0 lights none.
  void showDay(std::int32_t day);
  void reset() { showDay(0); }

 private:
  void step(std::int32_t day);

  Controls ui;
  std::int32_t targetDay_ = 0;
  Callback<> onComplete_;
  Pending nextStep_;
};

}  // namespace bg
