#pragma once

#include "runtime/display/container.h"
#include "runtime/display/text/text_field.h"

#include <cstdint>

namespace bg {

/// Counts frames over windows of at least a second.
class FrameCount final {
 public:
  FrameCount();
  /// Counts one frame. At the end of a window it returns the rate, as in "29.9 fps"; else null.
  Text count();

 private:
  std::int32_t frames_ = 0;
  std::int64_t since_;
};

/// Shows the frame rate, as wide as the version label above it.
class FPSCounter final : public Container {
 public:
  explicit FPSCounter(const Ref<TextField>& versionLabel);

 private:
  void onFrame();

  const Ref<TextField> field_;
  const double keptWidth_;
  FrameCount frames_;
};

}  // namespace bg
