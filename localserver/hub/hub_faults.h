#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg::local {

/// An order to spoil the hub's answers: `/faults?hub=empty&times=2`.
struct HubFault {
  /// - "empty": a poll or an invocation gets an empty body, and is not carried out;
  /// - "reconnect", "disconnect": a poll gets "T":1, or "D":1;
  /// - "drop": a poll's connection is closed, with the messages that it would have carried;
  /// - "noack": an invocation is carried out, but not acknowledged;
  /// - "silence": a negotiation is never answered;
  /// - "random": any of "empty", "reconnect", "drop" and "noack", for one request in five.
  Text hub;
  std::int32_t times = 0;  ///< 0: until the next order
};
FIELDS(HubFault, hub, times)

class HubFaults final {
 public:
  static constexpr const char* EMPTY = "empty";
  static constexpr const char* RECONNECT = "reconnect";
  static constexpr const char* DISCONNECT = "disconnect";
  static constexpr const char* DROP = "drop";
  static constexpr const char* NO_ACKNOWLEDGEMENT = "noack";
  static constexpr const char* SILENCE = "silence";

  /// Replaces the last order; an empty one ends it. An Error for an unknown fault.
  void order(const HubFault& fault);
  /// Which of the faults that can befall a request does so now; null for none.
  Text take(const List<Text>& possible);

 private:
  HubFault ordered_;
};

}  // namespace bg::local
