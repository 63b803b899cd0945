/*
 * Replaces the whole FriendMatch on both start and clear, so that no field survives from an
 * earlier invitation.
 */
#include "room/client/invite.h"

#include "app/debug/bg_console.h"

namespace bg {

void FriendMatch::start(bool invited, const Text& match, const Text& friendId,
                        const Text& friendAvatar) {
  *this = {true, match, invited, !invited, friendId, friendAvatar};
}

void FriendMatch::clear(const Text& calledFrom) {
  BgConsole::print(calledFrom + "/Invite.clear()");
  *this = {};
}

}  // namespace bg
