/*
 * Stores entries in a vector of pairs and finds them by scanning it, so a lookup takes time in
 * proportion to the size. Reads and put go through indexOf, which returns the size itself for an
 * absent key; put relies on that to append a new key instead of duplicating an old one. Counters
 * are built on top: change combines getInt, put and remove.
 */
#include "framework/collections/small_dictionary.h"

#include <algorithm>

namespace bg {

std::vector<std::int32_t> SmallDictionary::getKeys() const {
  std::vector<std::int32_t> keys;
  for (const auto& [key, value] : entries_) keys.push_back(key);
  return keys;
}

std::vector<Value> SmallDictionary::getDatas() const {
  std::vector<Value> values;
  for (const auto& [key, value] : entries_) values.push_back(value);
  return values;
}

Value SmallDictionary::getData(std::int32_t key) const {
  const std::size_t index = indexOf(key);
  return index < entries_.size() ? entries_[index].second : Value();
}

std::int32_t SmallDictionary::getInt(std::int32_t key) const {
  const Value value = getData(key);
  return value.isInteger() ? value.as<std::int32_t>() : 0;
}

bool SmallDictionary::put(std::int32_t key, const Value& value) {
  const std::size_t index = indexOf(key);
  const bool isNew = index == entries_.size();
  if (isNew) {
    entries_.emplace_back(key, value);
  } else {
    entries_[index].second = value;
  }
  return isNew;
}

Value SmallDictionary::remove(std::int32_t key) {
  const Value value = getData(key);
  std::erase_if(entries_, [&](const auto& entry) { return entry.first == key; });
  return value;
}

std::int32_t SmallDictionary::change(std::int32_t key, std::int32_t delta) {
  // The sum is formed in double, where two 32-bit values cannot overflow, and then brought back to
  // an int. With negatives disallowed, a counter of 2 changed by -5 is removed, yet the call
  // returns -3.
  const std::int32_t count = wrapToInt(static_cast<double>(getInt(key)) + delta);
  if (count == 0 || (count < 0 && !canBeNegative_)) {
    remove(key);
  } else {
    put(key, count);
  }
  return count;
}

std::size_t SmallDictionary::indexOf(std::int32_t key) const {
  const auto found = std::find_if(entries_.begin(), entries_.end(),
                                  [&](const auto& entry) { return entry.first == key; });
  return static_cast<std::size_t>(found - entries_.begin());
}

}  // namespace bg
