/*
 * Tests the tournament client against a scripted server on the network in memory. The hub answers
 * the handshake by itself but keeps polls and invocations open until a test answers them, which
 * lets a test choose each reply and its moment. Time moves only when the test winds the clock. The
 * events that the client dispatches gather in one list, which `eventsWithin` winds forward for and
 * empties.
 */
#include "tournaments/hub/signalr_service.h"

#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/network/server.h"
#include "tests/support/view_test.h"
#include "tournaments/data/tournament_messages.h"

namespace bg {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr const char* CONNECTED = "Connected";

/// Lets a client connect; the test answers its polls and invocations by hand.
class ScriptedHub final : public Object {
 public:
  Text url() const { return "http://127.0.0.1:" + std::to_string(server_->port()) + "/signalr"; }

  /// The counters of the invocations since the last call.
  std::vector<std::int32_t> takeCounters() {
    std::vector<std::int32_t> counters;
    for (const auto& send : std::exchange(sends, {})) {
      counters.push_back(parseJson(send->form()["data"].as<Text>())["I"].as<std::int32_t>());
      held_.push_back(send);
    }
    std::ranges::sort(counters);
    return counters;
  }

  Text refused;  ///< the request that gets an empty body
  int connects = 0;
  Ref<HttpExchange> poll;
  std::vector<Ref<HttpExchange>> sends;

 private:
  void asked(const Ref<HttpExchange>& exchange) {
    // The last part of the path names the request: "/signalr/poll" gives "poll".
    const Text request = exchange->path().substr(exchange->path().rfind('/') + 1);
    // Checked first, so a held kind such as "poll" can be refused as well.
    if (request == refused) return exchange->answer(HttpBody::text(""));
    if (request == "send") return sends.push_back(exchange);
    if (request == "poll") {
      poll = exchange;
      return;
    }
    connects += request == "connect" ? 1 : 0;
    exchange->answer(HttpBody::text(request != "negotiate" ? R"({"C": "c0"})" : R"({
      "ConnectionToken": "hush", "ProtocolVersion": "1.5", "KeepAliveTimeout": 8,
      "DisconnectTimeout": 30, "ConnectionTimeout": 110, "TransportConnectTimeout": 5,
      "LongPollDelay": null})"));
  }

  const Ref<HttpServer> server_ = HttpServer::open({this, &ScriptedHub::asked});
  std::vector<Ref<HttpExchange>> held_;
};

class SignalRServiceTest : public ViewTest {
 protected:
  SignalRServiceTest() {
    world().components().start({{client_}});
    loadSession({.change = [this](Dict config) { config.set("signalr_url", hub_->url()); }});
    const Inject<EventDispatcher> dispatcher;
    for (const char* type : {CONNECTED, SignalREvents::RECONNECTED, SignalREvents::LOST}) {
      dispatcher->listen(type, {hub_, [this](Event& event) { events_.push_back(event.type()); }});
    }
    dispatcher->listen(TournamentNotificationMessage::ID,
                       {hub_, [this](const TournamentNotificationMessage& event) {
                          // `parameters` gives 15 less the number in the message: 3 sent becomes
                          // "12 left".
                          events_.push_back(std::to_string(event.message.parameters()) + " left");
                        }});
  }

  void connect() {
    client_->connect(CONNECTED);
    ASSERT_THAT(eventsWithin(1000), ElementsAre(CONNECTED));
  }
  void answerPoll(std::string_view body) {
    // A poll must be waiting. Clearing it first means that a poll seen later is a new one.
    std::exchange(hub_->poll, nullptr)->answer(HttpBody::text(body));
  }
  std::vector<std::string> eventsWithin(std::int64_t milliseconds) {
    clock().wind(milliseconds);
    return std::exchange(events_, {});
  }
  // The user id 5000000001 does not fit in 32 bits.
  static std::string turn(int piecesOff) {
    return R"({"H": "TournamentHub", "M": "tournamentNotification", "A": [{"tournament_id": 1,
      "user_id": 5000000001, "matchstring": "m", "event_type": "UserTurn", "params": )" +
           std::to_string(piecesOff) + "}]}";
  }

  const Ref<ScriptedHub> hub_ = make<ScriptedHub>();
  const Ref<SignalRService> client_ = make<SignalRService>();
  std::vector<std::string> events_;
};

TEST_F(SignalRServiceTest, SendsTheArgumentAsJsonTextAndKeepsTheTokenOutOfTheLog) {
  connect();
  client_->send(JoinTournamentRequest("12"));
  clock().wind(500);
  const Ref<HttpExchange> send = hub_->sends.at(0);
  EXPECT_EQ(
      parseJson(send->form()["data"].as<Text>()),
      parseJson(R"({"I":0, "H":"TournamentHub", "M":"JoinTournament", "A":["{\"l\":\"12\"}"]})"));
  EXPECT_EQ(send->query()["connectionToken"], Value("hush"));
  // Shows that the settings were logged at all; otherwise the check for the missing token would
  // prove nothing.
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr("SETTINGS: "));
  EXPECT_THAT(StaticFunctions::getTraces(), Not(HasSubstr("hush")));
}

TEST_F(SignalRServiceTest, RepeatsWhatWasNotAcknowledgedAfterAReconnectOrder) {
  connect();
  // The four requests get the counters 0 to 3, the repeated id 7 included.
  for (const int id : {5, 6, 7, 7}) client_->send(GetTournamentRequest(id));
  clock().wind(500);
  // Acknowledges counter 1 by its "I". Of 0, 2 and 3, which stay open, the last two are the same
  // request, and only the later one is expected again: 0 and 3.
  hub_->sends.at(0)->answer(HttpBody::text(R"({"I": "1", "D": 1})"));
  EXPECT_THAT(hub_->takeCounters(), ElementsAre(0, 1, 2, 3));
  clock().wind(500);

  answerPoll(R"({"T": "1"})");
  EXPECT_THAT(eventsWithin(500), ElementsAre(SignalREvents::RECONNECTED));
  EXPECT_THAT(hub_->takeCounters(), ElementsAre(0, 3));
}

TEST_F(SignalRServiceTest, DispatchesEveryCallOfAFrameAndPollsOnFromItsCursor) {
  connect();
  // The first cursor comes from the hub's reply to the handshake; the next poll must carry the "C"
  // and "G" of the latest frame.
  EXPECT_EQ(hub_->poll->form()["messageId"], Value("c0"));
  answerPoll(R"({"C": "c2", "G": "group", "T": 2, "M": [)" + turn(0) + "," + turn(3) + "]}");
  EXPECT_THAT(eventsWithin(500), ElementsAre("15 left", "12 left"));
  EXPECT_EQ(Value(hub_->poll->form()), parseJson(R"({"messageId": "c2", "groupsToken": "group"})"));

  answerPoll(R"({"M": [{"H": "TournamentHub", "M": "dance"}]})");
  clock().wind(500);
  // Taking the error keeps `TearDown` from failing the test. The client must still have polled
  // again after it.
  EXPECT_EQ(expectError(), "Unknown server message: TournamentHub.dance");
  EXPECT_TRUE(hub_->poll);
}

TEST_F(SignalRServiceTest, HoldsRequestsBackUntilAPollStaysOpen) {
  connect();
  // An empty body counts as a failed poll.
  answerPoll("");
  clock().wind(500);
  client_->send(GetTournamentRequest(7));
  // With the 500 ms above, 3500 ms pass without a send. The new poll has stayed open long enough
  // somewhere before 5000 ms, and only then does the request go out.
  EXPECT_THAT(eventsWithin(3000), IsEmpty());
  EXPECT_THAT(hub_->takeCounters(), IsEmpty());
  EXPECT_THAT(eventsWithin(1500), ElementsAre(SignalREvents::RECONNECTED));
  EXPECT_THAT(hub_->takeCounters(), ElementsAre(0));
}

TEST_F(SignalRServiceTest, IsLostOnceWhenEveryPollFailsUntilTheTimeOut) {
  connect();
  hub_->refused = "poll";
  // The poll already held is not touched by `refused`, so it has to be failed by hand.
  answerPoll("");
  // The hub's DisconnectTimeout is 30 seconds: nothing may come by 29, and exactly one loss in the
  // minute after.
  EXPECT_THAT(eventsWithin(29000), IsEmpty());
  EXPECT_THAT(eventsWithin(60000), ElementsAre(SignalREvents::LOST));
}

TEST_F(SignalRServiceTest, ReportsAConnectionThatDoesNotComeAbout) {
  // Each round breaks one step of the handshake, and the same client must be able to try again
  // after a loss.
  for (const char* request : {"negotiate", "connect", "start"}) {
    hub_->refused = request;
    client_->connect(CONNECTED);
    EXPECT_THAT(eventsWithin(6000), ElementsAre(SignalREvents::LOST)) << request;
  }
}

TEST_F(SignalRServiceTest, FinishesWhenAllIsAcknowledgedOrTheTimeIsOver) {
  // The first reply acknowledges counter 0; the empty one acknowledges nothing, so there only the
  // time can end the connection.
  for (const char* acknowledgement : {R"({"I": "0"})", ""}) {
    connect();
    client_->send(LeaveTournamentRequest(7));
    client_->finish();
    clock().wind(500);
    EXPECT_FALSE(client_->isDisconnected());
    // The second round needs the latest exchange, since that of the first round is still in
    // `sends`.
    hub_->sends.back()->answer(HttpBody::text(acknowledgement));
    // The first character is zero only for the empty text, which gets 31 seconds instead of half a
    // second. Neither ending may raise a loss.
    EXPECT_THAT(eventsWithin(*acknowledgement != 0 ? 500 : 31000), IsEmpty());
    EXPECT_TRUE(client_->isDisconnected());
  }
}

TEST_F(SignalRServiceTest, StaysStopped) {
  client_->stop();
  client_->connect(CONNECTED);
  // Stopped before the clock moves, so not even the connect request may reach the hub.
  client_->stop();
  EXPECT_THAT(eventsWithin(1000), IsEmpty());
  EXPECT_EQ(hub_->connects, 0);

  connect();
  client_->send(LeaveTournamentRequest(7));
  client_->stop();
  clock().wind(500);
  // A reply that arrives after the stop must not bring the client back or raise an event.
  hub_->sends.at(0)->answer(HttpBody::text(R"({"T": 1, "D": 1})"));
  EXPECT_THAT(eventsWithin(1000), IsEmpty());
}

}  // namespace
}  // namespace bg
