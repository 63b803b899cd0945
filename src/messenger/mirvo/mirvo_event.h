#pragma once

#include "runtime/core/event.h"

namespace bg {

/// What the messenger's adapter and its controllers tell each other on the shared dispatcher.
class MirvoEvent final : public Event {
 public:
  static constexpr const char* SEND_ON_ACTIVE_USER = "mirvo_event_send_on_active_user";
  /// The messenger app answered a sign-in without a token.
  static constexpr const char* NULL_TOKEN = "mirvo_event_null_token";

  using Event::Event;
};

}  // namespace bg
