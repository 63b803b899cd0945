#pragma once

#include "config/messages/enum_message.h"
#include "popups/popup.h"

#include <cstdint>

namespace bg {

/// Shows a message of the room framework about the connection.
class JavaPopup final : public Popup {
 public:
  JavaPopup(std::int32_t messageId, EnumMessage message, Record replacement = {});
  void init() override;

  const std::int32_t message_id;  ///< by which the framework closes it
  const EnumMessage data;

 private:
  void hideUnderAppMessage();
  bool offersReload() const;

  const Record replacement_;
};

}  // namespace bg
