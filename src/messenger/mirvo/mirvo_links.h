#pragma once

#include "runtime/core/text.h"

#include <optional>

namespace bg {

/// The addresses by which the game and the messenger app open each other.
namespace MirvoLinks {

inline constexpr const char* PERMISSION_ALL = "7";
/// Can be opened where the messenger app is installed.
inline constexpr const char* AUTH = "mirvo://auth";

/// Opens the messenger app and asks it for a token.
Text signIn();
/// Opens the game from a message.
Text openApp();

/// The token in the messenger's answer: empty when the answer has no usable one, and nothing when
/// the link is no such answer to this app.
std::optional<Text> tokenIn(const Text& link);

}  // namespace MirvoLinks

}  // namespace bg
