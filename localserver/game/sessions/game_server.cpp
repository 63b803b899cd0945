/*
 * Brings clients in over TCP and long polling and ties each link to a session. Both ways meet in
 * welcome(), which keeps the link among the strangers until its first message. greeted() checks
 * that message, then opens a session or hands the link to an existing one, and from then on the
 * session listens to the link itself. A timer sweeps out finished sessions, silent strangers and
 * forgotten pollers. All links share one Faults object.
 */
#include "localserver/game/sessions/game_server.h"

#include "framework/records/from_json.h"
#include "framework/start_up.h"
#include "localserver/game/sessions/socket_link.h"
#include "localserver/local_server.h"
#include "localserver/server_log.h"
#include "protocol/catalogue.h"
#include "runtime/data/number.h"

#include <algorithm>

namespace bg::local {

namespace {
/// How long a new link may stay silent, in milliseconds.
constexpr std::int64_t GREETING_TIMEOUT = 30'000;
}  // namespace

GameServer::GameServer(std::int32_t port)
    : socketServer_(SocketServer::open({this, &GameServer::connected}, port)) {
  Catalogue::registerAll();
  timer_->listen(Timer::TICK, {this, &GameServer::tick});
  timer_->start();
}

void GameServer::addTo(LocalServer& http) {
  http.add("/j.java", {this, &GameServer::polled});
  // Clients ask for it to warm a connection up.
  http.add("/crossdomain.xml", {this, [](const Ref<HttpExchange>& exchange) {
                                  exchange->answer(HttpBody::text("<cross-domain-policy/>"));
                                }});
}

void GameServer::orderFaults(const Dict& order) {
  readFields(*faults_, order);
  // The presence of the key counts, not its value: drop=0 drops the links too.
  if (order.has("drop")) dropLinks();
}

void GameServer::connected(const Ref<Socket>& socket) {
  if (!faults_->refuse) welcome(make<SocketLink>(socket, faults_));
}

void GameServer::polled(const Ref<HttpExchange>& exchange) {
  if (faults_->refuse) return;
  const auto key = exchange->form()["id"].as<Text>();
  Ref<PollingLink>& link = pollers_[key];
  if (!link) {
    link = make<PollingLink>(key, faults_);
    // A new client begins with request 0, and sends no other before the answer. One that goes on
    // with a later number was away for so long that its closed link is forgotten.
    const double number = parseNumber(exchange->form()["num"].as<Text>()).value_or(0);
    number == 0 ? welcome(link) : link->close();
  }
  // The map entry is only borrowed, so this copy keeps the link alive throughout the call. A link
  // closed just above answers here that it is closed.
  Ref(link)->asked(exchange);
}

void GameServer::welcome(const Ref<ClientLink>& link) {
  strangers_.push_back(link);
  // The handlers hold a bare pointer, since a Ref would make the link own itself through its
  // listeners. Until the greeting, strangers_ keeps it alive.
  const auto leave = [this, link = link.get()] {
    // Closing comes first: the erasure may release the last reference.
    link->close();
    std::erase(strangers_, link);
  };
  const auto broke = [leave](const Text& rule) {
    reportViolation("A client broke a rule before it said who it is: " + rule);
    leave();
  };
  const auto arrived = [this, link = link.get()](const Value& value) { greeted(link, value); };
  link->listen({.arrived = {this, arrived}, .broke = {this, broke}, .ended = {this, leave}});
}

void GameServer::greeted(const Ref<ClientLink>& link, const Value& value) {
  const auto main = value.as<Record>().as<MainMessages>();
  demand(main.msgs.size() == 1 && main.msgs.first().is<TopDoConnect>(),
         "A client begins with TopDoConnect alone");
  const auto& greeting = main.msgs.first().as<TopDoConnect>();
  demand(greeting.version == StaticFunctions::QUENDARI_REVISION_NUMBER &&
             greeting.compilationNum == Catalogue::COMPILATION_NUMBER,
         "Client and server speak the same version");
  // From here the parameter holds the link, until greet() stores it in the session.
  std::erase(strangers_, link);

  if (!greeting.isReconnecting) {
    const auto session = make<GameSession>(++lastSession_, greeting, service_.asked);
    session->greet(link, main);  // first: a greeting that it refuses must leave nothing to resume
    sessions_.emplace(session->id, session);
    logEvent("Client " + std::to_string(greeting.userId) + " opened session " +
             std::to_string(session->id));
    return service_.opened(session);
  }
  const auto found = sessions_.find(greeting.sessionId);
  // A session that is over stays in the map until the next tick, so finding it is not enough. User
  // and md5 must also match the greeting that opened it.
  if (found == sessions_.end() || found->second->isOver() ||
      found->second->hello.userId != greeting.userId || found->second->hello.md5 != greeting.md5) {
    return link->sayGoodbye("The session is over");
  }
  logEvent("Session " + std::to_string(greeting.sessionId) + " is resumed");
  found->second->greet(link, main, faults_->lateResumption);
}

void GameServer::dropLinks() {
  for (const auto& [id, session] : sessions_) session->drop();
  // The list is emptied before the loop, so nothing that close() sets off can change the vector
  // being walked.
  for (const auto& link : std::exchange(strangers_, {})) link->close();
}

void GameServer::tick() {
  for (auto next = sessions_.begin(); next != sessions_.end();) {
    const Ref<GameSession> session = next->second;
    session->tick();
    // The iterator moves on before the erasure, which would invalidate it. The Ref above keeps the
    // session alive for closed().
    ++next;
    if (!session->isOver()) continue;
    sessions_.erase(session->id);
    logEvent("Session " + std::to_string(session->id) + " is over");
    service_.closed(session);
  }
  std::erase_if(strangers_, [](const Ref<ClientLink>& link) {
    const bool isSilent = link->unheardFor() > GREETING_TIMEOUT;
    if (isSilent) link->close();
    return isSilent;
  });
  // Until then the entry stays, so that a late poll under the same id meets the closed link and
  // not a new one.
  std::erase_if(pollers_, [](const auto& poller) { return poller.second->isForgotten(); });
}

}  // namespace bg::local
