#pragma once

#include "localserver/accounts/account.h"

namespace bg::local {

/// Notes that a friend has accepted the player's invitation.
void expectFriend(const Account& inviter, std::int32_t friendId, const Text& matchString);
/// Called when the player has finished a match against another. The first one with each invited
/// friend pays a bonus, and leaves its message.
void payInvitationBonus(const Account& player, std::int32_t opponentId);

}  // namespace bg::local
