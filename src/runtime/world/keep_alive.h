#pragma once

#include "runtime/core/object.h"

namespace bg {

/// Objects that work on their own: the world holds them until their work has ended.
namespace KeepAlive {

void hold(const Ref<Object>& worker);
void release(const Ref<Object>& worker);

}  // namespace KeepAlive

}  // namespace bg
