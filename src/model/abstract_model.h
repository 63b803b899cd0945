#pragma once

#include "runtime/core/object.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <string_view>

namespace bg {

/// The base of models that are read from a server's object and refuse one that lacks a key.
class AbstractModel : public Object {
 public:
  /// Names the model in errors; its class name, unless it has a text form of its own.
  virtual Text toString() const;

 protected:
  /// Throws an Error when `data` is null.
  void requireData(const Value& data) const;
  /// True, or an Error that names the model and the key.
  bool hasPropery(const Value& data, std::string_view key) const;
  /// Whether the value is a text that is not empty. A missing key is no error.
  static bool hasString(const Value& data, std::string_view key);

  // Each of these requires its key.
  std::int32_t convertToInt(const Value& data, std::string_view key) const;
  std::uint32_t convertToUint(const Value& data, std::string_view key) const;
  double convertToNumber(const Value& data, std::string_view key) const;
  /// Null reads as "null".
  Text convertToString(const Value& data, std::string_view key) const;
  bool convertToBoolean(const Value& data, std::string_view key) const;
};

}  // namespace bg
