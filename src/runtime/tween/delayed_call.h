#pragma once

#include "runtime/core/callback.h"
#include "runtime/tween/frame_clock.h"

#include <cstdint>

namespace bg {

/// Calls once, after `seconds` of the frame clock; 0 is the next frame.
///
///     closing_ = callLater(2, {this, &Popup::removeMyself});
Pending callLater(double seconds, Callback<> call);
/// Calls once, after that many frames.
Pending callAfterFrames(std::int32_t frames, Callback<> call);

/// Cancels all pending calls of an object.
void cancelCalls(const Object* owner);

}  // namespace bg
