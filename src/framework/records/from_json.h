#pragma once

#include "runtime/data/record.h"

namespace bg {

/// Converts server JSON leniently: a number may come as a text, and anything may be missing.
///
///     const auto level = fromJson<std::int32_t>(answer["level"]);
///     const auto rooms = fromJson<List<Ref<XML_room>>>(answer["rooms"]);
///
/// A non-number gives 0, or NaN for a double. Null, 0, NaN and "" are false; all else is true,
/// including "false". A list is never null. A record is read by its class's `update` if it has one,
/// else field by field.
template <class T>
T fromJson(const Value& json);
/// Converts as for a field of that kind.
Value fromJson(const FieldKind& kind, const Value& json);

/// Fills every field of a record from the key of its name; see JSON_KEYS for other names.
template <Described T>
void readFields(T& record, const Value& json);

/// The same, but throws an Error that names the first missing key. Only lists are optional.
template <Described T>
void readWhole(T& record, const Value& json);

namespace detail {
void readFields(const RecordType& type, void* record, const Value& json);
void assertWhole(const RecordType& type, const Value& json);
}  // namespace detail

template <class T>
T fromJson(const Value& json) {
  return fromJson(fieldKind<T>, json).template as<T>();
}

template <Described T>
void readFields(T& record, const Value& json) {
  detail::readFields(recordType<T>(), &record, json);
}

template <Described T>
void readWhole(T& record, const Value& json) {
  detail::assertWhole(recordType<T>(), json);
  readFields(record, json);
}

}  // namespace bg
