#pragma once

#include "runtime/network/network.h"

#include <cstdint>
#include <memory>

namespace bg {

class Clock;
class World;

/// Connects several worlds in one process, servers included, on one clock. As on a single machine,
/// every host name resolves to it, and a port belongs to the world that opened it.
class MemoryNetwork {
 public:
  /// Simulated network conditions, drawn at random for each message.
  struct Conditions {
    std::int64_t shortest = 1;  ///< delay, in milliseconds
    std::int64_t longest = 1;
    double refused = 0;  ///< share of requests and connections that are refused
    double lost = 0;     ///< share of messages that are lost, with all that follow them
    double torn = 0;     ///< share of TCP writes that arrive in two parts
  };

  explicit MemoryNetwork(Clock& clock, std::uint64_t seed = 0);
  ~MemoryNetwork();

  /// Creates the network of one more world.
  Network& join();
  void setConditions(const Conditions& conditions);
  /// When the last message that was sent so far arrives, on the clock.
  std::int64_t lastArrival() const;
  /// All that this world hears over its own connections comes so many milliseconds later.
  void slowDown(const World& world, std::int64_t delay);

 private:
  struct Shared;
  std::unique_ptr<Shared> shared_;
};

}  // namespace bg
