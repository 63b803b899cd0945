#include "app/helpers/static_gui.h"

#include "runtime/number.h"

#include <algorithm>

namespace bg {

namespace {
constexpr std::int64_t FRAME_MILLI = 30;
}

Text StaticGUI::commaNum(double num) {
  Text text = numberText(num);
  const std::size_t first = text.front() == '-' ? 1 : 0;
  for (std::size_t end = std::min(text.find('.'), text.size()); end > first + 3; end -= 3) {
    text.insert(end - 3, ",");
  }
  return text;
}

Text StaticGUI::zeroNum(double num) {
  return num < 10 ? "0" + numberText(num) : numberText(num);
}

Text StaticGUI::formatDecimalNumber(double num, std::int32_t fractionDigits) {
  const Text text = numberText(num);
  const std::size_t point = text.find('.');
  if (point == text.npos) return text;
  return text.substr(0, point + 1 + static_cast<std::size_t>(fractionDigits));
}

bool StaticGUI::safeRemoveChild(const Ref<DisplayObject>& child) {
  if (!child || !child->parent()) return false;
  child->detach();
  return true;
}

std::int32_t StaticGUI::getCurAnimFrame(const Ref<Clip>& asset, std::int64_t newTime,
                                        std::int64_t oldTime) {
  const std::int64_t frame = asset->frame() + (newTime - oldTime) / FRAME_MILLI;
  return static_cast<std::int32_t>(std::min<std::int64_t>(frame, asset->frameCount()));
}

}  // namespace bg
