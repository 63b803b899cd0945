#pragma once

#include "runtime/data/record.h"

namespace bg {

/// What the game server knows of a friend: one element of the reply to `getFriendsDetails`.
struct FriendDetails {
  std::int32_t id = 0;  ///< the game's user id
  Text fbid;            ///< the social id
  std::int32_t tokens = 0;
  std::int32_t level = 0;
};
FIELDS(FriendDetails, id, fbid, tokens, level)

}  // namespace bg
