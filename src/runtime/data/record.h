#pragma once

#include "runtime/core/macros.h"
#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>

namespace bg {

template <Described T>
const RecordType& recordType();

/// Reads and writes one type of field; shared by all fields of that type.
struct FieldKind {
  /// The type that the field holds or refers to; at most one is not null.
  struct Holds {
    const RecordType& (*record)() = nullptr;
    const EnumType& (*enumeration)() = nullptr;
    const FieldKind* items = nullptr;  ///< of a list
  };

  const char* name;  ///< "int", "bool", "text", "list", ...
  Value (*get)(const void* place);
  void (*set)(void* place, const Value& value);
  Holds holds;
};

template <class T>
constexpr FieldKind::Holds heldBy(Tag<T>) {
  if constexpr (Described<T>) {
    return {.record = &recordType<T>};
  } else if constexpr (requires { T::enumType(); }) {
    return {.enumeration = &T::enumType};
  } else {
    return {};
  }
}
template <class T>
constexpr FieldKind::Holds heldBy(Tag<Ref<T>>) {
  return heldBy(Tag<T>());
}
template <class T>
constexpr FieldKind::Holds heldBy(Tag<List<T>>);
constexpr FieldKind::Holds heldBy(Tag<Bytes>) {
  return {};
}

template <class T>
inline constexpr FieldKind fieldKind{
    Conversion<T>::NAME,
    [](const void* place) { return Conversion<T>::toValue(*static_cast<const T*>(place)); },
    [](void* place, const Value& value) {
      *static_cast<T*>(place) = Conversion<T>::fromValue(value);
    },
    heldBy(Tag<T>())};

template <class T>
constexpr FieldKind::Holds heldBy(Tag<List<T>>) {
  return {.items = &fieldKind<T>};
}

struct Field {
  std::string_view name;
  std::size_t offset = 0;
  const FieldKind* kind = nullptr;

  Value get(const void* record) const {
    return kind->get(static_cast<const std::byte*>(record) + offset);
  }
  void set(void* record, const Value& value) const {
    kind->set(static_cast<std::byte*>(record) + offset, value);
  }
};

/// A field's JSON key where it differs from its name; it may be a path, "popups.invite".
struct JsonKey {
  std::string_view field;
  std::string_view path;
};

/// The run-time description of a record class, used by codec, text form, equality and dispatch.
struct RecordType {
  std::string_view name;
  std::int32_t id;  ///< of a message on the wire; 0 for other records
  std::span<const Field> (*fields)();
  Record (*make)();
  /// The class's `Text toString() const`, or null.
  Text (*text)(const void* record);
  /// The class's `Value postDeserialize()`, whose result replaces a record that was read; or null.
  Value (*finish)(void* record);
  /// The class's `void update(const Value& json)`, or null.
  void (*update)(void* record, const Value& json);
  /// The JSON keys that differ from the field names.
  std::span<const JsonKey> (*jsonKeys)();

  const Field* find(std::string_view field) const;
};

namespace detail {

/// Holds a plain struct as a shared record.
template <class T>
class Box final : public Object {
 public:
  explicit Box(const T& item) : item_(item) {}
  T item_;
};

template <class T>
Record makeRecord() {
  if constexpr (std::derived_from<T, Object>) {
    return Record(bg::make<T>());
  } else {
    return Record(T());
  }
}

template <class T>
constexpr std::int32_t idOf() {
  if constexpr (requires { messageId(Tag<T>()); }) {
    return messageId(Tag<T>());
  } else {
    return 0;
  }
}

template <class T>
constexpr auto textOf() -> Text (*)(const void*) {
  if constexpr (requires(const T& record) { record.toString(); }) {
    return [](const void* record) -> Text { return static_cast<const T*>(record)->toString(); };
  } else {
    return nullptr;
  }
}

template <class T>
constexpr auto finishOf() -> Value (*)(void*) {
  if constexpr (requires(T & record) { record.postDeserialize(); }) {
    return [](void* record) -> Value { return static_cast<T*>(record)->postDeserialize(); };
  } else {
    return nullptr;
  }
}

template <class T>
constexpr auto updateOf() -> void (*)(void*, const Value&) {
  if constexpr (requires(T & record, const Value& json) { record.update(json); }) {
    return [](void* record, const Value& json) { static_cast<T*>(record)->update(json); };
  } else {
    return nullptr;
  }
}

template <class T>
std::span<const JsonKey> jsonKeysOf() {
  if constexpr (requires { jsonKeys(Tag<T>()); }) {
    return jsonKeys(Tag<T>());
  } else {
    return {};
  }
}

}  // namespace detail

template <Described T>
const RecordType& recordType() {
  static constexpr RecordType type{recordName(Tag<T>()),
                                   detail::idOf<T>(),
                                   [] { return recordFields(Tag<T>(), Tag<T>()); },
                                   &detail::makeRecord<T>,
                                   detail::textOf<T>(),
                                   detail::finishOf<T>(),
                                   detail::updateOf<T>(),
                                   &detail::jsonKeysOf<T>};
  return type;
}

template <Described T>
Record::Record(const T& record) : type_(&recordType<T>()) {
  const auto box = make<detail::Box<T>>(record);
  data_ = &box->item_;
  owner_ = box;
}

template <Described T>
Record::Record(const Ref<T>& record)
    : type_(&recordType<T>()), owner_(record), data_(record.get()) {}

template <class T>
bool Record::is() const {
  return !isNull() && type_ == &recordType<T>();
}

template <class T>
T& Record::as() const {
  if (!is<T>()) detail::wrongKind(*this, recordName(Tag<T>()).data());
  return *static_cast<T*>(data_);
}

template <Described T>
struct Conversion<T> {
  static constexpr const char* NAME = recordName(Tag<T>()).data();
  static Value toValue(const T& item) { return Record(item); }
  static T fromValue(const Value& value) { return value.as<Record>().template as<T>(); }
};

template <Described T>
struct Conversion<Ref<T>> {
  static constexpr const char* NAME = recordName(Tag<T>()).data();
  static Value toValue(const Ref<T>& item) { return Record(item); }
  static Ref<T> fromValue(const Value& value) {
    const auto record = value.as<Record>();
    return record.isNull() ? nullptr : Ref<T>(&record.template as<T>());
  }
};

}  // namespace bg

/// Describes a record class; place it right after the class:
///
///     FIELDS(UserEntry, key, value, isSecret)
#define FIELDS(Class, ...)                                                                       \
  constexpr std::string_view recordName(::bg::Tag<Class>) {                                      \
    return #Class;                                                                               \
  }                                                                                              \
  template <class Self>                                                                          \
  std::span<const ::bg::Field> recordFields(::bg::Tag<Class>, ::bg::Tag<Self>) {                 \
    static constexpr ::bg::Field table[] = {FOR_EACH_OF(FIELD, Self, __VA_ARGS__)::bg::Field{}}; \
    return std::span<const ::bg::Field>(table).first(std::size(table) - 1);                      \
  }

/// Describes a class that derives from a record and adds no fields:
///
///     FIELDS_OF(Stake, StakeData)
#define FIELDS_OF(Class, Base)                                                        \
  constexpr std::string_view recordName(::bg::Tag<Class>) {                           \
    return #Class;                                                                    \
  }                                                                                   \
  template <class Self>                                                               \
  std::span<const ::bg::Field> recordFields(::bg::Tag<Class>, ::bg::Tag<Self> self) { \
    return recordFields(::bg::Tag<Base>(), self);                                     \
  }

/// Declares, after FIELDS, the fields whose JSON keys differ from their names:
///
///     JSON_KEYS(XML_user_info, {"welcome_bonus", "wb"}, {"coupon", "cpn"})
#define JSON_KEYS(Class, ...)                                        \
  inline std::span<const ::bg::JsonKey> jsonKeys(::bg::Tag<Class>) { \
    static constexpr ::bg::JsonKey keys[] = {__VA_ARGS__};           \
    return keys;                                                     \
  }

#define FIELD(Self, field) \
  ::bg::Field{#field, offsetof(Self, field), &::bg::fieldKind<decltype(Self::field)>},
