#pragma once

#include "runtime/data/value.h"

#include <functional>

namespace bg {

namespace ObjectUtil {

/// A deep copy, in which records are plain objects. Where the filter gives something, that stands
/// in place of a copy.
Value clone(const Value& object, const std::function<Value(const Value&)>& filter = {});

}  // namespace ObjectUtil

}  // namespace bg
