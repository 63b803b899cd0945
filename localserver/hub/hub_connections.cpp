/*
 * Speaks the long-polling form of the SignalR protocol between the players' clients and the hub. A
 * client negotiates a token, connects it to its account, and then keeps one poll waiting while its
 * invocations arrive through send. Messages from call queue up in the connection and leave with
 * the waiting poll, or with the next one. A timer answers polls that have waited long enough and
 * removes connections that have gone quiet. Ordered faults are applied where requests are
 * answered, so that they disturb the transport but not the queue.
 */
#include "localserver/hub/hub_connections.h"

#include "localserver/random_secret.h"
#include "localserver/server_log.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::string_view ROOT = "/signalr/";
constexpr const char* HUB = "TournamentHub";
constexpr const char* PROTOCOL = "1.5";
constexpr const char* CONNECTION_DATA = R"([{"name":"tournamenthub"}])";

// Milliseconds.
constexpr std::int64_t TICK = 1000;
constexpr std::int64_t POLL_HOLD = 8000;  ///< after which a poll gets a keep-alive
constexpr std::int64_t EXPIRY = 60000;    ///< of a connection without requests

void reply(HttpExchange& exchange, const Dict& frame) {
  exchange.answer(HttpBody::json(frame));
}

}  // namespace

HubConnections::HubConnections(const Ref<Accounts>& accounts, LocalServer& http)
    : accounts_(accounts), timer_(make<Timer>(TICK)) {
  http.add(ROOT, {this, &HubConnections::asked});
  timer_->listen(Timer::TICK, {this, &HubConnections::tick});
}

void HubConnections::asked(const Ref<HttpExchange>& exchange) {
  const Text request = exchange->path().substr(ROOT.size());
  const Dict& query = exchange->query();
  try {
    demand(query["clientProtocol"] == Value(PROTOCOL) &&
               query["connectionData"] == Value(CONNECTION_DATA),
           "A request names the protocol and the hub");
    // Negotiating comes before the lookups below, since the client has no token yet.
    if (request == "negotiate") return negotiate(exchange);
    demand(query["transport"] == Value("longPolling"), "The transport is long polling");

    const auto account = accounts_->findBySession(fromJson<Text>(query["guid"]));
    const auto found = connections_.find(fromJson<Text>(query["connectionToken"]));
    if (!account) return exchange->answer(HttpBody::text("No such session"), 401);
    // An unknown or expired token gets D, which tells the client that its connection is over.
    if (found == connections_.end()) return reply(*exchange, {{"D", 1}});
    Connection& connection = found->second;
    // Each request that reaches this point renews the connection, which both the keep-alive and
    // the expiry are measured from.
    connection.lastSeen = World::now();
    if (request == "connect" && connection.userId == 0) {
      return connect(connection, *account, *exchange);
    }
    // A connection that is still at userId 0 fails here too, so connect must come before start,
    // poll and send.
    demand(connection.userId == account->id(), "A connection is used by who has connected it");
    if (request == "start") return reply(*exchange, {{"Response", "started"}});
    if (request == "poll") return poll(connection, exchange);
    demand(request == "send", "A request is one of the five");
    send(connection, *account, *exchange);
  } catch (const Error& error) {
    reportViolation("Hub " + request + ": " + error.message());
    exchange->answer(HttpBody::text(error.message()), 400);
  }
}

void HubConnections::negotiate(const Ref<HttpExchange>& exchange) {
  // The exchange is held without an answer until the next fault is ordered.
  if (!faults_.take({HubFaults::SILENCE}).isNull()) return unanswered_.push_back(exchange);
  const Text token = randomSecret();
  connections_[token].lastSeen = World::now();
  timer_->start();
  // The client reads these times in seconds; the keep-alive of 8 matches the 8000 milliseconds of
  // POLL_HOLD.
  reply(*exchange, {{"ConnectionToken", token},
                    {"ProtocolVersion", PROTOCOL},
                    {"KeepAliveTimeout", 8},
                    {"DisconnectTimeout", 30},
                    {"ConnectionTimeout", 110},
                    {"TransportConnectTimeout", 10},
                    {"LongPollDelay", 0},
                    {"TryWebSockets", false}});
}

void HubConnections::connect(Connection& connection, const Account& account,
                             HttpExchange& exchange) {
  // This must happen before userId is set: the new connection still has 0 and survives, while the
  // account's older ones go, along with their queues.
  std::erase_if(connections_,
                [&](const auto& other) { return other.second.userId == account.id(); });
  connection.userId = account.id();
  reply(exchange, {{"C", "0"}, {"M", List<Value>::make()}});
}

// From the hub to the client.

void HubConnections::call(std::int32_t userId, const Text& method, const Value& argument) {
  for (auto& [token, connection] : connections_) {
    if (connection.userId != userId || connection.carriedOut.empty()) continue;
    // Ids rise by one with each message, so the queue holds the latest ids without a gap, up to
    // lastMessageId. poll counts on this.
    ++connection.lastMessageId;
    connection.unconfirmed.push_back(Dict{{"H", HUB}, {"M", method}, {"A", List<Value>{argument}}});
    answerPoll(connection);
  }
}

void HubConnections::poll(Connection& connection, const Ref<HttpExchange>& exchange) {
  const auto cursor = fromJson<std::int32_t>(exchange->form()["messageId"]);
  demand(cursor >= 0 && cursor <= connection.lastMessageId, "A cursor is a message's id");
  // With lastMessageId 5 and a cursor of 3, the client lacks two messages, so the queue is cut to
  // its last two. A cursor of 5 empties it, and the poll waits.
  std::deque<Value>& kept = connection.unconfirmed;
  while (std::ssize(kept) > connection.lastMessageId - cursor) kept.pop_front();
  connection.poll = exchange;
  if (!kept.empty()) answerPoll(connection);
}

void HubConnections::answerPoll(Connection& connection) {
  // The poll is taken out first, so it is answered at most once. Without a waiting poll no fault
  // is used up, and the messages stay queued.
  const Ref<HttpExchange> poll = std::exchange(connection.poll, nullptr);
  if (!poll) return;
  const Text fault = faults_.take(
      {HubFaults::EMPTY, HubFaults::RECONNECT, HubFaults::DISCONNECT, HubFaults::DROP});
  if (fault == HubFaults::DROP) return;
  if (fault == HubFaults::EMPTY) return poll->answer(HttpBody::text(""));
  if (fault == HubFaults::DISCONNECT) return reply(*poll, {{"D", 1}});

  // The messages are copied, not removed: only the cursor of a later poll confirms them. Until
  // then each answer repeats them, which makes up for one that was lost or left empty.
  const std::deque<Value>& kept = connection.unconfirmed;
  Dict frame{{"C", std::to_string(connection.lastMessageId)},
             {"M", List<Value>(std::vector<Value>(kept.begin(), kept.end()))}};
  if (fault == HubFaults::RECONNECT) frame.set("T", 1);
  reply(*poll, frame);
}

// From the client to the hub.

void HubConnections::send(Connection& connection, const Account& account, HttpExchange& exchange) {
  const Value invocation = parseJson(fromJson<Text>(exchange.form()["data"]));
  demand(
      invocation["I"].isInteger() && invocation["H"] == Value(HUB) && invocation["A"][0].isText(),
      "An invocation has a counter, the hub's name, and its argument as a text");
  const Text fault = faults_.take({HubFaults::EMPTY, HubFaults::NO_ACKNOWLEDGEMENT});
  // Here the invocation has not been carried out, and its counter is still unused, so the same one
  // sent again will run.
  if (fault == HubFaults::EMPTY) return exchange.answer(HttpBody::text(""));

  const auto counter = invocation["I"].as<std::int32_t>();
  // The counter is recorded before the handler runs. A repeat is therefore only acknowledged, and
  // calls that the handler makes to this player already find the connection listening.
  if (connection.carriedOut.insert(counter).second) {
    onInvocation(account, fromJson<Text>(invocation["M"]),
                 parseJson(invocation["A"][0].as<Text>()));
  }
  // Under NO_ACKNOWLEDGEMENT the invocation has been carried out, but the answer lacks its
  // counter.
  reply(exchange, fault.isNull() ? Dict{{"I", std::to_string(counter)}} : Dict::make());
}

std::int64_t HubConnections::lastHeard(std::int32_t userId) const {
  // connect leaves a player a single connection, so the first one found is the right one.
  const auto found = std::ranges::find_if(
      connections_, [=](const auto& each) { return each.second.userId == userId; });
  return found == connections_.end() ? 0 : found->second.lastSeen;
}

void HubConnections::tick() {
  std::erase_if(connections_,
                [](const auto& each) { return World::now() - each.second.lastSeen >= EXPIRY; });
  for (auto& [token, connection] : connections_) {
    // With nothing queued this sends a frame without messages as the keep-alive. As the timer
    // ticks once a second, a poll waits between 8 and about 9 seconds after the latest request.
    if (World::now() - connection.lastSeen >= POLL_HOLD) answerPoll(connection);
  }
  // negotiate starts the timer again with the next connection.
  if (connections_.empty()) timer_->stop();
}

/// The polls that wait meet the fault at once.
void HubConnections::orderFault(const HubFault& fault) {
  // An unknown fault throws here, before the held negotiations and waiting polls are touched.
  faults_.order(fault);
  unanswered_.clear();
  for (auto& [token, connection] : connections_) answerPoll(connection);
}

}  // namespace bg::local
