#pragma once

#include "runtime/network/http.h"

namespace bg {

/// A request that knows its address when the answer comes, as every HttpCall does.
using CustomURLLoader = HttpCall;

}  // namespace bg
