#pragma once

#include "runtime/core/callback.h"

namespace bg::PromotionsSetup {

/// Registers the makers of the promotions' popups. The callback starts a new player's first match.
void start(const Callback<>& playNewPlayerGame);

}  // namespace bg::PromotionsSetup
