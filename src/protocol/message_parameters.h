#pragma once

#include "protocol/records.h"

#include <cstdint>

namespace bg {

class ObjectDictionary;

// The framework's helpers for messages.

namespace StaticFunctions {

std::int32_t getFunctionId(const Record& message);
/// The name of the message's handler.
Text getMethodName(const Record& message);
std::int32_t getMethodParametersNum(const Record& message);
/// Converts a message to its field values in wire order, and back; a missing value leaves its field
/// unchanged.
List<Value> getMethodParameters(const Record& message);
void setMethodParameters(const Record& message, const List<Value>& parameters);

}  // namespace StaticFunctions

namespace General {

/// Logs a trace line sent by the server, and reports it if the server asks for that.
void handleStoreInVexelTraces(const StoreInVexelTraces& traces);

}  // namespace General

/// Stores a shared-state entry under its key. A public entry without a value removes the key.
void addEntry(ObjectDictionary& entries, const ServerEntry& entry);

}  // namespace bg
