/*
 * Averages the frame rate over windows of a second or more and shows it in a text field. Each
 * frame event goes to FrameCount, and the text changes only when a window ends.
 */
#include "devtools/panel/fps_counter.h"

#include "devtools/panel/tool_text.h"
#include "runtime/display/display_event.h"
#include "runtime/world/world.h"

namespace bg {

FrameCount::FrameCount() : since_(World::now()) {}

Text FrameCount::count() {
  ++frames_;
  const std::int64_t elapsed = World::now() - since_;
  if (elapsed < 1000) return nullptr;
  // Rounding is done in tenths: 30 frames in 1004 ms give 298.8, so 299, shown as "29.9 fps". The
  // reset that follows starts the next window at the current time.
  const auto tenths = std::llround(frames_ * 10000.0 / static_cast<double>(elapsed));
  *this = {};
  return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + " fps";
}

FPSCounter::FPSCounter(const Ref<TextField>& versionLabel)
    : field_(makeToolText("----- fps")), keptWidth_(versionLabel->width()) {
  setPointerEnabled(false);
  field_->setPointerEnabled(false);
  field_->setMultiline(false);
  add(field_);
  listen(DisplayEvent::FRAME, {this, &FPSCounter::onFrame});
}

void FPSCounter::onFrame() {
  const Text rate = frames_.count();
  if (rate.isNull()) return;
  field_->setText(rate);
  // New text can change the width, so it is set again each time.
  setWidth(keptWidth_);
}

}  // namespace bg
