#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <string_view>

namespace bg {

class MyConnection;

/// One attempt to reach a server. Its transport tells it how that went and what has come; once it
/// is closed, nothing that the transport still tells gets through.
class ConnectionState final : public Object {
 public:
  static constexpr std::int32_t CLOSE_CONN_AFTER_MILLI = 100;

  /// Who made the attempt. It hears how it went, and of which one.
  struct Owner {
    Callback<const Ref<ConnectionState>&, bool> connectHandler;
    Callback<const Bytes&> dataHandler;
    Callback<const Text&> unreadableHandler;  ///< gets what is wrong with the frames
  };
  explicit ConnectionState(const Owner& owner);

  /// Hears from a socket whether it is open; `dataFunc` hears of its data.
  void addEvents(const Ref<EventDispatcher>& dispatcher, std::string_view dataType,
                 const EventDispatcher::Listener& dataFunc);

  /// How the attempt went, or that the connection was lost. An Error when it succeeds twice.
  void my_connected(bool succeeded, const Text& event);
  /// Fails, and closes the transport a little later, so that what was sent can still leave.
  void closeConnection(const Ref<MyConnection>& transport, const Text& reason);
  /// Closes without a word to the owner.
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
