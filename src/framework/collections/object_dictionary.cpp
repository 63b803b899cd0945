/*
 * Keeps keys, values and hashes in three parallel lists, where the same index belongs to the same
 * entry, so put() and remove() must change all three. Look-ups are a linear search in find(),
 * which compares the stored hash before the key itself. The hash is taken when a key is put, so a
 * key's contents must not change while it is in the map.
 */
#include "framework/collections/object_dictionary.h"

#include <algorithm>

namespace bg {

Value ObjectDictionary::getValue(const Value& key) const {
  const std::size_t place = find(key);
  return place < keys_.size() ? values_[place] : Value();
}

void ObjectDictionary::put(const Value& key, const Value& value) {
  // Dropping an old entry first keeps each key in the lists only once.
  remove(key);
  keys_.add(key);
  values_.add(value);
  hashes_.push_back(hashObject(key));
}

Value ObjectDictionary::remove(const Value& key) {
  const std::size_t place = find(key);
  if (place == keys_.size()) return {};
  const Value value = values_[place];
  const auto offset = static_cast<std::ptrdiff_t>(place);
  keys_.edit().erase(keys_.begin() + offset);
  values_.edit().erase(values_.begin() + offset);
  hashes_.erase(hashes_.begin() + offset);
  return value;
}

Text ObjectDictionary::toString() const {
  return QDRJSON::instanceToString("ObjectDictionary",
                                   {{"allKeys", keys_}, {"allValues", values_}, {"pSize", size()}});
}

// Returns the number of keys when there is no match, which the callers test for.
std::size_t ObjectDictionary::find(const Value& key) const {
  const std::int32_t hash = hashObject(key);
  std::size_t place = 0;
  while (place < keys_.size() && !(hashes_[place] == hash && keys_[place] == key)) ++place;
  return place;
}

std::int32_t ObjectDictionary::hashObject(const Value& value) {
  const auto fold = [](std::uint32_t start, const auto& items, const auto& hashOf) {
    // The shift makes the order count: from 503, the list [1, 2] gives 1007 and then 2012, while
    // [2, 1] gives 2009. Unsigned arithmetic lets high bits drop out without signed overflow.
    for (const auto& item : items) start = start << 1 ^ static_cast<std::uint32_t>(hashOf(item));
    return static_cast<std::int32_t>(start);
  };
  switch (value.kind()) {
    case Value::Kind::Null:
      return 541;
    case Value::Kind::Flag:
      return value.as<bool>() ? 523 : 521;
    case Value::Kind::Number:
      return value.as<std::int32_t>();
    case Value::Kind::Text:
      return fold(509, toUnits(value.as<Text>()), [](char16_t unit) { return unit; });
    case Value::Kind::List:
      return fold(503, value.as<List<Value>>(), hashObject);
    case Value::Kind::Dict: {
      std::int32_t hash = 499;
      // Xor gives the same result in whatever order the entries come, so equal dictionaries filled
      // in a different order hash alike.
      for (const auto& [key, item] : value.as<Dict>()) hash ^= hashObject(key) ^ hashObject(item);
      return hash;
    }
    default:
      return 499;
  }
}

}  // namespace bg
