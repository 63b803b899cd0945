#pragma once

namespace bg {

/// The steps of a tournament. They are raised on the shared dispatcher, without data.
namespace TournamentEvent {
inline constexpr const char* JOIN = "TournamentEventJoin";
/// The player is back in the tournaments' lobby.
inline constexpr const char* JOIN_FAILED = "TournamentEventJoinFailed";
inline constexpr const char* UPDATE_TREE = "TournamentEventUpdateTree";
inline constexpr const char* PLAYER_LOSE = "TournamentEventPlayerLost";
inline constexpr const char* PLAYER_WIN = "TournamentEventPlayerWin";
inline constexpr const char* LEAVE = "TournamentEventLeaveTournament";
/// A match is about to start.
inline constexpr const char* BLOCK_UI = "TournamentEventBlockUI";
/// That match may never start, so the player must be able to leave.
inline constexpr const char* UNBLOCK_UI = "TournamentEventUnblockUI";
inline constexpr const char* START_MATCH = "TournamentEventStartMatch";
inline constexpr const char* TREE_ADDED = "TournamentEventTreeAdded";
inline constexpr const char* TREE_REMOVED = "TournamentEventTreeRemoved";

void raise(const char* type);
}  // namespace TournamentEvent

}  // namespace bg
