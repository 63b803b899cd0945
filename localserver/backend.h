#pragma once

#include "localserver/api/api.h"
#include "localserver/api/lobby_popups.h"
#include "localserver/game/match/account_books.h"
#include "localserver/game/rooms/room_server.h"
#include "localserver/hub/tournament_hub.h"
#include "localserver/local_server.h"
#include "localserver/messenger/messenger.h"
#include "runtime/storage/art_folder.h"

#include <cstdint>
#include <filesystem>

namespace bg::local {

struct BackendOptions {
  std::int32_t httpPort = 8080;  ///< 0 takes a free one
  std::int32_t tcpPort = 8081;
  std::filesystem::path files = artFolder();  ///< what the game downloads
  std::filesystem::path data;                 ///< the accounts; empty: kept in memory
  Greeting greeting = Greeting::Usual;
};

/// All stand-in services, put together in the current world: for the program and the flow tests.
class Backend final : public Object {
 public:
  explicit Backend(const BackendOptions& options = {});

  const Ref<LocalServer> http;
  const Ref<GameServer> game;
  const Ref<GameConfig> config;
  const Ref<Accounts> accounts;
  const Ref<Api> api;
  const Ref<Messenger> messenger;
  const Ref<AccountBooks> books;
  const Ref<RoomServer> rooms;
  const Ref<TournamentHub> hub;

 private:
  void signedIn(const Account& account);
  void orderFaults(const Dict& order);
  void orderNoShow(const Call& call);
  void orderBonusOfTheDay(const Call& call);
};

}  // namespace bg::local
