#pragma once

#include "runtime/network/http.h"

namespace bg {

/// A request that still knows its address when the answer comes, as all of ours do.
using CustomURLLoader = HttpCall;

}  // namespace bg
