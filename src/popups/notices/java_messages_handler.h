#pragma once

#include "runtime/data/record.h"

namespace bg {

class PopupManager;
struct GotCloseDisplayMessage;
struct GotDisplayMessage;

/// Shows the room framework's messages about the connection on a screen's popup manager.
namespace JavaMessagesHandler {

/// Takes what a screen without other interest in the room hears from it.
void passEvent(const Ref<PopupManager>& manager, const Record& event);
/// Messages about anything else are ignored.
void gotDisplayMessage(const Ref<PopupManager>& manager, const GotDisplayMessage& event);
/// Closes the notice of that message, if it is the one that shows.
void gotCloseDisplayMessage(const Ref<PopupManager>& manager, const GotCloseDisplayMessage& event);

}  // namespace JavaMessagesHandler

}  // namespace bg
