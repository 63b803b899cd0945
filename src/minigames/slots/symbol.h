#pragma once

#include "runtime/display/clip.h"
#include "runtime/display/pixels.h"

#include <cstdint>

namespace bg::Slots {

/// The pictures of one symbol of the reels. Each has its upper left corner at 0,0.
class Symbol final {
 public:
  /// Takes an id from 1 to 8.
  explicit Symbol(std::int32_t id) : id_(id) {}

  /// Stands on the still picture; played from frame 1, it is the win animation.
  Ref<Clip> mc() const;
  /// The picture for a reel at full speed.
  Ref<DisplayObject> imgBlured() const;

 private:
  std::int32_t id_;
  mutable Ref<Pixels> blurred_;  // made at the first spin, so that the lobby need not wait for it
};

}  // namespace bg::Slots
