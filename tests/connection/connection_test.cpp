/*
 * Runs the client's connection against a game server in the same process, over sockets and long
 * polling. The server lives in a World of its own that shares the clock and the network with the
 * test, so winding the clock moves both sides. A test connects, makes something happen in the
 * server through inServer, winds the clock, and then looks at what the room client heard, what the
 * channels got or what the server was asked. Violations of the protocol noted by the server fail
 * the test at its end.
 */
#include "app/debug/test_unit.h"
#include "app/edition/app_settings.h"
#include "connection/codec/bytes2object.h"
#include "connection/transport/all_our_vexel.h"
#include "connection/transport/frame_reader.h"
#include "connection/transport/my_long_polling.h"
#include "framework/errors/error_handler.h"
#include "framework/start_up.h"
#include "localserver/server_log.h"
#include "protocol/catalogue.h"
#include "runtime/data/bytes.h"
#include "runtime/storage/storage.h"
#include "tests/connection/noted.h"
#include "tests/support/report_test.h"
#include "tests/support/scripted_page.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::Each;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::StartsWith;

// A fixed text that goes out with each connect, so that KeepsSecretsOutOfTheLogs can search the
// traces for it.
constexpr const char* SIGNATURE = "5f4dcc3b5aa765d61d8327deb882cf99";

class Online : public ReportTest {
 protected:
  // The servers are made inside their own world. `session` holds the session opened last, and
  // `asked` collects the operation ids in the order in which the requests arrive.
  Online() {
    Catalogue::registerAll();
    server_.run([&] {
      game = make<local::GameServer>();
      game->serve(
          {.opened = {game, [this](const Ref<local::GameSession>& opened) { session = opened; }},
           .asked = {game, [this](const Ref<local::GameSession>&, const TopDoApiMessage& request) {
                       asked.push_back(request.operationId);
                     }}});
      // Port 0 leaves the choice of the port to the network, so the addresses below ask for the
      // real one.
      http_ = make<local::LocalServer>(local::LocalServer::Setup{.port = 0});
      game->addTo(*http_);
    });
    server_.onError([](const Error& error) { ADD_FAILURE() << "Server: " << error.message(); });
  }
  // The server's objects are let go inside its world and while that world exists. Left to the
  // destructors of the members, server_ would go before session and game, which are declared
  // earlier. A test that breaks a rule on purpose must empty the violations itself.
  ~Online() override {
    if (listener) listener->AppReset();
    server_.run([&] {
      EXPECT_THAT(local::violations(), IsEmpty());
      session = nullptr;
      http_ = nullptr;
      game = nullptr;
    });
  }

  Text socket() const { return "localhost:" + std::to_string(game->port()) + ":socket"; }
  Text polling() const { return "localhost:" + std::to_string(http_->port()) + ":polling"; }

  // The first call makes the listener, and later calls reset it to the new target with the same
  // client. What the client heard before therefore stays in its list unless the test clears it.
  void connect(const Text& addresses, std::int32_t waitBeforeClose = 600) {
    const ServerConnectionListenerImpl::Target target{addresses,
                                                      {.user_id = 7,
                                                       .can_reconnect_after_seconds = 5,
                                                       .wait_before_close_seconds = waitBeforeClose,
                                                       .md5 = SIGNATURE}};
    if (listener) return listener->reset(target, client);
    listener = make<ServerConnectionListenerImpl>(target, client);
  }
  ServerConnection& connection() { return *listener->serverConnection(); }
  void inServer(const std::function<void()>& function) { server_.run(function); }
  // The 10 ms let the client notice the loss, but are too short for a reconnect in these tests.
  void loseLink() {
    inServer([&] { game->dropLinks(); });
    clock().wind(10);
  }

  const Ref<NotedRoomClient> client = make<NotedRoomClient>();
  Ref<ServerConnectionListenerImpl> listener;
  Ref<local::GameServer> game;
  Ref<local::GameSession> session;
  std::vector<int> asked;

 private:
  // Shares the test's clock and joins its network, so that a single wind serves both sides.
  World server_{{.clock = clock(), .network = &network().join()}};
  Ref<local::LocalServer> http_;
};

TEST_F(Online, TriesOneAddressAfterTheOther) {
  // Nothing listens on port 1, so the connection has to move on to the polling address. When it is
  // the only address, as below, the client is told of the failure.
  connect("localhost:1:socket," + polling());
  clock().wind(100);
  EXPECT_TRUE(connection().isLongPolling());
  EXPECT_EQ(session->hello.userId, 7);

  connect("localhost:1:socket");
  clock().wind(60000);
  EXPECT_THAT(client->heard, ElementsAre("could not connect"));
}

TEST_F(Online, PollsByTheSchemeOfTheService) {
  EXPECT_EQ(MyLongPolling::getTargetIP("a", 8080), "http://a:8080/");
  // The scheme for polling follows SERVICE_URL, whatever the host and the port are.
  AppSettings->SERVICE_URL = "https://a/Api.ashx";
  EXPECT_EQ(MyLongPolling::getTargetIP("a", 443), "https://a:443/");
}

TEST_F(Online, SkipsAnAddressThatIsNoGameServer) {
  std::vector<Ref<Socket>> accepted;
  Ref<SocketServer> other;
  // The callback reads this text at each accept, so emptying it later turns the talking stranger
  // into a silent one.
  Text greeting = "220 mail.example.com";
  inServer([&] {
    other = SocketServer::open({game, [&](const Ref<Socket>& socket) {
                                  accepted.push_back(socket);
                                  if (!greeting.empty()) socket->send(bytesOf(greeting));
                                }});
  });
  const Text addresses = "localhost:" + std::to_string(other->port()) + ":socket," + socket();
  connect(addresses);
  clock().wind(100);
  // A wrong answer gives the stranger away at once, so 100 ms are enough to reach the game server.
  // A silent one costs the full time limit: after 5 s the address is still being tried, after 7 s
  // the next one is in use.
  EXPECT_EQ(connection().getIPProtocol(), socket());

  greeting = "";
  connect(addresses);
  clock().wind(5000);
  EXPECT_NE(connection().getIPProtocol(), socket());
  clock().wind(2000);
  EXPECT_EQ(connection().getIPProtocol(), socket()) << "a socket has 6 s to answer";
  EXPECT_TRUE(connection().isConnected());
  EXPECT_THAT(client->heard, IsEmpty());
  // These sockets were made in the server's world and are released there, before the variables
  // that the callback refers to go away.
  inServer([&] {
    accepted.clear();
    other = nullptr;
  });
}

TEST_F(Online, SurvivesWhatAnOpponentPutsIntoAChatLine) {
  connect(socket());
  clock().wind(100);
  const auto channel = make<NotedChannel>();
  connection().do_create_channel(channel);
  inServer([&] {
    // The dict names a class that is not registered, so it fails when the client reads it. Only
    // this message may be lost: the "hello" behind it must arrive, and the session must go on.
    session->say(0, Got_chat{.chat_line = Dict{{"__CLASS_NAME__", "NoSuchRecord"}}});
    session->say(0, Got_chat{.chat_line = "hello"});
  });
  clock().wind(100);
  ASSERT_EQ(channel->messages.size(), 1u);
  EXPECT_THAT(expectReport(), HasSubstr("A message of the server was dropped"));
  EXPECT_FALSE(connection().didDisconnect());
}

TEST_F(Online, DefersOutgoingMessagesUntilTheBurstEnds) {
  /// Answers each message with a request.
  class Answering final : public ServerChannel {
   public:
    explicit Answering(ServerConnection& connection) : connection_(connection) {}
    void gotServerCallback(const Record& message) override {
      connection_.call_api_message(message.as<Got_chat>().from_user_id, Do_ping{},
                                   callback_channel_id);
    }

   private:
    ServerConnection& connection_;
  };
  connect(socket());
  clock().wind(100);
  const auto channel = make<Answering>(connection());
  connection().do_create_channel(channel);
  inServer([&] {
    for (int i = 0; i < 13; ++i) session->say(0, Got_chat{i});
  });
  // After 119 ms no answer may have left, and 10 ms later all 13 are there.
  clock().wind(119);
  EXPECT_THAT(asked, IsEmpty());
  clock().wind(10);
  EXPECT_EQ(asked.size(), 13u);
}

TEST_F(Online, SendsWhileMessagesNeverStopComing) {
  connect(socket());
  clock().wind(100);
  const auto channel = make<NotedChannel>();
  connection().do_create_channel(channel);
  // Sends a message every 20 ms, which leaves no pause in which a burst could count as ended.
  const auto listenFor = [&](int milliseconds) {
    for (; milliseconds > 0; milliseconds -= 20) {
      inServer([&] { session->say(0, Got_chat{.chat_line = ""}); });
      clock().wind(20);
    }
  };
  listenFor(500);
  // The request is made while messages are already flowing. It must go out within the next second
  // although they do not stop, or a busy table could block the player for good.
  connection().call_api_message(1, Do_ping{}, channel->callback_channel_id);
  listenFor(1000);
  EXPECT_THAT(asked, ElementsAre(1));
}

TEST_F(Online, NeverReusesAChannelNumber) {
  connect(socket());
  clock().wind(100);
  const Ref<NotedChannel> channels[] = {make<NotedChannel>(), make<NotedChannel>(),
                                        make<NotedChannel>()};
  for (const auto& channel : channels) connection().do_create_channel(channel);
  inServer([&] {
    session->say(1, Got_room_closed{});
    session->say(2, Got_room_closed{});
  });
  // Within 10 ms the two messages are not yet passed on to their channels, so number 1 is given up
  // while a message for it is still waiting.
  clock().wind(10);
  connection().clearChannelId(1);
  connection().do_create_channel(channels[1]);
  // The numbers 0, 1 and 2 are used up, so the new one is 3, although 1 is free. With 1 again, the
  // waiting message would reach a channel it was not meant for.
  EXPECT_EQ(channels[1]->callback_channel_id, 3);
  clock().wind(100);
  EXPECT_EQ(channels[1]->messages.size(), 0u) << "it was for the channel as it was before";
  EXPECT_EQ(channels[2]->messages.size(), 1u);
}

TEST_F(Online, DistinguishesACloseFromALoss) {
  connect(socket());
  // 6 s are more than the 5 s of can_reconnect_after_seconds, so that limit does not end the
  // session here.
  clock().wind(6000);
  inServer([&] { session->close("RED5_LOST_MSGS"); });
  clock().wind(10);
  // At first a close looks the same as a loss. The reason comes out within the next 10 s.
  EXPECT_THAT(client->heard, ElementsAre("show ConnectionLost"));
  clock().wind(10000);
  EXPECT_EQ(expectReport(), "Server closed connection because=The session is over");
  EXPECT_THAT(client->heard,
              ElementsAre("show ConnectionLost", "close", "closed: The session is over"));
}

TEST_F(Online, ClosesASessionThatBreaksAtTheSamePlace) {
  connect(socket());
  clock().wind(6000);
  // A single broken frame costs only a reconnect, after which the session goes on. With two, the
  // frame is broken again after the reconnect, and trying once more would not help, so the session
  // is closed with a report.
  game->faults().brokenFrames = 1;
  inServer([&] { session->say(0, Got_chat{}); });
  clock().wind(6000);
  EXPECT_THAT(client->heard, ElementsAre("show ConnectionLost", "close")) << "and it went on";

  game->faults().brokenFrames = 2;
  inServer([&] { session->say(0, Got_chat{}); });
  clock().wind(6000);
  EXPECT_THAT(client->heard.back(), StartsWith("closed: The server's messages cannot be read"));
  EXPECT_THAT(expectReport(), HasSubstr("cannot be read"));
}

TEST_F(Online, TakesAGapForALostLink) {
  Ref<Socket> accepted;
  Ref<SocketServer> other;
  inServer([&] {
    // This server only accepts, so the test can write the envelopes itself and leave out a number.
    other = SocketServer::open({game, [&](const Ref<Socket>& socket) { accepted = socket; }});
  });
  const auto say = [&](const MainMessages& main) {
    inServer([&] { accepted->send(frameOf(Bytes2Object::object2ByteArray(main, nullptr))); });
    clock().wind(6000);
  };
  connect("localhost:" + std::to_string(other->port()) + ":socket");
  clock().wind(10);
  say({.seqNum = 0, .ackNum = 1, .msgs = {TopGotConnected{}}});
  EXPECT_THAT(client->heard, IsEmpty());
  // The greeting had number 0 and held one message, so 1 comes next. A 2 means that something was
  // missed, and the client has to treat the link as lost.
  say({.seqNum = 2, .ackNum = 1});
  EXPECT_THAT(client->heard, ElementsAre("show ConnectionLost"));
  inServer([&] {
    accepted = nullptr;
    other = nullptr;
  });
}

TEST_F(Online, ClosesASessionWhoseFramesStayUnreadable) {
  const Bytes tooLong{FrameReader::OBJECT_HEADER, 0x7F, 0, 0, 0, 0};
  std::vector<Ref<Socket>> accepted;
  Ref<SocketServer> other;
  inServer([&] {
    other = SocketServer::open(
        {game, [&](const Ref<Socket>& socket) {
           accepted.push_back(socket);
           const MainMessages greeting{.seqNum = 0, .ackNum = 1, .msgs = {TopGotConnected{}}};
           socket->send(accepted.size() == 1
                            ? frameOf(Bytes2Object::object2ByteArray(greeting, nullptr))
                            : tooLong);
         }});
  });
  connect("localhost:" + std::to_string(other->port()) + ":socket");
  clock().wind(6000);
  inServer([&] { accepted[0]->send(tooLong); });
  clock().wind(60000);
  // The second unreadable link ends the session: in 60 s there is no third attempt.
  EXPECT_EQ(accepted.size(), 2u);
  EXPECT_THAT(client->heard.back(), StartsWith("closed: The server's messages cannot be read"));
  EXPECT_THAT(expectReport(), HasSubstr("Illegal frame length"));
  inServer([&] {
    accepted.clear();
    other = nullptr;
  });
}

TEST_F(Online, NoticesSilence) {
  connect(socket());
  clock().wind(100);
  game->faults().silent = true;
  // 35 s without a sign of the server bring only a warning, and the next message takes it back.
  // After 50 s of silence the link counts as lost.
  clock().wind(35000);
  EXPECT_THAT(client->heard, ElementsAre("show NetworkIsSlow"));
  game->faults().silent = false;
  inServer([&] { session->say(0, Got_chat{}); });
  clock().wind(10);
  EXPECT_THAT(client->heard, ElementsAre("show NetworkIsSlow", "close"));
  game->faults().silent = true;
  clock().wind(50000);
  EXPECT_THAT(client->heard.back(), "show ConnectionLost");
}

TEST_F(Online, StaysConnectedWhileIdle) {
  for (const Text& address : {socket(), polling()}) {
    connect(address);
    clock().wind(1000);
    for (int i = 0; i < 10; ++i) {
      const auto ask = [&] { connection().call_api_message(i, Do_ping{}, 0); };
      ErrorHandler::catchErrors("one", ask);
      ErrorHandler::catchErrors("another", ask);
      clock().wind(1000);
    }
    // Nothing is asked for ten minutes, far longer than the silence after which NoticesSilence
    // expects a loss. The two sides must therefore keep the link alive by themselves.
    clock().wind(600000);
    EXPECT_TRUE(connection().isConnected());
    EXPECT_FALSE(connection().didDisconnect());
  }
}

TEST_F(Online, ResumesOnlyWithinTheLimitsOfTheServer) {
  connect(socket());
  // 1 s after connecting is less than the 5 s of can_reconnect_after_seconds, so the loss ends the
  // session at once.
  clock().wind(1000);
  loseLink();
  EXPECT_THAT(client->heard, ElementsAre(HasSubstr("too soon after we connected")));

  connect(socket(), 0);
  clock().wind(10000);
  loseLink();
  EXPECT_THAT(client->heard.back(), HasSubstr("are below 0"));

  int closed = 0;
  // The wait before a reconnect differs from round to round. With a limit of 5 s, a wait of 3 or 4
  // s closes the session, and a shorter one resumes it within 3 s.
  for (int i = 0; i < 20; ++i) {
    connect(socket(), 5);
    clock().wind(1000);
    // Cleared so that only what this one loss causes is counted: a single entry means that the
    // session has not been given up.
    client->heard.clear();
    loseLink();
    if (client->heard.size() == 1) {
      clock().wind(3000);
      EXPECT_EQ(client->heard.back(), "close") << "it was resumed within 3 s";
    } else {
      ++closed;
      EXPECT_THAT(client->heard.back(), ::testing::ContainsRegex("reconnect after [34].*seconds"));
    }
  }
  // Both outcomes must occur: 4 to 19 of the 20 rounds have to end in a close.
  EXPECT_GT(closed, 3);
  EXPECT_LT(closed, 20);
}

TEST_F(Online, TriesElevenTimes) {
  connect(socket());
  clock().wind(6000);
  // Set before the link is dropped, so that not even the first attempt gets through. All eleven
  // attempts have to fit into the 120 s that follow.
  game->faults().refuse = true;
  loseLink();
  clock().wind(120000);
  EXPECT_THAT(client->heard.back(),
              "closed: got_connection_lost, tried to reconnect 11 times, but couldn't reconnect");
}

TEST_F(Online, ForgetsARetryWhenItIsClosed) {
  connect(socket());
  clock().wind(6000);
  loseLink();
  // At this moment a reconnect is still pending. It must not bring the connection back after the
  // player has left.
  listener->closeConnection();
  clock().wind(60000);
  EXPECT_FALSE(connection().isConnected());
}

TEST_F(Online, TellsTheServerWhereItComesFrom) {
  const std::pair<const char*, const char*> urls[] = {
      {"https://games.example.com/app/?user=7", "games.example.com"},
      {"http://a/bc/defgh", "a/b"},
      {"http://abcdef.org", "abc"},
      {"http://ab", "ab"},
      {"abcdefghijkl", "cdefghij"},
      {"", ""}};
  for (const auto& [url, host] : urls) {
    ServerConnection::shared->vexel_url = url;
    connect(socket());
    clock().wind(100);
    EXPECT_EQ(session->hello.url, host) << url;
  }
}

TEST_F(Online, DisconnectsWhenThePageCloses) {
  JavaScript::setPage(make<ScriptedPage>());
  ServerConnection::initAll();
  connect(socket());
  clock().wind(100);
  // The page calls this when it is unloaded. The server must learn of it within 10 ms and end the
  // session, not wait for a link that is gone.
  ErrorHandler::catchErrors("page", [] { JavaScript::callApp("vexelCallBack_onunloadEvent"); });
  clock().wind(10);
  EXPECT_TRUE(session->isOver());
}

TEST_F(Online, CanBeMadeSlowForDevelopers) {
  TestUnit::addTest(TestUnitsEnum::SLOW_JAVA, true);
  connect(socket());
  const auto channel = make<NotedChannel>();
  connection().do_create_channel(channel);
  connection().call_api_message(1, Do_ping{}, 0);
  clock().wind(3000);
  inServer([&] { session->say(0, Got_room_closed{}); });
  // The message is held back on its way to the channel: after 1.4 s it is not there, after 2.1 s
  // it is.
  clock().wind(1400);
  EXPECT_EQ(channel->messages.size(), 0u);
  clock().wind(700);
  EXPECT_EQ(channel->messages.size(), 1u);
  EXPECT_THAT(asked, ElementsAre(1));
}

TEST_F(Online, CanLoseItsConnectionForDevelopers) {
  TestUnit::addTest(TestUnitsEnum::CLOSE_CONNECTION, false);
  connect(polling());
  clock().wind(6000);
  // Switched on only after 6 s, so that the connection is made first and the next request is what
  // breaks it.
  TestUnit::setActive(TestUnitsEnum::CLOSE_CONNECTION, true);
  ErrorHandler::catchErrors("test", [&] { connection().call_api_message(1, Do_ping{}, 0); });
  clock().wind(19000);
  EXPECT_THAT(client->heard, ElementsAre("show ConnectionLost"));
  // The switch turns itself off after one loss, or the new link would be lost as well.
  EXPECT_FALSE(TestUnit::isActive(TestUnitsEnum::CLOSE_CONNECTION));
  clock().wind(2000);
  EXPECT_THAT(client->heard, ElementsAre("show ConnectionLost", "close"));
  // The request made during the loss arrives exactly once, neither dropped nor sent twice.
  EXPECT_THAT(asked, ElementsAre(1));
}

TEST_F(Online, SharesFivePollingSlotsPerDevice) {
  const auto renewed = [this](int slot, double secondsAgo) {
    world()
        .storage()
        .store("qdr____Data")
        .write("time" + std::to_string(slot), clock().date().milliseconds - secondsAgo * 1000);
  };
  // All five slots were renewed 60.5 s ago and still count as taken, so the client gives up
  // without the clock being wound.
  for (int slot = 0; slot < 5; ++slot) renewed(slot, 60.5);
  connect(polling());
  EXPECT_THAT(client->heard, ElementsAre("could not connect"));

  // At an age of 61 s the slot is free again, so this one, number 2, is what the client must take.
  renewed(2, 61);
  connect(polling());
  clock().wind(200000);
  EXPECT_TRUE(connection().isConnected());
  EXPECT_EQ(AllOurVexel::getNextAvailableId(), 2);
  const double mine = world().storage().store("qdr____Data").read("time2").as<double>();
  // The connection was made 200 s ago, but the slot's time is at most 30 s old. It is thus renewed
  // well before another page could take the slot.
  EXPECT_LT(clock().date().milliseconds - mine, 30001) << "it is renewed";
}

TEST_F(Online, IsDroppedWhenItBreaksARule) {
  // A bare socket speaks the protocol by hand, since the real client would not send a wrong
  // number.
  const auto liar = make<Socket>();
  liar->connect("tcp://localhost:" + std::to_string(game->port()));
  clock().wind(10);
  const auto say = [&](const MainMessages& main) {
    liar->send(frameOf(Bytes2Object::object2ByteArray(main, nullptr)));
    clock().wind(10);
  };
  // The first envelope must be a valid connect with the right version and compilation number, or
  // no session would open and the rule could not be tested.
  say({.msgs = {TopDoConnect{.version = StaticFunctions::QUENDARI_REVISION_NUMBER,
                             .compilationNum = Catalogue::COMPILATION_NUMBER}}});
  ASSERT_TRUE(session);
  say({.seqNum = 2, .msgs = {TopAliveMessage{}}});
  clock().wind(1000);
  EXPECT_FALSE(liar->connected());
  inServer([] {
    // The exchange also empties the list, otherwise the fixture's destructor would report this
    // expected violation as a failure.
    EXPECT_THAT(std::exchange(local::violations(), {}),
                ElementsAre(HasSubstr("An envelope goes on where the last one ended")));
  });
}

TEST_F(Online, KeepsSecretsOutOfTheLogs) {
  for (const Text& address : {socket(), polling()}) {
    connect(address);
    clock().wind(6000);
    // The loss makes the client connect anew, so the traces cover a reconnect as well as the first
    // connect, for both kinds of link.
    loseLink();
    clock().wind(6000);
  }
  const Text traces = StaticFunctions::getTraces();
  // Shows that connects are traced at all. Without it, traces that lack the signature would prove
  // nothing.
  EXPECT_THAT(traces, HasSubstr("TopDoConnect"));
  EXPECT_THAT(traces, ::testing::Not(HasSubstr(SIGNATURE)));
  // The server's world is asked for its own traces, as it receives the signature too.
  inServer([] { EXPECT_THAT(StaticFunctions::getTraces(), ::testing::Not(HasSubstr(SIGNATURE))); });
}

}  // namespace
}  // namespace bg
