/*
 * Turns the room's messages into popups and takes them down when the room says so. The message id
 * links the two steps: the popup keeps the id it was opened with, and the closing event must bring
 * the same one.
 */
#include "popups/notices/java_messages_handler.h"

#include "app/services/kont_agent.h"
#include "popups/notices/java_popup.h"
#include "popups/popup_manager.h"
#include "room/client/events.h"

namespace bg {

void JavaMessagesHandler::passEvent(const Ref<PopupManager>& manager, const Record& event) {
  if (event.is<GotDisplayMessage>()) gotDisplayMessage(manager, event.as<GotDisplayMessage>());
  if (event.is<GotCloseDisplayMessage>()) {
    gotCloseDisplayMessage(manager, event.as<GotCloseDisplayMessage>());
  }
}

void JavaMessagesHandler::gotDisplayMessage(const Ref<PopupManager>& manager,
                                            const GotDisplayMessage& event) {
  // The messages that get a popup. Any other returns below, before the tracking, so it is not
  // counted either.
  const List<EnumMessage> shown{EnumMessage::OpponentNetworkIsSlow, EnumMessage::ConnectionLost,
                                EnumMessage::ConnectionClosed,      EnumMessage::NetworkIsSlow,
                                EnumMessage::CouldNotConnect,       EnumMessage::WrongMD5};
  if (!shown.contains(event.message)) return;
  manager->showPopup(make<JavaPopup>(event.message_id, event.message, event.replacement),
                     {.background = true});
  KontAgent::trackEvent("GotDisplayMessage", event.message.name());
}

void JavaMessagesHandler::gotCloseDisplayMessage(const Ref<PopupManager>& manager,
                                                 const GotCloseDisplayMessage& event) {
  // Null when the current popup is of another kind, which then stays. A different id also leaves
  // it alone: closing message 7 does not touch the notice of message 8.
  const auto notice = manager->getCurrentPopup().as<JavaPopup>();
  if (notice && notice->message_id == event.message_id) manager->clear();
}

}  // namespace bg
