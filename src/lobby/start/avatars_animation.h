#pragma once

#include "app/i_disposable.h"
#include "app/loaders/x_loader.h"
#include "runtime/display/container.h"
#include "runtime/display/pixels.h"

namespace bg {

/// The search popup's reel of blurred stock pictures. The opponent's picture covers and stops it.
class AvatarsAnimation final : public Container, public IDisposable {
 public:
  /// The side of a picture, in pixels.
  explicit AvatarsAnimation(std::int32_t size);

  void start();
  /// An empty address has no effect, and neither has a picture that fails to load.
  void load(const Text& avatarUrl);
  void dispose() override;

 private:
  enum class State { Spinning, PictureLoaded, SlowingDown, Stopped };

  void onFrame();
  void slowDown();
  void onLoaded();
  void blurStrip(double amount);
  void showRows(const Pixels& strip, std::int32_t from);

  const std::int32_t size_;
  Ref<Pixels> strip_;  ///< five pictures, the last like the first
  Ref<Pixels> blurred_;
  Ref<Pixels> window_;
  Ref<XLoader> loader_ = make<XLoader>();  ///< null once disposed
  std::int32_t position_ = 0;
  std::int32_t speed_ = 30;  ///< pixels a frame
  State state_ = State::Spinning;
};

}  // namespace bg
