#pragma once

/// Service events, without data: a play of a mini-game has failed on its way.
namespace bg::MiniGameFailure {
inline constexpr const char* HIGH_OR_LOW = "HighOrLowPlayFail";
inline constexpr const char* BLACK_JACK = "BlackJackFail";
}  // namespace bg::MiniGameFailure
