#pragma once

#include "runtime/core/text.h"

#include <cstdint>

namespace bg {

/// Keeps where the player came from, and reports it to the game server.
namespace Marketing {

// Priorities: the smaller number wins.
inline constexpr std::int32_t DEEP_LINK = 1;
inline constexpr std::int32_t PUSHWHOOSH_PRIORITY = 2;
inline constexpr std::int32_t APPSFLYER_PRIORITY = 3;

/// No effect when a source with a smaller priority number was recorded in this run.
void setSource(std::int32_t priority, const Text& source, const Text& affId = "");
/// Reports the source, if there is one and the configuration is loaded.
void trySendSource();
/// Forgets the source, but not its priority.
void clear();

}  // namespace Marketing

}  // namespace bg
