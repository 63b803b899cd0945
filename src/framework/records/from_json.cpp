/*
 * Turns loosely typed JSON into typed values, steered by field kinds and record types. fromJson()
 * picks a reader by kind; readList() and readRecord() handle nesting, and detail::readFields()
 * calls fromJson() again for each field. Mismatched lists and numbers become defaults instead of
 * errors. detail::assertWhole() is the separate strict check, which readWhole() runs before any
 * field is written.
 */
#include "framework/records/from_json.h"

#include "framework/texts.h"
#include "runtime/data/enumeration.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

double toNumber(const Value& json) {
  if (json.isNull()) return 0;
  if (json.isFlag()) return json.as<bool>() ? 1 : 0;
  if (json.isNumber()) return json.as<double>();
  if (!json.isText()) return NAN;
  const Text text = StaticFunctions::trim(json.as<Text>());
  // Blank text counts as 0, while text that does not parse gives NaN, as lists and dicts do above.
  return text.empty() ? 0 : parseNumber(text).value_or(NAN);
}

bool toFlag(const Value& json) {
  if (json.isNumber()) return json.as<double>() != 0 && !std::isnan(json.as<double>());
  if (json.isText()) return !json.as<Text>().empty();
  return json.isFlag() ? json.as<bool>() : !json.isNull();
}

std::string_view jsonPathOf(const RecordType& type, std::string_view field) {
  for (const JsonKey& key : type.jsonKeys()) {
    if (key.field == field) return key.path;
  }
  return field;
}

/// Null when there is no such key.
const Value* findAt(const Value& json, std::string_view path) {
  // Without a dot, min() turns npos into the path's length, so the whole path is the key. "a.b"
  // looks up "a", then "b" inside it. A key that holds null still counts as found.
  const std::size_t end = std::min(path.find('.'), path.size());
  const std::string_view key = path.substr(0, end);
  if (!json.isDict() || !json.as<Dict>().has(key)) return nullptr;
  return end == path.size() ? &json[key] : findAt(json[key], path.substr(end + 1));
}

Value readList(const FieldKind& items, const Value& json) {
  if (!json.isList()) return List<Value>::make();
  // Items of kind Value need no conversion, so the list is returned as it came.
  if (&items == &fieldKind<Value>) return json;
  auto list = List<Value>::make();
  for (const Value& item : json.as<List<Value>>()) list.add(fromJson(items, item));
  return list;
}

Value readRecord(const RecordType& type, const Value& json) {
  const Record record = type.make();
  if (type.update != nullptr) {
    type.update(record.data(), json);
  } else {
    detail::readFields(type, record.data(), json);
  }
  return record;
}

}  // namespace

Value fromJson(const FieldKind& kind, const Value& json) {
  if (kind.holds.items != nullptr) return readList(*kind.holds.items, json);
  if (kind.holds.record != nullptr) return readRecord(kind.holds.record(), json);
  if (kind.holds.enumeration != nullptr) {
    return kind.holds.enumeration().find(StaticFunctions::textOf(json));
  }
  if (&kind == &fieldKind<std::int32_t> || &kind == &fieldKind<double>) return toNumber(json);
  if (&kind == &fieldKind<bool>) return toFlag(json);
  // A null text is not turned into a text; it falls through and stays null.
  if (&kind == &fieldKind<Text> && !json.isNull()) return StaticFunctions::textOf(json);
  return json;
}

void detail::readFields(const RecordType& type, void* record, const Value& json) {
  for (const Field& field : type.fields()) {
    const Value* value = findAt(json, jsonPathOf(type, field.name));
    // A missing double becomes NaN, but one that is present as null goes through toNumber() and
    // becomes 0.
    const bool isMissingNumber = value == nullptr && field.kind == &fieldKind<double>;
    field.set(record, isMissingNumber ? NAN : fromJson(*field.kind, value ? *value : Value()));
  }
}

void detail::assertWhole(const RecordType& type, const Value& json) {
  const std::string name(type.name);
  if (!json.isDict()) throw Error(name + " data cannot be null!");
  for (const Field& field : type.fields()) {
    const std::string_view path = jsonPathOf(type, field.name);
    // Lists may be absent because readList() makes an empty one. Only presence is checked, so a
    // key with null passes.
    if (field.kind->holds.items != nullptr || findAt(json, path) != nullptr) continue;
    throw Error(name + " data has no " + std::string(path));
  }
}

}  // namespace bg
