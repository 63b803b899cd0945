#pragma once

#include "localserver/game/rooms/room.h"
#include "localserver/game/rooms/table_game.h"
#include "localserver/game/sessions/game_server.h"

#include <map>
#include <utility>

namespace bg::local {

/// The rooms, their tables and the tables' games, behind the game server.
class RoomServer final : public GroupDirectory {
 public:
  explicit RoomServer(const Ref<GameServer>& server,
                      const Ref<MatchBooks>& books = make<MatchBooks>());

  Ref<ChannelGroup> room(std::int32_t roomId) override;
  Ref<ChannelGroup> game(std::int32_t roomId, std::int32_t userId,
                         const Do_connect_to_game& request) override;
  List<StringEntry> profileOf(std::int32_t userId) override { return books_->profileOf(userId); }

  /// Takes a match string and returns who meets in that match of a tournament; null for any other.
  /// Nobody else sits at its table.
  std::function<List<std::int32_t>(const Text&)> tournamentPlayers = [](const Text&) {
    return List<std::int32_t>();
  };

  /// Whether a match string is free, or that of an invitation to or by the user. The room tells
  /// everybody the strings of its tables.
  std::function<bool(std::int32_t userId, const Text& matchString)> isInvitedTo =
      [](std::int32_t, const Text&) { return true; };

  /// Whether the user sits at a table that was opened for the match string.
  bool isSeatedFor(std::int32_t userId, const Text& matchString) const;
  /// Whether the user plays in a match that is in progress.
  bool isPlaying(std::int32_t userId) const;
  /// Ends the user's match as if the move clock had run out.
  void timeOut(std::int32_t userId);
  void timeOutOpponent(std::int32_t userId);
  /// For a user who has restarted the app and so cannot return to a match against the bot: ends it
  /// before the next one is played with the same coins. A tournament's match is left to the hub.
  void settleLeftMatch(std::int32_t userId);
  /// For a player who is back in the tournament, and so plays its match anew: the one that was left
  /// to the bot must not decide it later.
  void cancelLeftTournamentMatch(std::int32_t userId);
  /// For an orderly stop, since nobody can return after it: players who have left a match against
  /// the bot lose it, as they would have a little later.
  void stop();
  /// Passes a message of the API to the user, if the user is in a match.
  void sendWebMessage(std::int32_t userId, const Text& json);
  /// The user's next search finds this player, who never starts the match.
  void sendNoShow(std::int32_t userId, const Got_stored_user_data& noShow);

 private:
  using Place = std::pair<std::int32_t, std::int32_t>;

  void opened(const Ref<GameSession>& session);
  void asked(const Ref<GameSession>& session, const TopDoApiMessage& request);
  void closed(const Ref<GameSession>& session);

  const Ref<MatchBooks> books_;
  std::map<Place, Ref<Participant>> participants_;  ///< by session and channel
  std::map<std::int32_t, Ref<Room>> rooms_;
  std::map<Place, Ref<TableGame>> games_;                 ///< by room and table
  std::map<std::int32_t, Got_stored_user_data> noShows_;  ///< by the user who will find them
  std::int32_t lastOwnTable_ = 0;  ///< negative ids for the games against the bot
};

}  // namespace bg::local
