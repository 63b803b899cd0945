#pragma once

#include "runtime/network/memory_network.h"
#include "runtime/world/world.h"
#include "tests/support/devices.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace bg {

/// A test inside a world on a hand-wound clock, with a network in memory that other worlds can
/// join. It fails when an error reaches the hook, unless the test said that it expects it.
class WorldTest : public ::testing::Test {
 protected:
  WorldTest() : WorldTest(World::Setup{clock_}) {}
  explicit WorldTest(const TestDevice& device)
      : WorldTest(World::Setup{
            .clock = clock_, .width = device.width, .height = device.height, .dpi = device.dpi}) {}
  explicit WorldTest(World::Setup setup) : world_(withNetwork(std::move(setup))), inside_(world_) {
    world_.onError([this](const Error& error) { errors_.push_back(error.message()); });
  }

  void TearDown() override {
    for (const std::string& error : errors_) ADD_FAILURE() << "Uncaught: " << error;
  }

  /// Takes the oldest uncaught error; the empty text when there is none.
  std::string expectError() {
    if (errors_.empty()) return {};
    std::string error = errors_.front();
    errors_.erase(errors_.begin());
    return error;
  }

  World& world() { return world_; }
  HandClock& clock() { return clock_; }
  MemoryNetwork& network() { return network_; }

 private:
  World::Setup withNetwork(World::Setup setup) {
    if (setup.network == nullptr) setup.network = &network_.join();
    return setup;
  }

  std::vector<std::string> errors_;
  HandClock clock_;
  MemoryNetwork network_{clock_};
  World world_;
  World::Entered inside_;
};

}  // namespace bg
