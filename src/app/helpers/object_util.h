#pragma once

#include "runtime/data/value.h"

#include <functional>

namespace bg {

namespace ObjectUtil {

/// A deep copy in which records become plain objects. A result of the filter replaces the copy.
Value clone(const Value& object, const std::function<Value(const Value&)>& filter = {});

}  // namespace ObjectUtil

}  // namespace bg
