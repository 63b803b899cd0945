#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/clip.h"

#include <cstdint>

namespace bg {

/// Plays clips once, by elapsed time: late frames are skipped.
class Animation final {
 public:
  /// Plays a clip from its first frame and removes it at its last. No effect on a clip that is
  /// playing. The frame handler is called once, at or after the given frame.
  static void playAndRemove(const Ref<Clip>& clip, const Callback<>& completeHandler = {},
                            const Callback<>& frameHandler = {}, std::int32_t handleFrame = 0);
};

}  // namespace bg
