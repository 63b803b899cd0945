#pragma once

#include "devtools/panel/fps_counter.h"

namespace bg {

/// Shows the frame rate and the memory of the process, once a second, in the top right corner. A
/// tap removes it.
class StatsMonitor final : public Container {
 public:
  StatsMonitor();

 private:
  void onFrame();
  void show(const Text& rate);

  const Ref<TextField> field_;
  FrameCount frames_;
  std::int64_t peak_ = 0;  // in bytes
};

}  // namespace bg
