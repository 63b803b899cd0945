#pragma once

#include "match/board/timed_playback.h"
#include "rules/turns/curr_move.h"

namespace bg {

/// A pair of dice with its roll, and the rings that show which of them are still to be used.
class DiceGraphics final : public Container {
 public:
  static constexpr std::int32_t TOTAL_FRAMES = 27;
  static constexpr std::int32_t DOTS_FRAME = 23;  ///< the first that shows the rolled pips

  /// The standard dice of a colour.
  static Ref<Clip> standardArt(bool isWhite);

  DiceGraphics();

  bool isMine = false;  ///< only the player's dice show rings

  void setAsset(const Ref<Clip>& art);
  /// Whether the art is an item. A click on such dice opens the store.
  bool isSpecial() const { return isSpecial_; }

  /// Without a turn the dice roll, but show neither its pips nor rings.
  void roll(const Ref<const CurrMove>& currMove, const Callback<>& onRollComplete);
  /// Ends a roll without its callback.
  void stop() { playback_->stop(); }
  /// Null hides the rings.
  void setRings(const Ref<const CurrMove>& currMove);
  void dispose();

 private:
  void step();
  void setTakesPointer(bool takes);
  void clicked();

  const Ref<Clip> ring1_;  // of the bigger die
  const Ref<Clip> ring2_;
  const Ref<TimedPlayback> playback_ = make<TimedPlayback>();
  Ref<Clip> asset_;
  Ref<const CurrMove> currMove_;
  Callback<> onRollComplete_;
  bool isSpecial_ = false;
  bool isDotsSet_ = false;
};

}  // namespace bg
