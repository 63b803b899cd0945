#pragma once

#include "match/items/virtual_item.h"

namespace bg {

class TimedPlayback;
class Timer;

/// A blessing, which plays once over the roller's half of the board.
class Bless final : public VirtualItem {
 public:
  explicit Bless(bool isOwn);
  ~Bless() override;

  /// Called once for each load: when the animation has ended, or the load has failed or timed out.
  Callback<> onAnimationComplete;

  void load(std::int32_t itemId, const OnLoad& onLoadHandler = {}) override;
  /// A blessing that is removed does not complete.
  void remove() override;

 private:
  void onSuccess() override;
  void onFail(const Text& reason) override;
  void step();

  const Ref<Timer> timeout_;
  const Ref<TimedPlayback> playback_;
};

}  // namespace bg
