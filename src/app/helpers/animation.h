#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/clip.h"

#include <cstdint>

namespace bg {

/// Plays clips once, by the time that passes: where frames come late, they skip some.
class Animation final {
 public:
  /// Plays a clip from its first frame and takes it off the display at its last. One that plays
  /// already goes on. The frame handler is called once, at the handle frame or after it.
  static void playAndRemove(const Ref<Clip>& clip, const Callback<>& completeHandler = {},
                            const Callback<>& frameHandler = {}, std::int32_t handleFrame = 0);
};

}  // namespace bg
