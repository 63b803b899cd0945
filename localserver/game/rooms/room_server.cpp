/*
 * Routes client requests to participants, one for each session and channel, and supplies the rooms
 * and table games that they enter. A participant is made at the channel's first request and gets
 * this object as its directory. Rooms are made on demand and kept, while games found empty are
 * dropped when a user next enters a game. The password check in game() links the two, as the room
 * knows what admits a user to its table's game.
 */
#include "localserver/game/rooms/room_server.h"

#include "config/document/app_config.h"
#include "localserver/server_log.h"
#include "room/client/init_code.h"

namespace bg::local {

RoomServer::RoomServer(const Ref<GameServer>& server, const Ref<MatchBooks>& books)
    : books_(books) {
  initCode();
  XML_RegisterAll::registerAll();
  server->serve({.opened = {this, &RoomServer::opened},
                 .asked = {this, &RoomServer::asked},
                 .closed = {this, &RoomServer::closed}});
}

Ref<ChannelGroup> RoomServer::room(std::int32_t roomId) {
  Ref<Room>& room = rooms_[roomId];
  if (room) return room;
  // Both functions are looked up at each call, so the room follows them even if they are replaced
  // after it was made. A tournament's list decides alone.
  const auto maySit = [this](std::int32_t userId, const Text& matchString) {
    const List<std::int32_t> players = tournamentPlayers(matchString);
    return players ? players.contains(userId) : isInvitedTo(userId, matchString);
  };
  return room = make<Room>(maySit);
}

Ref<ChannelGroup> RoomServer::game(std::int32_t roomId, std::int32_t userId,
                                   const Do_connect_to_game& request) {
  std::int32_t tableId = request.table_id;
  // contains() must come first, since rooms_[roomId] would add a null room for an unknown id.
  // Table 0 needs no password.
  allow(tableId == 0 || (rooms_.contains(roomId) &&
                         request.play_password == rooms_[roomId]->passwordOf(tableId, userId)),
        EnumOperationAnswer::Illegal_play_password);
  // Table ids belong to a room: entering table 4 of room 2 spares table 4 there, but not the one
  // in room 3.
  for (const auto& [id, room] : rooms_) room->closeLoneTablesOf(userId, id == roomId ? tableId : 0);
  // Games against the bot get ids of their own, -1, then -2, so that two users do not share one.
  if (tableId == 0) tableId = --lastOwnTable_;
  // The sweep precedes the lookup below, which may insert a null game that isEmpty() could not be
  // called on.
  std::erase_if(games_, [](const auto& game) { return game.second->isEmpty(); });
  Ref<TableGame>& game = games_[{roomId, tableId}];
  if (game) return game;
  if (tableId < 0) return game = make<TableGame>(books_, 1);
  const Text matchString = rooms_[roomId]->matchStringOf(tableId);
  return game = make<TableGame>(books_, 2, tournamentPlayers(matchString) ? matchString : Text());
}

bool RoomServer::isSeatedFor(std::int32_t userId, const Text& matchString) const {
  return std::ranges::any_of(
      rooms_, [&](const auto& room) { return room.second->isSeatedFor(userId, matchString); });
}

bool RoomServer::isPlaying(std::int32_t userId) const {
  return std::ranges::any_of(games_,
                             [&](const auto& game) { return game.second->isPlayedBy(userId); });
}

void RoomServer::timeOut(std::int32_t userId) {
  for (const auto& [place, game] : games_) game->loseMatch(userId, EnumMatchOver::MOVE_TIMEOUT);
}

void RoomServer::timeOutOpponent(std::int32_t userId) {
  for (const auto& [place, game] : games_) game->winMatch(userId, EnumMatchOver::MOVE_TIMEOUT);
}

void RoomServer::settleLeftMatch(std::int32_t userId) {
  for (const auto& [place, game] : games_) {
    if (game->isPlayedBy(userId) && game->isForCoins()) game->loseIfAbandoned();
  }
}

void RoomServer::cancelLeftTournamentMatch(std::int32_t userId) {
  for (const auto& [place, game] : games_) {
    // isForCoins() is also false when no match is in progress, so isPlayedBy() has to hold as
    // well.
    if (game->isPlayedBy(userId) && !game->isForCoins()) game->cancelIfAbandoned();
  }
}

void RoomServer::stop() {
  for (const auto& [place, game] : games_) game->loseIfAbandoned();
}

void RoomServer::sendWebMessage(std::int32_t userId, const Text& json) {
  for (const auto& [place, game] : games_) {
    if (game->isPlayedBy(userId)) game->tell(userId, Got_web_message{json});
  }
}

void RoomServer::sendNoShow(std::int32_t userId, const Got_stored_user_data& noShow) {
  noShows_[userId] = noShow;
}

void RoomServer::opened(const Ref<GameSession>& session) {
  if (books_->admits(session->hello)) return;
  reportViolation("A client claims to be user " + std::to_string(session->hello.userId));
  session->close("The signature is wrong");
}

void RoomServer::asked(const Ref<GameSession>& session, const TopDoApiMessage& request) {
  const Place channel{session->id, request.channelNum};
  Ref<Participant>& participant = participants_[channel];
  if (!participant) participant = make<Participant>(session, request.channelNum, this);
  // The temporary Ref keeps the participant alive even if its map entry is erased during the call.
  Ref(participant)->asked(request);
  // A client opens a new channel for each room and game that it enters.
  if (request.msg.is<Do_disconnect>()) participants_.erase(channel);
  if (!request.msg.is<Do_open>()) return;
  // This follows the handling of the request, which may open the table that the no-show joins.
  // extract() removes the entry, so it is used once.
  if (const auto noShow = noShows_.extract(session->hello.userId)) {
    for (const auto& [id, room] : rooms_) room->seatNoShow(noShow.key(), noShow.mapped());
  }
}

void RoomServer::closed(const Ref<GameSession>& session) {
  // Keys sort by session, then channel: for session 7 the range starts at {7, INT32_MIN} and ends
  // before {8, INT32_MIN}, which covers all its channels.
  const auto first = participants_.lower_bound({session->id, INT32_MIN});
  const auto last = participants_.lower_bound({session->id + 1, INT32_MIN});
  for (auto next = first; next != last; ++next) next->second->leave("The connection was lost");
  participants_.erase(first, last);
}

}  // namespace bg::local
