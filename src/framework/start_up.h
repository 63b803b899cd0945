#pragma once

#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

namespace StaticFunctions {

inline constexpr std::int32_t GOOGLE_REVISION_NUMBER = 1267;
/// Sent to the server when the client connects.
inline constexpr std::int32_t QUENDARI_REVISION_NUMBER = 16102;
/// When the message catalogue was generated.
inline constexpr const char* LAST_RAN_JAVA_DATE = "Mon Feb 01 16:14:30 IST 2010";
/// Only logged: no domain gets access to anything.
inline constexpr const char* ALLOW_DOMAINS = "*";
/// g=1267,qdr=16102
Text getRevision();

/// On the first call, logs the revisions and starts monitoring memory and freezes.
void allowDomains();

// Applies a setting named in full, "package::Class.field". Only those of a fixed list can be set;
// others are logged and ignored.

void performReflectionObject(const Text& fullName, const Value& value);
/// The value as a record text.
void performReflectionString(const Text& fullName, const Text& value);
/// "name=value"
void performReflection(const Text& setting);
/// Every parameter whose name begins with "REFLECTION_".
void performReflectionFromObject(const Dict& parameters);
/// The same for the launch parameters.
void performReflectionFromVexelVars();

}  // namespace StaticFunctions

}  // namespace bg
