/*
 * Turns failed checks into logged, thrown errors and gives errors and values a textual form. The
 * assertion templates end in assertionFailed, which builds the message and hands it to throwError;
 * the conversions at the end take the same path when a value has the wrong kind. In contrast,
 * namedError just builds an error, so its caller decides to throw and nothing reaches the "Throw"
 * log.
 */
#include "framework/errors/assertions.h"

#include "framework/records/qdrjson.h"
#include "runtime/data/enumeration.h"
#include "runtime/data/record.h"

namespace bg {

namespace StaticFunctions {

namespace {
const PerWorld<Logger> thrown{"Throw", 5};
}

void throwError(const Text& message) {
  const Error error(message);
  thrown->error("Throwing the following error=", RT3_vs_RT2::error2String(error));
  throw error;
}

Error namedError(std::string_view name, const List<Value>& arguments) {
  return Error("name=" + std::string(name) + " error-arguments=" + QDRJSON::logText(arguments));
}

void assertionFailed(std::string_view name, const List<Value>& arguments) {
  // Formatted before the name is tested, because both messages show the arguments. An empty name
  // fails even when the asserted condition held.
  const Text values = QDRJSON::logText(arguments);
  if (name.empty()) {
    throwError("When calling assert you must pass a non empty name! args=" + values);
  }
  throwError("An assertion failed! name=" + std::string(name) + " arguments=" + values);
}

}  // namespace StaticFunctions

namespace RT3_vs_RT2 {

// An exception that is not an Error gets a generic kind and id 0: a std::runtime_error with the
// text x becomes "Error message=x errorID=0 stacktraces=null".
Text error2String(const std::exception& error) {
  const auto* own = dynamic_cast<const Error*>(&error);
  return std::string(own == nullptr ? "Error" : own->kind()) + " message=" + error.what() +
         " errorID=" + std::to_string(own == nullptr ? 0 : own->id()) + " stacktraces=null";
}

Text getClassName(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::Null:
      return "null";
    case Value::Kind::Flag:
      return "Boolean";
    case Value::Kind::Number:
      return value.isInteger() ? "int" : "Number";
    case Value::Kind::Text:
      return "String";
    case Value::Kind::Date:
      return "Date";
    case Value::Kind::Buffer:
      return "ByteArray";
    case Value::Kind::List:
      return "Array";
    case Value::Kind::Dict:
      return "Object";
    case Value::Kind::Record:
      return value.as<Record>().type().name;
    case Value::Kind::Enum:
      return value.as<EnumMember>().type->name;
    case Value::Kind::Other:
      // Dereferencing the Ref makes typeid look at the object itself, so the result is its dynamic
      // class and not Object.
      return classNameOf(typeid(*value.as<Ref<Object>>()));
  }
  return {};
}

std::int32_t as_int(const Value& value) {
  General::assert_(value.isInteger(), "Argument to as_int must be an integer! o=", value);
  return value.as<std::int32_t>();
}

bool asBoolean(const Value& value) {
  General::assert_(value.isFlag(), "Argument to asBoolean must be an Boolean! o=", value);
  return value.as<bool>();
}

Text asString(const Value& value) {
  General::assert_(value.isText(), "Argument to asString must be an String! o=", value);
  return value.as<Text>();
}

List<Value> asArray(const Value& value) {
  General::assert_(value.isList(), "Argument to asArray must be an Array! o=", value);
  return value.as<List<Value>>();
}

}  // namespace RT3_vs_RT2

}  // namespace bg
