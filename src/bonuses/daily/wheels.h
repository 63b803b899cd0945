#pragma once

#include "bonuses/daily/prize_list.h"
#include "bonuses/daily/wheel.h"

#include <array>

namespace bg {

/// The three reels of the daily bonus, side by side around 0,0.
class Wheels final : public Container, public IDisposable {
 public:
  explicit Wheels(const Ref<PrizeList>& prizes);

  void spinFast();
  void spinSlow();
  /// Stops the reels on a prize, one after the other. An Error for an unknown id.
  void rollTo(std::int32_t id, const Callback<>& onRollComplete);
  /// Shows a prize at once. An Error for an unknown id.
  void jumpTo(std::int32_t id);
  void dispose() override;

 private:
  std::int32_t indexOfPrize(std::int32_t id) const;
  void wheelStopped();

  const Ref<PrizeList> prizes_;
  std::array<Ref<Wheel>, 3> wheels_;
  std::size_t stopped_ = 0;
  Callback<> onRollComplete_;
};

}  // namespace bg
