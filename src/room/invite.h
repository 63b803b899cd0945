#pragma once

#include "runtime/core/per_world.h"
#include "runtime/core/text.h"

namespace bg {

/// The match with a friend that the player has agreed on, for everyone: `Invite->isOn`.
struct FriendMatch {
  bool isOn = false;
  Text matchString;        ///< known to the two friends alone
  bool isInvited = false;  ///< by the friend
  bool isInvitor = false;  ///< the other way round
  Text vsFbFriendId;       ///< who was invited; null for who is
  Text friendAvatarUrl;    ///< the same

  void start(bool invited, const Text& match, const Text& friendId, const Text& friendAvatar);
  void clear(const Text& calledFrom);
};
inline const PerWorld<FriendMatch> Invite;

}  // namespace bg
