#pragma once

#include "runtime/core/object.h"

namespace bg {

/// Registers the action buttons of the developer panel. They work for as long as the owner lives.
void addTestButtons(const Ref<Object>& owner);

}  // namespace bg
