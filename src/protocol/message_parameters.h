#pragma once

#include "protocol/records.h"

#include <cstdint>

namespace bg {

class ObjectDictionary;

// What the framework's helpers do with messages.

namespace StaticFunctions {

std::int32_t getFunctionId(const Record& message);
/// The name of the member that takes it.
Text getMethodName(const Record& message);
std::int32_t getMethodParametersNum(const Record& message);
/// The values of its fields in wire order, and back; a missing value leaves its field as it is.
List<Value> getMethodParameters(const Record& message);
void setMethodParameters(const Record& message, const List<Value>& parameters);

}  // namespace StaticFunctions

namespace General {

/// Logs what the server wants in our traces, and reports it when the server asks for that.
void handleStoreInVexelTraces(const StoreInVexelTraces& traces);

}  // namespace General

/// Keeps an entry of the shared state under its key. One without a value that all may see takes the
/// key out.
void addEntry(ObjectDictionary& entries, const ServerEntry& entry);

}  // namespace bg
