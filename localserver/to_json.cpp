/*
 * Converts a tree of values by recursion. toJson rebuilds lists and dictionaries item by item and
 * passes records to objectOf, which converts each field and lets setAt put it at its JSON path.
 * Other plain values are returned as they are.
 */
#include "localserver/to_json.h"

#include <algorithm>

namespace bg::local {

namespace {

// Copies of a Dict share their contents, so the recursion changes the caller's object. The path
// "user.name" creates "user" if it is absent, and a later "user.age" joins the same object.
void setAt(Dict object, std::string_view path, const Value& value) {
  const std::size_t dot = path.find('.');
  if (dot == std::string_view::npos) return object.set(path, value);
  const std::string_view key = path.substr(0, dot);
  if (!object.has(key)) object.set(key, Dict::make());
  setAt(object[key].as<Dict>(), path.substr(dot + 1), value);
}

Dict objectOf(const Record& record) {
  const Dict object = Dict::make();
  const auto keys = record.type().jsonKeys();
  for (const Field& field : record.type().fields()) {
    const auto key = std::ranges::find(keys, field.name, &JsonKey::field);
    // A field without an entry among the record's JSON keys goes under its own name.
    setAt(object, key == keys.end() ? field.name : key->path, toJson(field.get(record.data())));
  }
  return object;
}

}  // namespace

Value toJson(const Value& value) {
  if (value.kind() == Value::Kind::Record) return objectOf(value.as<Record>());
  if (value.kind() == Value::Kind::Enum) return value.as<EnumMember>().name();
  if (value.isList()) {
    auto list = List<Value>::make();
    for (const Value& item : value.as<List<Value>>()) list.add(toJson(item));
    return list;
  }
  if (!value.isDict()) return value;
  Dict object = Dict::make();
  for (const auto& [key, item] : value.as<Dict>()) object.set(key, toJson(item));
  return object;
}

}  // namespace bg::local
