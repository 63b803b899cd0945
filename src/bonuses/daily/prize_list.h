#pragma once

#include "bonuses/daily/prize.h"

#include <vector>

namespace bg {

/// The prizes of the daily bonus, in the order in which the reels show them.
class PrizeList final : public Object {
 public:
  /// Takes the configuration's objects in their order, as many as the reels can show.
  void initPrizes(const List<Value>& prizesArr);
  void mixPrizes();
  /// Calls back when every picture has loaded or failed. The list must not be empty.
  void loadAll(const Callback<>& loadAllComplete);

  const std::vector<Ref<Prize>>& prizes() const { return prizes_; }
  /// Null when there is none.
  Ref<Prize> getPrize(std::int32_t id) const;
  /// -1 when there is none.
  std::int32_t getIndex(std::int32_t id) const;
  Text toString() const;

 private:
  void pictureFinished();

  std::vector<Ref<Prize>> prizes_;
  std::size_t finished_ = 0;
  Callback<> loadAllComplete_;
};

}  // namespace bg
