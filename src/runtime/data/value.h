#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"
#include "runtime/data/dict.h"
#include "runtime/data/list.h"
#include "runtime/data/number.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <type_traits>
#include <variant>

namespace bg {

struct RecordType;
struct EnumType;

/// Passes a type as an argument.
template <class T>
struct Tag {};

/// A record class that FIELDS in record.h has described.
template <class T>
concept Described = requires {
  recordName(Tag<std::remove_const_t<T>>());
};

/// A moment in milliseconds since the start of 1970 UTC.
struct Date {
  double milliseconds = 0;
  friend bool operator==(const Date&, const Date&) = default;
};

/// Any record together with its description, or null: a message inside a message. Shared, like a
/// list. See record.h for how records are described.
class Record {
 public:
  Record() noexcept = default;
  Record(std::nullptr_t) noexcept {}
  Record(const RecordType& type, Ref<Object> owner, void* data) noexcept
      : type_(&type), owner_(std::move(owner)), data_(data) {}
  template <Described T>
  Record(const T& record);
  template <Described T>
  Record(const Ref<T>& record);

  bool isNull() const noexcept { return data_ == nullptr; }
  explicit operator bool() const noexcept { return data_ != nullptr; }
  const RecordType& type() const;
  const Ref<Object>& owner() const noexcept { return owner_; }
  void* data() const noexcept { return data_; }

  template <class T>
  bool is() const;
  /// The record itself; an Error when it is of another class.
  template <class T>
  T& as() const;

 private:
  const RecordType* type_ = nullptr;
  Ref<Object> owner_;
  void* data_ = nullptr;
};

/// A member of any enumeration, or null. See enumeration.h.
struct EnumMember {
  const EnumType* type = nullptr;
  std::int32_t ordinal = -1;

  bool isNull() const noexcept { return type == nullptr; }
  std::string_view name() const;
  friend bool operator==(const EnumMember&, const EnumMember&) = default;
};

/// Converts a type to and from Value: `Value toValue(const T&)`, `T fromValue(const Value&)`.
/// Records, enumerations, lists and references specialise it in their own headers.
template <class T>
struct Conversion;

/// A dynamically typed value, for JSON, stored state and event data. Lists and objects in it are
/// shared, not copied.
class Value {
 public:
  enum class Kind { Null, Flag, Number, Text, Date, Buffer, List, Dict, Record, Enum, Other };

  Value() noexcept = default;
  Value(std::nullptr_t) noexcept {}
  template <std::same_as<bool> Flag>
  Value(Flag flag) noexcept : data_(flag) {}
  template <class N>
  requires(std::is_arithmetic_v<N> && !std::same_as<N, bool> && !std::same_as<N, char>)
      Value(N number)
  noexcept : data_(static_cast<double>(number)) {}
  Value(const char* text) : Value(Text(text)) {}
  Value(std::string_view text) : data_(Text(text)) {}
  Value(std::string text) : data_(Text(std::move(text))) {}
  Value(Text text);
  Value(Date date) noexcept : data_(date) {}
  Value(Bytes bytes);
  Value(List<Value> list);
  Value(Dict dict);
  Value(Record record);
  Value(EnumMember member);
  Value(Ref<Object> object);
  template <class T>
  requires(!std::is_arithmetic_v<T>) && requires(const T& item) { Conversion<T>::toValue(item); }
  Value(const T& item) : Value(Conversion<T>::toValue(item)) {}

  Kind kind() const noexcept { return static_cast<Kind>(data_.index()); }
  bool isNull() const noexcept { return kind() == Kind::Null; }
  bool isFlag() const noexcept { return kind() == Kind::Flag; }
  bool isNumber() const noexcept { return kind() == Kind::Number; }
  bool isInteger() const noexcept;
  bool isText() const noexcept { return kind() == Kind::Text; }
  bool isList() const noexcept { return kind() == Kind::List; }
  bool isDict() const noexcept { return kind() == Kind::Dict; }

  /// What the value holds; an Error when it is of another kind. Null gives null, 0 or false.
  template <class T>
  T as() const {
    return Conversion<T>::fromValue(*this);
  }

  /// The value under a key or at an index; null when this is no object or list, or has none there.
  const Value& operator[](std::string_view key) const;
  const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const Value& operator[](int index) const;

  /// Deep structural equality: numbers by value, lists in order, objects whatever their order,
  /// records of one class field by field, other objects by identity.
  friend bool operator==(const Value& one, const Value& other);

  /// For code that visits each kind.
  using Data = std::variant<std::monostate, bool, double, Text, Date, Bytes, List<Value>, Dict,
                            Record, EnumMember, Ref<Object>>;
  const Data& data() const noexcept { return data_; }

 private:
  Data data_;
};

namespace detail {
[[noreturn]] void wrongKind(const Value& value, const char* wanted);

template <class T>
struct PlainConversion {
  static Value toValue(const T& item) { return item; }
  static T fromValue(const Value& value) {
    if (value.isNull()) return T();
    const T* held = std::get_if<T>(&value.data());
    if (held == nullptr) wrongKind(value, Conversion<T>::NAME);
    return *held;
  }
};
}  // namespace detail

template <>
struct Conversion<bool> : detail::PlainConversion<bool> {
  static constexpr const char* NAME = "bool";
};
template <>
struct Conversion<double> : detail::PlainConversion<double> {
  static constexpr const char* NAME = "number";
};
template <>
struct Conversion<Text> : detail::PlainConversion<Text> {
  static constexpr const char* NAME = "text";
};
template <>
struct Conversion<Date> : detail::PlainConversion<Date> {
  static constexpr const char* NAME = "date";
};
template <>
struct Conversion<Dict> : detail::PlainConversion<Dict> {
  static constexpr const char* NAME = "object";
};
template <>
struct Conversion<Record> : detail::PlainConversion<Record> {
  static constexpr const char* NAME = "message";
};
template <>
struct Conversion<EnumMember> : detail::PlainConversion<EnumMember> {
  static constexpr const char* NAME = "enumeration";
};
template <>
struct Conversion<Value> {
  static constexpr const char* NAME = "any";
  static Value toValue(const Value& item) { return item; }
  static Value fromValue(const Value& value) { return value; }
};
template <>
struct Conversion<std::int32_t> {
  static constexpr const char* NAME = "int";
  static Value toValue(std::int32_t item) { return item; }
  static std::int32_t fromValue(const Value& value) { return wrapToInt(value.as<double>()); }
};

/// Bytes and untyped lists are shared; typed lists are converted element by element, and stay
/// frozen if they were.
template <class T>
struct Conversion<List<T>> {
  static constexpr const char* NAME = "list";
  static Value toValue(const List<T>& items) {
    if constexpr (std::is_same_v<T, Value> || std::is_same_v<T, std::uint8_t>) {
      return items;
    } else {
      if (items.isNull()) return {};
      std::vector<Value> values;
      values.reserve(items.size());
      for (const T& item : items) values.push_back(Conversion<T>::toValue(item));
      return List<Value>(std::move(values));
    }
  }
  static List<T> fromValue(const Value& value) {
    if constexpr (std::is_same_v<T, Value> || std::is_same_v<T, std::uint8_t>) {
      return detail::PlainConversion<List<T>>::fromValue(value);
    } else {
      const auto values = value.as<List<Value>>();
      if (values.isNull()) return {};
      std::vector<T> items;
      items.reserve(values.size());
      for (const Value& item : values) items.push_back(item.as<T>());
      List<T> list(std::move(items));
      return values.frozen() ? list.freeze() : list;
    }
  }
};

template <class T>
requires(!Described<T>) struct Conversion<Ref<T>> {
  static constexpr const char* NAME = "reference";
  static Value toValue(const Ref<T>& item) { return Ref<Object>(item); }
  static Ref<T> fromValue(const Value& value) {
    if (value.isNull()) return {};
    const auto* held = std::get_if<Ref<Object>>(&value.data());
    Ref<T> item = held == nullptr ? nullptr : held->template as<T>();
    if (!item) detail::wrongKind(value, NAME);
    return item;
  }
};

}  // namespace bg
