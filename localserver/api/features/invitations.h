#pragma once

#include "localserver/accounts/accounts.h"

namespace bg::local {

/// Whether a match string is free, or that of an invitation to or by the player.
bool isInvitedTo(Accounts& accounts, std::int32_t userId, const Text& matchString);

}  // namespace bg::local
