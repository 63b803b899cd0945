#pragma once

#include "runtime/core/object.h"

namespace bg {

/// Keeps objects alive while they work on their own.
namespace KeepAlive {

void hold(const Ref<Object>& worker);
void release(const Ref<Object>& worker);

}  // namespace KeepAlive

}  // namespace bg
