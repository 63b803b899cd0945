/*
 * Follows one connection attempt from Initial through Connected to Closed and turns the
 * transport's reports into calls of the owner's callbacks. A socket reports through the listeners
 * set in addEvents; other transports call my_connected themselves. A failure or loss closes the
 * state, which removes the listeners, before the owner hears of it.
 */
#include "connection/transport/connection_state.h"

#include "connection/transport/my_connection.h"
#include "framework/errors/error_handler.h"
#include "framework/timers/listeners.h"
#include "runtime/network/socket.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> connectionStateLog{"ConnectionState", 20};
const PerWorld<std::int32_t> attempts{0};
constexpr const char* REGISTRY_NAME = "JavaConnectionState";

}  // namespace

ConnectionState::ConnectionState(const Owner& owner) : owner_(owner), number_(++*attempts) {}

void ConnectionState::addEvents(const Ref<EventDispatcher>& dispatcher, std::string_view dataType,
                                const EventDispatcher::Listener& dataFunc) {
  dispatcher_ = dispatcher;
  const auto listen = [&](std::string_view type, const EventDispatcher::Listener& listener) {
    RT3_vs_RT2::myAddEventListener(REGISTRY_NAME, dispatcher, type, listener);
  };
  const EventDispatcher::Listener ended{
      this, [this](const SocketEvent& event) { my_connected(false, event.failure); }};
  listen(SocketEvent::FAILED, ended);
  listen(SocketEvent::CLOSE, ended);
  listen(SocketEvent::CONNECT,
         {this, [this](const SocketEvent&) { my_connected(true, "connect"); }});
  listen(dataType, dataFunc);
}

void ConnectionState::my_connected(bool succeeded, const Text& event) {
  // A second report of the end, such as CLOSE after FAILED, stops here, so the owner is not told
  // twice.
  if (stat_ == Stat::Closed) return;
  if (succeeded && isConnected()) {
    throw Error("Illegal state of Socket: called my_connected(true) twice");
  }
  connectionStateLog->info("Attempt ", number_,
                           succeeded ? " is connected: " : " has failed: ", event);
  if (succeeded) {
    stat_ = Stat::Connected;
  } else {
    // Closing comes before the owner's callback, so a callback that calls back into this object
    // already finds it closed.
    close();
  }
  owner_.connectHandler(this, succeeded);
}

void ConnectionState::closeConnection(const Ref<MyConnection>& transport, const Text& reason) {
  // The owner is told at once; only the transport itself waits for the timer.
  my_connected(false, "Called closeConnection: " + reason);
  // The timer keeps the transport alive until then.
  ErrorHandler::myTimeout("closeConnection",
                          {transport, [transport] { transport->closeConnection(); }},
                          CLOSE_CONN_AFTER_MILLI);
}

void ConnectionState::closeUnreadable(const Ref<MyConnection>& transport, const Text& why) {
  // The owner's handler may drop its reference to this object, and this one keeps stat_ readable
  // after the call.
  const Ref<ConnectionState> self = this;
  owner_.unreadableHandler(why);
  // If the handler has already closed the attempt, neither a second report nor a delayed close
  // follows.
  if (stat_ != Stat::Closed) closeConnection(transport, why);
}

void ConnectionState::close() {
  stat_ = Stat::Closed;
  // The member is emptied first, so a repeated close finds null and removes nothing.
  if (const auto dispatcher = std::exchange(dispatcher_, nullptr)) {
    RT3_vs_RT2::myRemoveAllEventListeners(REGISTRY_NAME, dispatcher);
  }
}

void ConnectionState::passData(const Bytes& payload) {
  if (!isConnected()) return;
  // An error in handling one payload must not keep the next from being read.
  World::current().serve([&] { owner_.dataHandler(payload); });
}

}  // namespace bg
