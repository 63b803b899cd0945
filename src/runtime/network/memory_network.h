#pragma once

#include "runtime/network/network.h"

#include <cstdint>
#include <memory>

namespace bg {

class Clock;
class World;

/// Joins several worlds in one process, servers among them, on one clock. All is as on one machine:
/// every host name leads to it, and a port belongs to the world that opened it.
class MemoryNetwork {
 public:
  /// What the way between two worlds is like; chance is drawn anew for each message.
  struct Conditions {
    std::int64_t shortest = 1;  ///< delay, in milliseconds
    std::int64_t longest = 1;
    double refused = 0;  ///< share of requests and connections that are refused
    double lost = 0;     ///< share of messages that never arrive, nor does what follows them
    double torn = 0;     ///< share of what is sent over TCP that comes in two parts
  };

  explicit MemoryNetwork(Clock& clock, std::uint64_t seed = 0);
  ~MemoryNetwork();

  /// The network of one more world, for its set-up.
  Network& join();
  void setConditions(const Conditions& conditions);
  /// All that this world hears over its own connections comes so many milliseconds later.
  void slowDown(const World& world, std::int64_t delay);

 private:
  struct Shared;
  std::unique_ptr<Shared> shared_;
};

}  // namespace bg
