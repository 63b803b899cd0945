#pragma once

#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace bg {

/// A small map from ids to values, in insertion order. It also serves as a set of counters; a
/// counter that reaches 0 is removed.
class SmallDictionary final {
 public:
  explicit SmallDictionary(bool canBeNegative = false) : canBeNegative_(canBeNegative) {}

  std::int32_t size() const { return static_cast<std::int32_t>(entries_.size()); }
  bool contains(std::int32_t key) const { return indexOf(key) < entries_.size(); }
  std::vector<std::int32_t> getKeys() const;
  std::vector<Value> getDatas() const;
  /// The value under the key, or null.
  Value getData(std::int32_t key) const;
  /// The same as a number; 0 when it is no integer.
  std::int32_t getInt(std::int32_t key) const;

  /// Returns whether the key is new. An existing key keeps its position.
  bool put(std::int32_t key, const Value& value);
  Value remove(std::int32_t key);
  /// Adds to a counter and returns the result. It may go below 0 only if the dictionary allows
  /// that.
  std::int32_t change(std::int32_t key, std::int32_t delta);

 private:
  std::size_t indexOf(std::int32_t key) const;

  bool canBeNegative_;
  std::vector<std::pair<std::int32_t, Value>> entries_;
};

}  // namespace bg
