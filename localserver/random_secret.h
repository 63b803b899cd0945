#pragma once

#include "runtime/core/text.h"

namespace bg::local {

/// 32 hexadecimal digits that nobody can guess. They do not come from the world's random numbers,
/// which a seed makes predictable.
Text randomSecret();

}  // namespace bg::local
