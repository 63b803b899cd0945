#pragma once

#include "framework/collections/object_dictionary.h"
#include "protocol/records.h"

#include <cstdint>
#include <optional>

namespace bg {

/// The shared state of a match: the latest entry of each key, in the order of these stores.
class MatchState final {
 public:
  /// An empty public entry removes its key.
  void updateKey(const ServerEntry& entry);
  void updateState(const List<ServerEntry>& entries);

  std::optional<ServerEntry> getEntry(const Value& key) const;
  List<ServerEntry> getEntries() const;
  std::int32_t size() const { return entries_->size(); }
  Text toString() const;

 private:
  Ref<ObjectDictionary> entries_ = make<ObjectDictionary>();
};

}  // namespace bg
