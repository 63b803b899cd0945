#pragma once

#include "runtime/core/text.h"

namespace bg {

/// A new globally unique identifier. It comes from the system's entropy, not from the world's seed,
/// so it can serve as a key that nobody may guess.
Text newGuid();

}  // namespace bg
