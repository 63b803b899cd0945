#pragma once

#include "runtime/data/record.h"

namespace bg {

/// Takes what servers send as JSON for what it should be: a number may stand in a text, anything
/// may be missing.
///
///     const auto level = fromJson<std::int32_t>(answer["level"]);
///     const auto rooms = fromJson<List<Ref<XML_room>>>(answer["rooms"]);
///
/// What is no number is 0, and NaN as a double. Null, 0, NaN and the empty text are false, all else
/// is true, "false" included. A list is never null. A record is read by its class's own `update`,
/// where it has one, else field by field.
template <class T>
T fromJson(const Value& json);
/// As a field of that kind has it.
Value fromJson(const FieldKind& kind, const Value& json);

/// Fills every field of a record from the key of its name; see JSON_KEYS for other names.
template <Described T>
void readFields(T& record, const Value& json);

/// The same for an object that must be whole: an Error names the first key that is missing. Only
/// lists may be.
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
