/*
 * Counts frames and, whenever the counter yields a new rate, rewrites the text with the memory now
 * in use and the highest value sampled so far. A rise that falls between two updates does not
 * enter the peak.
 */
#include "devtools/panel/stats_monitor.h"

#include "devtools/panel/tool_text.h"
#include "messenger/health/memory_wrapper.h"
#include "runtime/device/device.h"
#include "runtime/display/display_event.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

StatsMonitor::StatsMonitor() : field_(makeToolText("")) {
  setName("statsMonitor");
  add(field_);
  show("----- fps");
  listen(DisplayEvent::FRAME, {this, &StatsMonitor::onFrame});
  listen(PointerEvent::CLICK, {this, &DisplayObject::detach});
}

void StatsMonitor::onFrame() {
  if (const Text rate = frames_.count(); !rate.isNull()) show(rate);
}

void StatsMonitor::show(const Text& rate) {
  const std::int64_t memory = World::current().device().ownMemory();
  peak_ = std::max(peak_, memory);
  field_->setText(rate + "\nMemory: " + MemoryWrapper::format(memory) +
                  "\nPeak: " + MemoryWrapper::format(peak_));
  // The width follows the new text, so the right edge is aligned again after each change.
  setX(World::current().stage().stageWidth() - width());
}

}  // namespace bg
