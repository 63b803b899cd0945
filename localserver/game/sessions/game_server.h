#pragma once

#include "localserver/game/sessions/game_session.h"
#include "localserver/game/sessions/polling_link.h"
#include "runtime/network/server.h"
#include "runtime/world/timer.h"

#include <cstdint>
#include <map>
#include <vector>

namespace bg::local {

class LocalServer;

/// The stand-in for the game servers: accepts users over TCP and HTTP, and keeps the sessions of
/// those who lose their link.
class GameServer final : public Object {
 public:
  /// Port 0 takes a free one.
  explicit GameServer(std::int32_t port = 0);
  std::int32_t port() const { return socketServer_->port(); }
  /// Adds the long-polling endpoint.
  void addTo(LocalServer& http);

  /// The handlers behind the sessions: rooms, tables, matches.
  struct Service {
    Callback<const Ref<GameSession>&> opened;
    GameSession::Asked asked;
    Callback<const Ref<GameSession>&> closed;  ///< the session can no longer be resumed
  };
  void serve(const Service& service) { service_ = service; }

  // Faults are set here or over HTTP: /faults?silent=1&delay=500 sets these two, /faults?drop=1
  // drops all links, /faults ends them.
  Faults& faults() { return *faults_; }
  void orderFaults(const Dict& order);
  /// Drops all links.
  void dropLinks();

  const std::map<std::int32_t, Ref<GameSession>>& sessions() const { return sessions_; }

 private:
  void connected(const Ref<Socket>& socket);
  void polled(const Ref<HttpExchange>& exchange);
  void welcome(const Ref<ClientLink>& link);
  void greeted(const Ref<ClientLink>& link, const Value& value);
  void tick();

  Service service_;
  Ref<Faults> faults_ = make<Faults>();
  std::map<std::int32_t, Ref<GameSession>> sessions_;
  std::int32_t lastSession_ = 1000;
  std::vector<Ref<ClientLink>> strangers_;  ///< links that have not sent their handshake
  std::map<Text, Ref<PollingLink>> pollers_;
  Ref<SocketServer> socketServer_;
  Ref<Timer> timer_ = make<Timer>(1000);
};

}  // namespace bg::local
