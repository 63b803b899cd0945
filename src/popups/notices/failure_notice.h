#pragma once

#include "runtime/core/object.h"

namespace bg {

class PopupManager;

/// Tells the player that what he has asked for has failed. While the device is offline, another
/// notice says so.
void showFailureNotice(const Ref<PopupManager>& manager);

}  // namespace bg
