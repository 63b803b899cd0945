#pragma once

#include "config/messages/enum_message.h"
#include "room/client/events.h"
#include "room/client/room_listeners.h"

#include <optional>
#include <vector>

namespace bg {

/// The room framework's messages to the player, with ids from 1. After a critical message no other
/// is shown until a room can be entered again.
class DisplayMessages final : public Object {
 public:
  static constexpr std::int32_t AUTO_CLOSE_MSG_IN_MILLI = 1000;

  explicit DisplayMessages(const Ref<RoomListeners>& listeners) : listeners_(listeners) {}

  /// -1 when it is not shown.
  std::int32_t show(EnumMessage message, const Record& replacement);
  /// No effect when it is closed already.
  void close(std::int32_t messageId);
  /// No effect after a critical message.
  void closeAll();

  /// Shows an open critical message on a screen that came after it.
  void repeatTo(RoomGraphicsI& screen) const;
  /// Closes the critical message, which no longer holds.
  void roomEntered();

 private:
  Ref<RoomListeners> listeners_;
  std::vector<std::int32_t> open_;
  std::int32_t lastId_ = 0;
  std::optional<GotDisplayMessage> critical_;
};

}  // namespace bg
