/*
 * Connects the game server's sessions to rooms and games, which it creates when they are first
 * wanted. Each channel of a session gets a participant with its first request, and that
 * participant carries out this and later requests until the session closes.
 */
#include "localserver/game/room_server.h"

#include "config/app_config.h"
#include "room/init_code.h"

namespace bg::local {

RoomServer::RoomServer(const Ref<GameServer>& server) {
  initCode();
  XML_RegisterAll::registerAll();
  server->serve({.asked = {this, &RoomServer::asked}, .closed = {this, &RoomServer::closed}});
}

Ref<ChannelGroup> RoomServer::room(std::int32_t roomId) {
  Ref<Room>& room = rooms_[roomId];
  if (!room) room = make<Room>();
  return room;
}

Ref<ChannelGroup> RoomServer::game(std::int32_t roomId, std::int32_t tableId) {
  if (tableId == 0) tableId = --lastOwnTable_;
  // Games that everybody has left are dropped only here, when the next one is looked up.
  std::erase_if(games_, [](const auto& game) { return game.second->isEmpty(); });
  Ref<TableGame>& game = games_[{roomId, tableId}];
  if (!game) game = make<TableGame>();
  return game;
}

void RoomServer::asked(const Ref<GameSession>& session, const TopDoApiMessage& request) {
  Ref<Participant>& participant = participants_[{session->id, request.channelNum}];
  if (!participant) participant = make<Participant>(session, request.channelNum, this);
  Ref(participant)->asked(request);
}

void RoomServer::closed(const Ref<GameSession>& session) {
  // The keys are sorted by session, then channel: for session 4 the range runs from {4, 0} up to,
  // but not including, {5, 0}.
  const auto first = participants_.lower_bound({session->id, 0});
  const auto last = participants_.lower_bound({session->id + 1, 0});
  for (auto next = first; next != last; ++next) next->second->leave("The connection was lost");
  participants_.erase(first, last);
}

}  // namespace bg::local
