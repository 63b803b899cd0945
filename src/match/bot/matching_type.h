#pragma once

/// The kinds of bot that the game server offers.
namespace bg::MatchingType {

/// The bot for new players, which plays random moves.
inline constexpr const char* WELCOME = "Welcome";
/// Plays random moves.
inline constexpr const char* GOOD_DAY = "GoodDay";
/// Asked for when no person has come in time.
inline constexpr const char* MATCHING_TIME_OUT = "MatchingTimeOut";
inline constexpr const char* WINS_GOAL_RATIO_BALANCE = "WinsGoalRatioBalance";

}  // namespace bg::MatchingType
