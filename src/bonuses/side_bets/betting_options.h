#pragma once

#include "runtime/core/text.h"

/// What the views of the side bets share.
namespace bg::BettingOptions {

/// Whether an offer opens its popup at once, without the lucky button.
bool skipsButton();
/// Changes that in the configuration, and tells the game server, if it differs.
void saveSkipsButton(bool skips);

/// Sends an analytics event of the category "In Game Betting".
void track(const char* action, const char* label);

}  // namespace bg::BettingOptions
