#pragma once

#include "runtime/object.h"

namespace bg {

/// Objects that work on their own: the world holds them until their work has ended.
namespace Working {

void hold(const Ref<Object>& worker);
void letGo(const Ref<Object>& worker);

}  // namespace Working

}  // namespace bg
