#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <string_view>

namespace bg {

class MyConnection;

/// One attempt to reach a server. Its transport reports the outcome and incoming data to it; once
/// it is closed, further reports are ignored.
class ConnectionState final : public Object {
 public:
  static constexpr std::int32_t CLOSE_CONN_AFTER_MILLI = 100;

  /// The callbacks of the attempt's owner.
  struct Owner {
    Callback<const Ref<ConnectionState>&, bool> connectHandler;
    Callback<const Bytes&> dataHandler;
    Callback<const Text&> unreadableHandler;  ///< gets what is wrong with the frames
  };
  explicit ConnectionState(const Owner& owner);

  /// Listens to a socket's state; its data goes to `dataFunc`.
  void addEvents(const Ref<EventDispatcher>& dispatcher, std::string_view dataType,
                 const EventDispatcher::Listener& dataFunc);

  /// Reports the outcome, or a lost connection. Throws when it succeeds twice.
  void my_connected(bool succeeded, const Text& event);
  /// Fails, and closes the transport a little later so that pending data can still be sent.
  void closeConnection(const Ref<MyConnection>& transport, const Text& reason);
  /// Closes without notifying the owner.
  void close();

  bool isConnected() const { return stat_ == Stat::Connected; }
  void passData(const Bytes& payload);
  /// Nothing more can be read: tells the owner, then closes.
  void closeUnreadable(const Ref<MyConnection>& transport, const Text& why);

 private:
  enum class Stat { Initial, Connected, Closed };

  Owner owner_;
  Stat stat_ = Stat::Initial;
  std::int32_t number_;  ///< for the logs
  Ref<EventDispatcher> dispatcher_;
};

}  // namespace bg
