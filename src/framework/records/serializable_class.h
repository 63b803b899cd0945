#pragma once

#include "framework/logs/logger.h"
#include "runtime/data/enumeration.h"
#include "runtime/data/record.h"

#include <string_view>

namespace bg {

/// Converts records to trees of plain values and back. In a tree, each record or enumeration member
/// is an object with all its fields and its class under "__CLASS_NAME__".
class SerializableClass final {
 public:
  static constexpr const char* CLASS_NAME_FIELD = "__CLASS_NAME__";

  /// Registers a class for deserialisation. The first class under a name wins.
  static void register_(const RecordType& type);
  static void register_(const EnumType& type);
  /// The same for any number of records and enumerations.
  template <class... Classes>
  static void registerAll() {
    (register_(typeOf<Classes>()), ...);
  }

  /// The value as a tree.
  static Value serializable2Object(const Value& value);
  static Dict toObject(const Record& record);

  /// Rebuilds every record of a tree, innermost first.
  static Value deserialize(const Value& tree);
  /// Rebuilds one record whose fields are already rebuilt; an object without a class name is
  /// returned unchanged.
  static Value shallowDeserialize(const Dict& object);
  /// Reads a value from its text form.
  static Value deserializeString(std::string_view text);

  struct Settings {
    /// Whether `deserialize` throws; otherwise what cannot be rebuilt stays a plain object.
    bool IS_THROWING_EXCEPTIONS = true;
  };
  static inline const PerWorld<Settings> settings{};

 private:
  template <class Class>
  static const auto& typeOf() {
    if constexpr (Described<Class>) {
      return recordType<Class>();
    } else {
      return Class::enumType();
    }
  }
};

namespace StaticFunctions {

/// An object of some of a record's fields.
Dict instance2Object(const Record& record, const List<Text>& fields);

}  // namespace StaticFunctions

namespace RT3_vs_RT2 {

/// A deep copy.
Value copyObjectUsingByteArray(const Value& value);

/// Throws unless the value can be sent over the game's channel: null, a flag, a number, a text, a
/// record, or a list or object of these.
void checkObjectIsSerializable(const Value& value);

}  // namespace RT3_vs_RT2

}  // namespace bg
