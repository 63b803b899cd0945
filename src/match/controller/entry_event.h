#pragma once

#include "protocol/records.h"
#include "room/referee/match_key.h"
#include "runtime/core/event.h"

namespace bg {

/// Raised on the match controller for each entry of the shared state that it has accepted, after it
/// has acted on it. Entries that it refuses raise nothing, so listeners need no checks of their
/// own.
class EntryEvent final : public Event {
 public:
  static constexpr const char* ACCEPTED = "EntryAccepted";

  explicit EntryEvent(const ServerEntry& entry)
      : Event(ACCEPTED),
        key(entry.key.as<Text>()),
        value(entry.value),
        storedByUserId(entry.storedByUserId) {}

  const Text key;  ///< see MatchKey
  const Value value;
  const std::int32_t storedByUserId;
};

}  // namespace bg
