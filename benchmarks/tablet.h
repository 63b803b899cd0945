#pragma once

#include "runtime/display/render/renderer.h"
#include "runtime/display/stage.h"
#include "runtime/network/memory_network.h"
#include "runtime/world/world.h"

namespace bg {

/// A world with a tablet's screen, drawn in software. It is the current world while it lives.
class Tablet {
 public:
  Stage& stage() { return world_.stage(); }
  void draw() { renderer_.draw(); }
  /// Lets the time of one frame pass, and draws.
  void frame() {
    time_.wind(Frames::PERIOD);
    draw();
  }

 private:
  HandClock time_;
  MemoryNetwork network_{time_};
  World world_{
      {.clock = time_, .network = &network_.join(), .width = 1400, .height = 1050, .dpi = 160}};
  World::Entered inside_{world_};
  Renderer renderer_{world_.stage(), Screen({1400, 1050}, nullptr)};
};

}  // namespace bg
