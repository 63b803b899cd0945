#pragma once

#include "runtime/data/record.h"

namespace bg::local {

/// A deep copy in which records have become plain objects and enumeration members their names: the
/// reverse of `fromJson`, JSON_KEYS included.
Value toJson(const Value& value);

}  // namespace bg::local
