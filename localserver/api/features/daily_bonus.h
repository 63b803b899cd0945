#pragma once

#include "localserver/accounts/account.h"

namespace bg::local {

/// The daily bonus's spins that the player has today, free and bought.
std::int32_t spinsLeft(const Account& account);

}  // namespace bg::local
