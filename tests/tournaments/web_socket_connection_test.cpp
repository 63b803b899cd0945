/*
 * Drives the tournament hub client against a local WebSocket server and a hand-wound clock. The
 * fixture records the client's callbacks as short words, and eventsWithin winds the clock, calls
 * update and hands back what was recorded, so each expectation covers only its own stretch of
 * time. One test follows messages up to a disconnect order, the other follows silence through
 * reconnection to a lost connection.
 */
#include "tournaments/hub/web_socket_connection.h"

#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/network/server.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Accepts WebSockets and keeps what they send; the test answers by hand.
class SocketHub final : public Object {
 public:
  Text url() const { return "http://127.0.0.1:" + std::to_string(server_->port()) + "/signalr/"; }
  void shutDown() {
    server_ = nullptr;
    socket = nullptr;
  }

  Ref<Socket> socket;  ///< the latest
  std::vector<Value> invocations;

 private:
  void accepted(const Ref<Socket>& client) {
    // A reconnecting client replaces the earlier socket here, so a test that needs the old one
    // must keep its own reference.
    socket = client;
    client->listen(SocketEvent::DATA, {this, [this](const SocketEvent& event) {
                                         invocations.push_back(parseJson(charsOf(event.data)));
                                       }});
  }

  // Port 0 lets the system pick a free port, which url() then reads back.
  Ref<SocketServer> server_ =
      SocketServer::open({this, &SocketHub::accepted}, 0, Network::Protocol::WebSocket);
};

class WebSocketConnectionTest : public ViewTest {
 protected:
  WebSocketConnectionTest() {
    loadSession();
    // The address must be in place before connect() is called below.
    settings_->url = hub_->url();
    client_->onConnectionStarted = note("started");
    client_->onSlowConnection = note("slow");
    client_->onConnectioRetry = note("retry");
    client_->onConnectioRestored = note("restored");
    client_->onConnectioLost = note("lost");
    client_->onMessageReceived = {hub_, [this](const AbstractSignalrMessage& message) {
                                    events_.push_back(message.isConfirm ? "confirmed" : "frame");
                                  }};
    client_->connect();
    clock().wind(STEP);
  }

  Callback<> note(const char* event) {
    return {hub_, [this, event] { events_.push_back(event); }};
  }
  std::vector<std::string> eventsWithin(std::int64_t milliseconds) {
    // Time moves in whole steps, so a span that is not a multiple of STEP is rounded up: 600 takes
    // three steps, 750 ms.
    for (; milliseconds > 0; milliseconds -= STEP) {
      clock().wind(STEP);
      client_->update();
    }
    return std::exchange(events_, {});
  }

  static constexpr std::int64_t STEP = 250;
  const Ref<SocketHub> hub_ = make<SocketHub>();
  const Ref<SignalRSettings> settings_ = make<SignalRSettings>(parseJson(R"({
    "ConnectionToken": "a b", "ProtocolVersion": "1.5", "KeepAliveTimeout": 8,
    "DisconnectTimeout": 30})"));
  const Ref<WebSocketConnection> client_ = make<WebSocketConnection>(settings_);
  std::vector<std::string> events_;
};

TEST_F(WebSocketConnectionTest, CarriesInvocationsAndFramesUntilADisconnectOrder) {
  ASSERT_THAT(eventsWithin(500), ElementsAre("started"));
  client_->send(GetTournamentRequest(7));
  clock().wind(500);
  ASSERT_EQ(hub_->invocations.size(), 1u);
  EXPECT_EQ(hub_->invocations[0]["M"], Value("GetTournament"));

  hub_->socket->send(R"({"I": 0})");
  EXPECT_THAT(eventsWithin(500), ElementsAre("confirmed"));
  hub_->socket->send(R"({"D": 1})");
  // The window outlasts the 30-second disconnect timeout, so it also shows that an ordered
  // disconnect brings no retry. The loss is reported before the frame that caused it.
  EXPECT_THAT(eventsWithin(40000), ElementsAre("lost", "frame"));
  EXPECT_FALSE(hub_->socket->connected());
}

TEST_F(WebSocketConnectionTest, ReconnectsAfterSilenceAndIsLostOnceWhenTheHubStaysAway) {
  ASSERT_THAT(eventsWithin(5000), ElementsAre("started"));
  const Ref<Socket> first = hub_->socket;
  // The silence now spans about 5.25 to 7.25 seconds, short of the 8-second keep-alive timeout;
  // the next window crosses it and brings the retry.
  EXPECT_THAT(eventsWithin(2000), ElementsAre("slow"));
  EXPECT_THAT(eventsWithin(4000), ElementsAre("retry"));
  EXPECT_FALSE(first->connected());
  ASSERT_TRUE(hub_->socket->connected());

  hub_->shutDown();
  // With the server gone, 25 seconds stay inside the 30-second disconnect timeout and the next 10
  // pass it.
  EXPECT_THAT(eventsWithin(25000), ElementsAre("retry"));
  EXPECT_THAT(eventsWithin(10000), ElementsAre("lost"));
  EXPECT_THAT(eventsWithin(60000), IsEmpty());
}

}  // namespace
}  // namespace bg
