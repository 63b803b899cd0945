/*
 * Connects a channel to its client and routes the channel's status and security events through one
 * function, which either calls the handler or raises a fatal error.
 */
#include "framework/local_connection.h"

#include "framework/errors/my_error_handler.h"
#include "framework/timers/listeners.h"

namespace bg {

void RT3_vs_RT2::addStatusListener(const Ref<LocalConnection>& channel, const Ref<Object>& client,
                                   const Callback<bool>& handlerFunc) {
  channel->client = client;
  // Taken now as plain text, so the client must not be null here. The function below then needs no
  // reference to the client, which the channel itself holds only weakly.
  const std::string name = classNameOf(typeid(*client));
  const auto heard = [handlerFunc, name](const StatusEvent& event) {
    if (*DO_TRACE) General::storeTrace(event.type(), event.level, " localConnectionFailed ");
    const bool isStatus = event.type() == StatusEvent::STATUS;
    if (isStatus && (handlerFunc || event.level != "error")) {
      return handlerFunc(event.level != "error");
    }
    MyErrorHandler::throwError("LocalConnection.onStatus error=" + event.type() +
                               " client=" + name + " client's class=" + name +
                               ". Are you sure you are running this game inside the emulator?)");
  };
  for (const char* type : {StatusEvent::STATUS, StatusEvent::SECURITY_ERROR}) {
    myAddEventListener("LocalConnection", channel, type, {client, heard});
  }
}

}  // namespace bg
