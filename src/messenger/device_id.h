#pragma once

#include "runtime/core/text.h"

namespace bg {

/// The id by which the game server knows this device. A guest's account depends on it.
namespace DeviceId {

/// Reads it from its file or from where earlier versions kept it, or else makes a new one. It
/// stays the same for the whole run.
Text get();

}  // namespace DeviceId

}  // namespace bg
