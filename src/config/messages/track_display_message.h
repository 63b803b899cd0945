#pragma once

#include "config/messages/enum_message.h"
#include "runtime/core/object.h"

namespace bg {

/// Shows messages to the player; implemented by the room client.
class MessageDisplay {
 public:
  virtual ~MessageDisplay() = default;
  /// Returns the id of the shown message; -1 when it is not shown.
  virtual std::int32_t passDisplayMessage(EnumMessage message, const Record& replacement = {}) = 0;
  virtual void closeMessage(std::int32_t messageId) = 0;
};

/// Shows a recurring message only once until it is closed.
class TrackDisplayMessage {
 public:
  TrackDisplayMessage(EnumMessage msg, const Ref<MessageDisplay>& mainGraphics)
      : msg_(msg), mainGraphics_(mainGraphics) {}

  bool isShowing() const { return msgId_ != -1; }
  void show() {
    const Ref<MessageDisplay> display = mainGraphics_.lock();
    if (display && !isShowing()) msgId_ = display->passDisplayMessage(msg_);
  }
  void close() {
    const Ref<MessageDisplay> display = mainGraphics_.lock();
    if (display && isShowing()) display->closeMessage(std::exchange(msgId_, -1));
  }

 private:
  EnumMessage msg_;
  Weak<MessageDisplay> mainGraphics_;
  std::int32_t msgId_ = -1;
};

}  // namespace bg
