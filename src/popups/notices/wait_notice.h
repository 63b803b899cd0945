#pragma once

#include "popups/popup.h"

namespace bg {

/// A general popup that says what the player is waiting for, with the loading icon in place of its
/// buttons. With `onClose` it gets a close button once the wait is longer than an answer may take.
Ref<Popup> newWaitNotice(const Text& text, const Text& type, const Callback<>& onClose = {});

}  // namespace bg
