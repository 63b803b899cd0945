#pragma once

#include "runtime/display/clip.h"

#include <cstdint>

namespace bg {

/// What every screen does with texts and art.
namespace StaticGUI {

/// 1234567.5 is 1,234,567.5
Text commaNum(double num);
/// 7 is 07, 12 is 12
Text zeroNum(double num);
/// Cuts what is behind so many digits: with 2, 2.999 is 2.99 and 4 is 4.
Text formatDecimalNumber(double num, std::int32_t fractionDigits);

/// Whether it had a parent that it could leave; null has none.
bool safeRemoveChild(const Ref<DisplayObject>& child);

/// The frame that a clip has to show after some milliseconds: one for each 30, up to the last.
std::int32_t getCurAnimFrame(const Ref<Clip>& asset, std::int64_t newTime, std::int64_t oldTime);

}  // namespace StaticGUI

}  // namespace bg
