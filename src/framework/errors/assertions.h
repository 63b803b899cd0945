#pragma once

#include "framework/logs/logger.h"
#include "runtime/core/error.h"

#include <exception>
#include <string_view>

namespace bg {

namespace StaticFunctions {

/// Logs the error to "Throw" and throws it.
[[noreturn]] void throwError(const Text& message);
Error namedError(std::string_view name, const List<Value>& arguments);
[[noreturn]] void assertionFailed(std::string_view name, const List<Value>& arguments);

/// Throws when the condition does not hold, naming the assertion and showing the values. The name
/// must not be empty.
template <class... Args>
void assert_(bool holds, std::string_view name, const Args&... arguments) {
  if (!holds || name.empty()) assertionFailed(name, valuesOf(arguments...));
}

/// Deep structural equality.
inline bool areEqual(const Value& one, const Value& other) {
  return one == other;
}

}  // namespace StaticFunctions

namespace General {

/// The same; the message shows the values as a list of their own.
template <class... Args>
void assert_(bool holds, std::string_view name, const Args&... arguments) {
  if (!holds || name.empty()) {
    StaticFunctions::assertionFailed(name, valuesOf(valuesOf(arguments...)));
  }
}

template <class... Args>
void assertEqual(const Value& one, const Value& other, const Args&... arguments) {
  StaticFunctions::assert_(one == other, "assertEqual! val1=", one, " val2=", other,
                           "args=", valuesOf(arguments...));
}

/// Throws without logging.
template <class... Args>
[[noreturn]] void error(std::string_view name, const Args&... arguments) {
  throw StaticFunctions::namedError(name, valuesOf(arguments...));
}

}  // namespace General

namespace RT3_vs_RT2 {

/// The kind, message and id of an error.
Text error2String(const std::exception& error);

/// "int", "Number", "Boolean", "String", "Array", "Object", or the name of its class.
Text getClassName(const Value& value);

// Returns the value; throws when it is of another kind.
std::int32_t as_int(const Value& value);
bool asBoolean(const Value& value);
Text asString(const Value& value);
List<Value> asArray(const Value& value);

}  // namespace RT3_vs_RT2

}  // namespace bg
