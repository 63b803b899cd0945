#pragma once

#include "app/i_disposable.h"
#include "runtime/display/container.h"
#include "runtime/tween/frame_clock.h"

#include <cstdint>

namespace bg {

class Pixels;

/// One reel of the daily bonus: a window of one cell that moves over the strip of prizes.
class Wheel final : public Container, public IDisposable {
 public:
  static constexpr std::int32_t CELL = 100;   ///< width and height, in units
  static constexpr std::int32_t DENSITY = 2;  ///< pixels of the strip for each unit
  static constexpr std::int32_t CELL_PIXELS = CELL * DENSITY;
  enum class State { Idle, SpinFast, SpinSlow, RollTo };

  /// The prizes one below the other, with the first one repeated at the end.
  struct Strip {
    Ref<Pixels> sharp;
    Ref<Pixels> blurred;  ///< the same in fast motion
    std::int32_t totalItems = 0;
  };
  /// `id` is 0 to 2. The reel starts at a random place.
  Wheel(std::int32_t id, Strip strip);
  ~Wheel() override;

  void spinFast();
  /// Spins on at a constant speed, in pixels per frame.
  void spinSlow(std::int32_t velocity);
  /// Goes on turning for `delay` seconds, then overshoots the cell and settles on it.
  void rollTo(std::int32_t index, double delay, const Callback<>& onComplete);
  void jumpTo(std::int32_t index);
  void dispose() override { halt(); }

  State state() const { return state_; }
  /// The top of the window on the strip.
  std::int32_t posY() const { return posY_; }

 private:
  void spin(State state, std::int32_t velocity);
  void followFrames();
  void ignoreFrames();
  void turn();
  void halt();
  void draw();

  const char* const rollSound_;
  const Strip strip_;
  const Ref<Pixels> window_;
  State state_ = State::Idle;
  std::int32_t posY_;
  std::int32_t velocity_ = 0;  // 0 unless it turns
  Pending roll_;
};

}  // namespace bg
