#pragma once

#include "localserver/accounts/accounts.h"
#include "localserver/hub/hub_faults.h"
#include "localserver/local_server.h"
#include "runtime/world/timer.h"

#include <deque>
#include <map>
#include <set>

namespace bg::local {

/// The hub's transport below /signalr/: negotiate, connect, start, poll and send. A message is kept
/// until a poll's cursor shows that it has arrived, and an invocation that comes twice is carried
/// out once. Each player has one connection, the latest.
class HubConnections final : public Object {
 public:
  HubConnections(const Ref<Accounts>& accounts, LocalServer& http);

  /// Takes the player, the method and its argument. An Error is a violation.
  Callback<const Account&, const Text&, const Value&> onInvocation;
  /// Calls a method of a player's client. A connection hears nothing before its first invocation,
  /// which may leave the tournament that the call is about.
  void call(std::int32_t userId, const Text& method, const Value& argument);

  /// More than the milliseconds between two requests of a client that is there.
  static constexpr std::int64_t LONGEST_PAUSE = 12'000;
  /// The time of the player's latest request; 0 after a minute without one.
  std::int64_t lastHeard(std::int32_t userId) const;

  void orderFault(const HubFault& fault);

 private:
  struct Connection {
    std::int32_t userId = 0;    ///< 0 until it has connected
    std::int64_t lastSeen = 0;  ///< the time of its latest request
    std::deque<Value> unconfirmed;
    std::int32_t lastMessageId = 0;
    std::set<std::int32_t> carriedOut;  ///< the counters of its invocations
    Ref<HttpExchange> poll;             ///< the one that waits
  };

  void asked(const Ref<HttpExchange>& exchange);
  void negotiate(const Ref<HttpExchange>& exchange);
  void connect(Connection& connection, const Account& account, HttpExchange& exchange);
  void poll(Connection& connection, const Ref<HttpExchange>& exchange);
  void answerPoll(Connection& connection);
  void send(Connection& connection, const Account& account, HttpExchange& exchange);
  void tick();

  const Ref<Accounts> accounts_;
  std::map<std::string, Connection> connections_;  ///< by token
  HubFaults faults_;
  std::vector<Ref<HttpExchange>> unanswered_;
  const Ref<Timer> timer_;  ///< runs while there are connections
};

}  // namespace bg::local
