#pragma once

#include "popups/popup.h"

namespace bg {

/// A general popup that says what the player is waiting for, with the loading icon in place of its
/// buttons.
Ref<Popup> newWaitNotice(const Text& text, const Text& type);

}  // namespace bg
