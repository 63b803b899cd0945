#pragma once

#include <cstdint>

namespace bg {

/// Sets how many frames the current world runs in a second at most. It starts with 30.
void setFrameRate(std::int32_t framesPerSecond);

}  // namespace bg
