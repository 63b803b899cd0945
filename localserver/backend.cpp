/*
 * Builds the services and connects them, then registers the orders by which a running backend is
 * steered. Each service is constructed from earlier ones; links that point the other way, such as
 * from the rooms to the hub, are callbacks set in the constructor's body. Orders and sign-ins
 * arrive through the API or the HTTP server and are passed on to the rooms, the accounts or the
 * fault settings.
 */
#include "localserver/backend.h"

#include "localserver/accounts/last_device.h"
#include "localserver/api/features/features.h"
#include "localserver/api/features/invitations.h"
#include "localserver/content/faces.h"
#include "localserver/content/share_icons.h"
#include "runtime/formats/json.h"

namespace bg::local {

// Members are constructed in the order of their declaration in the class, whatever the order here.
// The two servers must come first, because the configuration takes their actual ports, which
// matters when the HTTP port is 0 and a free one is taken.
Backend::Backend(const BackendOptions& options)
    : http(make<LocalServer>(LocalServer::Setup{options.httpPort, options.files})),
      game(make<GameServer>(options.tcpPort)),
      config(make<GameConfig>(GameConfig::Ports{http->port(), game->port()})),
      accounts(make<Accounts>(config, options.data)),
      api(make<Api>(accounts, http)),
      messenger(make<Messenger>(api)),
      books(make<AccountBooks>(*api)),
      rooms(make<RoomServer>(game, books)),
      hub(make<TournamentHub>(accounts, *http, rooms)) {
  game->addTo(*http);
  books->onTournamentMatch = {hub, &TournamentHub::matchEnded};
  // The hub is constructed with the rooms, so the rooms can reach it only through a callback that
  // looks it up when called.
  rooms->tournamentPlayers = [this](const Text& matchString) {
    return hub->playersOf(matchString);
  };
  rooms->isInvitedTo = [this](std::int32_t userId, const Text& matchString) {
    return isInvitedTo(*accounts, userId, matchString);
  };
  addFaces(*http);
  addShareIcons(*http);
  for (const auto addFeature : FEATURES) addFeature(*api);
  addLobbyPopups(*api, options.greeting);
  api->isSeatedFor = [this](std::int32_t userId, const Text& matchString) {
    return rooms->isSeatedFor(userId, matchString);
  };
  api->onSignIn([this](const Account& account) { signedIn(account); });
  // Faults concern whole services, so this order is registered with the HTTP server and gets plain
  // fields. Those registered with the API get a call, and with it an account.
  http->addOrder("faults", {this, &Backend::orderFaults});
  api->addOrder("timeout", [this](const Call& call) { rooms->timeOut(call.account.id()); });
  api->addOrder("win", [this](const Call& call) { rooms->timeOutOpponent(call.account.id()); });
  api->addOrder("no-show", [this](const Call& call) { orderNoShow(call); });
  api->addOrder("bonus", [this](const Call& call) { orderBonusOfTheDay(call); });
  api->addOrder("dice", [](const Call& call) { *orderedSeed = call.get<std::int32_t>("seed"); });
}

/// Settles a match that the player has left before the lobby asks for the balance, and once more
/// for a link that was still closing. One on another device may yet be resumed.
void Backend::signedIn(const Account& account) {
  // The device's id is read at sign-in and compared again at each run, so a run settles nothing
  // once the id has changed.
  const Callback<> settle(this, [this, account, last = account.load<LastDevice>().id] {
    if (account.load<LastDevice>().id == last) rooms->settleLeftMatch(account.id());
  });
  World& world = World::current();
  for (const std::int64_t delay : {0, 500}) {
    world.clock().wakeAt(World::now() + delay, world, settle);
  }
}

/// no-show?from=101
void Backend::orderNoShow(const Call& call) {
  const auto player = accounts->findProfile(call.get<std::int32_t>("from"));
  demand(player.has_value(), "The no-show is a player");
  auto pairs = List<StringEntry>::make();
  // The profile's parameters are repacked as the list of string pairs that is sent along with the
  // player's id.
  for (const auto& [key, value] : player->params(*config)) pairs.add({key, value});
  rooms->sendNoShow(call.account.id(), {player->id, pairs});
}

/// bonus?coins=2500
void Backend::orderBonusOfTheDay(const Call& call) {
  constexpr std::int32_t MESSAGE_TYPE = 12;
  const auto coins = call.get<std::int32_t>("coins");
  // The check precedes the credit, so a refused order leaves the balance alone. With coins=2500 in
  // a match, the account gets 2500 and the client a message of type 12 with bonus 2500.
  demand(coins > 0 && rooms->isPlaying(call.account.id()), "A bonus is coins, given in a match");
  call.account.credit(coins, "bonus of the day");
  rooms->sendWebMessage(call.account.id(),
                        jsonText(Dict{{"msgTypeId", MESSAGE_TYPE}, {"bonus", coins}}));
}

/// An order with "api" or "hub" is for that service, any other for the game server; an empty one
/// ends all faults.
void Backend::orderFaults(const Dict& order) {
  if (order.has("api")) return api->faults().order(fromJson<ApiFault>(order));
  if (order.has("hub")) return hub->orderFault(fromJson<HubFault>(order));
  // There is no return here: the empty order must go on to the game server below, which is told by
  // it too.
  if (order.empty()) {
    api->faults().clear();
    hub->orderFault({});
  }
  game->orderFaults(order);
}

}  // namespace bg::local
