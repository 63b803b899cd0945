#pragma once

#include "runtime/core/per_world.h"
#include "runtime/core/text.h"

namespace bg {

/// The agreed match with a friend: `Invite->isOn`.
struct FriendMatch {
  bool isOn = false;
  Text matchString;        ///< known only to the two friends
  bool isInvited = false;  ///< the friend invited the player
  bool isInvitor = false;  ///< the player invited the friend
  Text vsFbFriendId;       ///< the invited friend; null on the invited side
  Text friendAvatarUrl;    ///< likewise

  void start(bool invited, const Text& match, const Text& friendId, const Text& friendAvatar);
  void clear(const Text& calledFrom);
};
inline const PerWorld<FriendMatch> Invite;

}  // namespace bg
