/*
 * Copies a value recursively, turning both dictionaries and records into new dictionaries.
 */
#include "app/helpers/object_util.h"

#include "runtime/data/record.h"

namespace bg {

Value ObjectUtil::clone(const Value& object, const std::function<Value(const Value&)>& filter) {
  // The filter sees a value before its kind is tested, at each level of the recursion. A null
  // result means that the value is copied as usual.
  if (const Value other = filter ? filter(object) : Value(); !other.isNull()) return other;
  if (object.isList()) {
    auto list = List<Value>::make();
    for (const Value& item : object.as<List<Value>>()) list.add(clone(item, filter));
    return list;
  }
  auto dict = Dict::make();
  if (object.isDict()) {
    for (const auto& [key, value] : object.as<Dict>()) dict.set(key, clone(value, filter));
    return dict;
  }
  // Values without parts to copy, such as numbers, are returned as they are.
  if (object.kind() != Value::Kind::Record) return object;
  const auto record = object.as<Record>();
  for (const Field& field : record.type().fields()) {
    dict.set(field.name, clone(field.get(record.data()), filter));
  }
  return dict;
}

}  // namespace bg
