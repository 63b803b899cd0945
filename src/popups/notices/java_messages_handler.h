#pragma once

#include "runtime/core/object.h"

namespace bg {

class PopupManager;
struct GotCloseDisplayMessage;
struct GotDisplayMessage;

/// Shows the room framework's messages about the connection on a screen's popup manager.
namespace JavaMessagesHandler {

/// Messages about anything else are ignored.
void gotDisplayMessage(const Ref<PopupManager>& manager, const GotDisplayMessage& event);
/// Closes the notice of that message, if it is the one that shows.
void gotCloseDisplayMessage(const Ref<PopupManager>& manager, const GotCloseDisplayMessage& event);

}  // namespace JavaMessagesHandler

}  // namespace bg
