#pragma once

#include "framework/records/qdrjson.h"
#include "runtime/core/object.h"
#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>
#include <vector>

namespace bg {

/// A map with structurally compared keys, in insertion order; a key that is put again moves to the
/// end.
class ObjectDictionary final : public Object, public Printable {
 public:
  std::int32_t size() const { return static_cast<std::int32_t>(keys_.size()); }
  bool hasKey(const Value& key) const { return find(key) < keys_.size(); }
  /// The value under an equal key, or null.
  Value getValue(const Value& key) const;
  /// The underlying lists, which change with the map.
  const List<Value>& getKeys() const { return keys_; }
  const List<Value>& getValues() const { return values_; }

  void put(const Value& key, const Value& value);
  /// Removes an entry and returns its value, or null.
  Value remove(const Value& key);

  Text toString() const override;

  /// Equal values have equal hashes.
  static std::int32_t hashObject(const Value& value);

 private:
  std::size_t find(const Value& key) const;

  List<Value> keys_ = List<Value>::make();
  List<Value> values_ = List<Value>::make();
  std::vector<std::int32_t> hashes_;
};

}  // namespace bg
