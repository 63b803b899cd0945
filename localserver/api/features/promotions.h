#pragma once

#include "runtime/data/value.h"

namespace bg::local {

class Account;

/// Whether the player has the premium subscription, paid or on trial.
bool isPremium(const Account& account);
/// Adds what the hosting page knows of the promotions to the reply of its login.
void addPageSettings(const Account& account, Dict reply);

}  // namespace bg::local
