#pragma once

#include "config/user.h"
#include "protocol/notifications.h"
#include "room/enumerations.h"

namespace bg {

// What the screens hear beside the server's messages.

/// A user of the game's channel.
struct GotUserChanged {
  Ref<User> user;
  EnumChangeType changeType;
};
FIELDS(GotUserChanged, user, changeType)

/// The match container waits for the game.
struct GotLocalConnectionEstablished {};
FIELDS(GotLocalConnectionEstablished)

/// Whether the player can make the opponent an offer.
struct GotDisableOffers {
  bool is_enabled = true;
};
FIELDS(GotDisableOffers, is_enabled)

/// The move of the match that shows, and how many there are.
struct GotMoveNum {
  std::int32_t current_move_num = 0;
  std::int32_t total_moves_num = 0;
};
FIELDS(GotMoveNum, current_move_num, total_moves_num)

/// The game has shown how the match ended.
struct GotMatchOverAnimationsFinished {
  Got_match_over_info info;
};
FIELDS(GotMatchOverAnimationsFinished, info)

}  // namespace bg
