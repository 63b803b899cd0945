/*
 * Runs RoomLogic against a fake game server, on a clock that moves only when a test winds it. A
 * test enters or leaves rooms and games; the requests reach asked(), which records them and
 * answers those that connect or disconnect. Other server messages are sent by the test through
 * say(), and what RoomLogic makes of them arrives at a NotedScreen. begin() must come before these
 * steps, and the clock must be wound before a result is checked. Calls to sent() and heard() empty
 * their records, so tests also use them to discard what the preparation caused.
 */
#include "room/client/room_logic.h"

#include "framework/errors/error_handler.h"
#include "localserver/game/sessions/game_server.h"
#include "protocol/requests.h"
#include "room/client/disconnect.h"
#include "room/client/invite.h"
#include "room/game/client_game_api.h"
#include "runtime/display/key_event.h"
#include "runtime/display/stage.h"
#include "tests/room/room_test.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

namespace bg {
namespace {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::StartsWith;

using Names = std::vector<std::string>;

// A listener that keeps the events it is passed, and can react to them through onEvent while
// RoomLogic is still handing them out.
class NotedScreen final : public Object, public RoomGraphicsI {
 public:
  explicit NotedScreen(const Text& name = "Screen") : name_(name) {}
  Text getName() const override { return name_; }
  void passEvent(const Record& event) override {
    // Noted before the reaction, so that the event is on record even if onEvent ends the session.
    events.push_back(event);
    onEvent(event);
  }

  /// The events received so far, other than server messages.
  Names heard() {
    Names names;
    for (const Record& event : std::exchange(events, {})) {
      // Server messages have a type id other than 0. They stay out of the names, but a test can
      // still find them in events until heard() empties it.
      if (event.type().id == 0) names.push_back(describe(event));
    }
    return names;
  }

  std::vector<Record> events;
  std::function<void(const Record&)> onEvent = [](const Record&) {};

 private:
  // Adds what the type's name does not tell. Entering and leaving share one type and differ by a
  // null room or table; a user's change reads "6 ADDED"; a message reads "show 1
  // ConnectionClosed", and its number pairs it with a later "close 1".
  static std::string describe(const Record& event) {
    std::string text(event.type().name);
    if (event.is<GotConnectedToRoom>() && !event.as<GotConnectedToRoom>().current_room) {
      return "left room";
    }
    if (event.is<GotConnectedToGame>() && !event.as<GotConnectedToGame>().tableInfo) {
      return "left game";
    }
    if (event.is<GotUserChanged>()) {
      const auto& change = event.as<GotUserChanged>();
      return std::to_string(change.user->id) + " " + std::string(change.changeType.name());
    }
    if (event.is<GotDisplayMessage>()) {
      const auto& shown = event.as<GotDisplayMessage>();
      return "show " + std::to_string(shown.message_id) + " " + std::string(shown.message.name());
    }
    if (event.is<GotCloseDisplayMessage>()) {
      return "close " + std::to_string(event.as<GotCloseDisplayMessage>().message_id);
    }
    return text;
  }

  Text name_;
};

/// A session with a fake server that admits and releases the player, and records the requests.
class RoomLogicTest : public ReportTest {
 protected:
  RoomLogicTest() {
    // The server's objects belong to its own world, so they are made, used and released inside
    // server_.run.
    server_.run([&] {
      XML_RegisterAll::registerAll();
      game_ = make<local::GameServer>();
      game_->serve({.asked = {game_, [this](const Ref<local::GameSession>& session,
                                            const TopDoApiMessage& request) {
                                // Remembers where the newest request came from, because say()
                                // speaks on that session and channel.
                                session_ = session;
                                channel_ = request.channelNum;
                                asked(request);
                              }}});
    });
    RoomLogic::initStatic(Dict{{"a", "1"}}, "http://127.0.0.1/backgammon", &world().stage());
  }
  // The client ends while the server still exists. The server's objects are then released inside
  // their world, not by the member destructors, which run outside it.
  ~RoomLogicTest() override {
    end();
    server_.run([&] {
      session_ = nullptr;
      game_ = nullptr;
    });
  }

  // Starts a session as ME. A second call without end() in between throws. The two times are short
  // enough to be wound past: 1 second until a reconnect, 60 seconds before a close.
  void begin(const Dict& settings = Dict::make()) {
    const Dict session{
        {"user_id", ME}, {"can_reconnect_after_seconds", 1}, {"wait_before_close_seconds", 60}};
    room = RoomLogic::createRoomLogic(
        Dict{{"custom_init_info", Dict{{"custom", settings}}},
             {"config", Dict{{"extra_args", session}, {"league_stage_id", "7"}}}});
    room->doEnterGame(nullptr);
    player_ = make<ClientGameAPI>(&world().stage());
    player_->send(API_DoRegisterOnServer{});
    room->addGraphics(screen);
  }
  void end() {
    // The members are null before the resets run. So end() can be called from an event handler,
    // and again by the destructor, without resetting anything twice.
    if (player_) std::exchange(player_, nullptr)->iOS_Reset();
    if (room) std::exchange(room, nullptr)->iOS_Reset();
  }
  Ref<XML_room> place(std::int32_t id) const {
    const auto place = make<XML_room>();
    place->room_id = id;
    // Rooms differ in their id alone; they all lead to the one fake server.
    place->all_java_ips = "127.0.0.1:" + std::to_string(game_->port()) + ":socket";
    return place;
  }
  static Ref<XML_FromTable> table(std::int32_t id) {
    const auto entry = make<XML_FromTable>();
    entry->table_id = id;
    return entry;
  }
  void enterRoom(std::int32_t id = 1) {
    room->doEnterRoom(place(id));
    wind();
  }
  void enterGame(std::int32_t tableId = 3) {
    room->doEnterGame(table(tableId));
    wind();
  }
  // Gives a request and its answer time to cross the network. Without it, a check would run before
  // the server had heard anything.
  void wind() { clock().wind(300); }
  /// The app stands still, and misses that its connections are closed.
  void sleep(std::int64_t milliseconds) {
    for (const std::int64_t end = clock().now() + milliseconds; clock().now() < end;) {
      // Repeated before each step, because a step can leave the client with something new to do.
      // The server's own work goes on. The loop ends with the first step at or beyond the end, so
      // the sleep can last a little longer than asked.
      clock().forget(world());
      clock().windToNext();
    }
  }

  /// Sends on the channel that made the last request.
  void say(const Record& message) {
    // Needs an earlier request, since session_ is null until one arrives. After enterGame() the
    // last request was the game channel's, so messages go there and no longer to the room channel.
    server_.run([&] { session_->say(channel_, message); });
    wind();
  }
  void dropLinks() {
    server_.run([&] { game_->dropLinks(); });
    wind();
  }
  Names sent() { return std::exchange(sent_, {}); }
  /// Of the last request.
  std::int32_t sessionId() const { return session_->id; }

  Ref<RoomLogic> room;
  Ref<NotedScreen> screen = make<NotedScreen>();
  std::vector<Record> requests;
  bool isPolite = true;  ///< confirms disconnects

 private:
  // Runs in the server's world. Requests other than the three handled below get no answer, so a
  // test that needs a configuration, a table or a seat must say it itself.
  void asked(const TopDoApiMessage& request) {
    requests.push_back(request.msg);
    // The number counts within one channel: after the room's "6 Do_store_table_info", the game's
    // requests begin again with "1 Do_set_configuration".
    sent_.push_back(std::to_string(request.operationId) + " " +
                    std::string(request.msg.type().name));
    // Channel 0 gets the id 100, which the tests use when they announce that ME has left the room.
    const std::int32_t id = 100 + request.channelNum;
    const auto answer = [&](const Record& message) { session_->say(request.channelNum, message); };
    if (request.msg.is<Do_connect_to_room>() || request.msg.is<Do_connect_to_game>()) {
      // The player learns the id of its own channel first, and can then recognise itself in the
      // message that a user with this id has connected.
      answer(Got_my_channel_id{id, ME, 1000});
      answer(Got_user_connected{ME, id});
    } else if (request.msg.is<Do_disconnect>() && isPolite) {
      answer(Got_user_disconnected{ME, id, request.msg.as<Do_disconnect>().message});
    }
  }

  // Shares the test's clock, but joins the network as a separate party. It is declared before the
  // objects that live in it, and so outlives them.
  World server_{{.clock = clock(), .network = &network().join()}};
  Ref<ClientGameAPI> player_;
  Ref<local::GameServer> game_;
  Ref<local::GameSession> session_;
  std::int32_t channel_ = 0;
  Names sent_;
};

TEST_F(RoomLogicTest, IsMadeOnceForEachSession) {
  // The settings from the constructor of the fixture stay in force; a second call changes nothing,
  // even with a null stage.
  EXPECT_EQ(RoomLogic::initStatic(Dict::make(), "other", nullptr)["a"], Value("1"));
  begin();
  EXPECT_THROW(begin(), Error);
  end();
  begin();
  EXPECT_EQ(RoomLogic::SINGLETON(), room);
}

TEST_F(RoomLogicTest, EntersARoomAndTheGameAtATable) {
  begin({{"block_user_ids", List<Value>{8, 9}}, {"user_channel_info", "a=1"}});
  Invite->start(false, "friends", "friend7", "");
  // A game can be entered only from a room.
  EXPECT_THROW(room->doEnterGame(table(3)), Error);
  enterRoom();
  EXPECT_THAT(sent(), ElementsAre("1 Do_set_configuration", "2 Do_store_user_channel_info",
                                  "3 Do_set_room", "4 Do_store_user_data", "5 Do_connect_to_room"));
  // The invitation's friend is appended to the configured "a=1" as one more parameter.
  EXPECT_EQ(requests[1].as<Do_store_user_channel_info>().info, Value("a=1&vsFbFriendId=friend7"));
  EXPECT_THAT(screen->heard(), ElementsAre("GotConnectedToRoom"));
  EXPECT_TRUE(room->isConnectedToRoom());

  // Users blocked by the configuration are sent to the first game.
  enterGame();
  // Request 6 is still the room channel's. The game channel then identifies itself as the room
  // channel did, and sends one Do_block each for 8 and 9.
  EXPECT_THAT(sent(), ElementsAre("6 Do_store_table_info", "1 Do_set_configuration",
                                  "2 Do_store_user_channel_info", "3 Do_set_room",
                                  "4 Do_store_user_data", "5 Do_connect_to_game", "6 Do_block",
                                  "7 Do_block", "8 Do_store_channel_data"));
  EXPECT_TRUE(room->isConnectedToGame());
  EXPECT_THROW(room->doEnterGame(table(4)), Error);

  room->doEnterGame(nullptr);
  wind();
  EXPECT_EQ(room->getGameChannelState(), EnumConnection::NOT_CONNECTED);
  sent();
  // No Do_store_table_info goes ahead for table 0. The last number is 6 and not 8, as the two
  // blocks are not sent a second time.
  enterGame(0);
  const Names again = sent();
  EXPECT_EQ(again.front(), "1 Do_set_configuration");
  EXPECT_EQ(again.back(), "6 Do_store_channel_data");
}

TEST_F(RoomLogicTest, LeavesBeforeItEnters) {
  begin();
  enterRoom(1);
  sent();
  screen->heard();
  // The server now leaves the disconnect unanswered, so the client is held between two rooms.
  isPolite = false;
  room->doEnterRoom(place(2));
  // The later wish replaces the one for room 2: there is still a single Do_disconnect, and room 3
  // is set once it is confirmed.
  room->doEnterRoom(place(3));
  wind();
  EXPECT_THAT(sent(), ElementsAre("6 Do_disconnect"));
  requests.clear();
  say(Got_user_disconnected{ME, 100, ""});
  EXPECT_EQ(sent().front(), "1 Do_set_configuration");
  EXPECT_EQ(requests[2].as<Do_set_room>().room_id, 3);
  EXPECT_THAT(screen->heard(), ElementsAre("left room", "GotConnectedToRoom"));
}

TEST_F(RoomLogicTest, FollowsWhenTheServerThrowsItOut) {
  begin();
  enterRoom();
  sent();
  say(Got_user_disconnected{ME, 100, ""});
  // The client neither confirms the disconnect nor enters again by itself.
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_EQ(room->getRoomChannelState(), EnumConnection::NOT_CONNECTED);
  EXPECT_FALSE(room->isConnectedToRoom());
}

TEST_F(RoomLogicTest, EntersAgainWhenTheServersChange) {
  begin();
  enterRoom();
  sent();
  const Text servers = room->current_room()->all_java_ips;
  say(Got_switch_server{{servers, servers}});
  // With the 300 ms wound by say(), 900 ms have passed here, and 1500 after the next wind. The new
  // entry falls in between, after the second that begin() sets.
  clock().wind(600);
  EXPECT_THAT(sent(), IsEmpty());
  clock().wind(600);
  EXPECT_THAT(sent(), Contains("5 Do_connect_to_room"));
  EXPECT_EQ(room->current_room()->all_java_ips, servers + "," + servers);
  EXPECT_TRUE(room->isConnectedToRoom());
}

TEST_F(RoomLogicTest, StaysOutOfARoomThatItLeftWhenTheServersChange) {
  begin();
  enterRoom();
  const Text servers = room->current_room()->all_java_ips;
  say(Got_switch_server{{servers, servers}});
  // Leaving cancels the entry that the change of servers had put off; the 2000 ms below are well
  // past its time.
  room->doEnterRoom(nullptr);
  wind();
  sent();
  clock().wind(2000);
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(RoomLogicTest, ShowsUsersWhoAreKnownAndOnline) {
  begin();
  enterRoom();
  enterGame();
  screen->heard();
  const Got_stored_user_data data{6, {{"name", "Ann"}}};
  say(Got_user_connected{6, 1});
  say(Got_stored_channel_data{6, 1, "CONN", true});
  // User 6 is connected, but nothing is announced until the name is known. The first data then
  // brings ADDED, and the same data again UPDATED.
  EXPECT_THAT(screen->heard(), IsEmpty());
  say(data);
  say(data);
  say(Got_user_connected{6, 2});
  say(Got_stored_channel_data{6, 2, "CONN", true});
  // User 6 is on channels 1 and 2, so losing one keeps the user online. REMOVED follows when the
  // second is gone.
  say(Got_user_disconnected{6, 1, ""});
  EXPECT_TRUE(room->isUserOnline(6, true));
  say(Got_user_disconnected{6, 2, ""});
  EXPECT_THAT(screen->heard(), ElementsAre("6 ADDED", "6 UPDATED", "6 UPDATED", "6 REMOVED"));
  EXPECT_FALSE(room->isUserOnline(6, true));
}

TEST_F(RoomLogicTest, DropsAnUnannouncedTable) {
  begin();
  enterRoom();
  screen->heard();
  say(Got_configuration{3});
  say(Got_opened{.table_id = 4, .max_users = 2, .extra_table_info = TableInfo{}});
  // Nobody has sat down at table 4, so the screen hears neither of its opening nor of its closing.
  say(Got_closed{4});
  EXPECT_THAT(screen->heard(), ElementsAre("GotCanOpenTable"));
  EXPECT_FALSE(room->getTable(4));
}

TEST_F(RoomLogicTest, CountsTheTablesOfThePlayer) {
  // The limit is one table. While ME sits at 4, table 5 is closed to ME although it has a free
  // seat; when 4 closes, the count falls back and 5 is open again.
  begin({{"MaxTablesInGraphic", 1}});
  enterRoom();
  say(Got_configuration{3});
  for (const std::int32_t id : {4, 5}) {
    say(Got_opened{.table_id = id, .max_users = 2, .extra_table_info = TableInfo{}});
    say(Got_sit{.table_id = id, .user_id = 6});
  }
  EXPECT_TRUE(room->getTable(5)->canSit());
  say(Got_sit{.table_id = 4, .user_id = ME, .play_password = ""});
  EXPECT_FALSE(room->getTable(5)->canSit());
  EXPECT_TRUE(room->getTable(5)->is_SIT_Or_SIT_TOO_INVOLVED());
  say(Got_closed{4});
  EXPECT_TRUE(room->getTable(5)->canSit());
}

TEST_F(RoomLogicTest, TellsWhatTheServerRefuses) {
  begin();
  enterRoom();
  screen->heard();
  const auto answer = [&](EnumOperationAnswer code, const Value& explanation = {}) {
    say(Got_operation_done{.operation_answer = code, .free_text_explanation = explanation});
    return screen->heard();
  };
  EXPECT_THAT(answer({}), IsEmpty());
  // An explanation without a code is no refusal. Room_IsFull is one, but is not shown either.
  EXPECT_THAT(answer({}, "why"), IsEmpty());
  EXPECT_THAT(answer(EnumOperationAnswer::Room_IsFull), IsEmpty());
  EXPECT_THAT(answer(EnumOperationAnswer::FloodControl), ElementsAre("show 1 FloodControl"));
  EXPECT_THAT(answer(EnumOperationAnswer::Chat_AllChatDisabled),
              ElementsAre("show 2 Chat_AllChatDisabled"));
  // The message about the chat closes by itself within a second. Message 1 stays, and is still
  // there to be closed at the end.
  clock().wind(1000);
  EXPECT_THAT(screen->heard(), ElementsAre("close 2"));
  EXPECT_THAT(answer(EnumOperationAnswer::Channel_Error),
              ElementsAre("show 3 Illegal_player_user_id"));
  // No new message is shown from now on, but the current one can be closed.
  EXPECT_THAT(answer(EnumOperationAnswer::FloodControl), IsEmpty());
  room->closeAllMessages();
  EXPECT_THAT(screen->heard(), IsEmpty());
  room->closeMessage(1);
  EXPECT_THAT(screen->heard(), ElementsAre("close 1"));
}

TEST_F(RoomLogicTest, TellsOfPunishments) {
  begin();
  enterRoom();
  std::string shown;
  // The names from heard() leave out the wording, so the text is taken from the event as it
  // arrives.
  screen->onEvent = [&](const Record& event) {
    if (!event.is<GotDisplayMessage>()) return;
    shown =
        event.as<GotDisplayMessage>().message.getText(event.as<GotDisplayMessage>().replacement);
  };
  say(Got_punished{9, "spam", EnumSeverity::AllChatDisabled, 120});
  EXPECT_THAT(shown, StartsWith("You cannot use the chat for 2 minutes."));
  EXPECT_FALSE(MyErrorHandler::shared->DISABLE_ERROR_HANDLER);
  // 7200 seconds are told as 2 hours, as 120 were told as 2 minutes. Being thrown out also turns
  // the error handler off, which the loss of the chat does not.
  say(Got_punished{9, "threats", EnumSeverity::ThrowOut, 7200});
  EXPECT_THAT(shown, HasSubstr("thrown out for 2 hours"));
  EXPECT_TRUE(MyErrorHandler::shared->DISABLE_ERROR_HANDLER);
  EXPECT_THAT(screen->heard(),
              ElementsAre("GotConnectedToRoom", "show 1 GotChatPunished", "GotPunished",
                          "show 2 GotThrownOutPunished", "GotPunished"));
}

TEST_F(RoomLogicTest, TellsWhyTheConnectionWasClosed) {
  begin();
  // The reason is found inside a longer text. Room_IsFull below is not told as such: it becomes
  // the general ConnectionClosed, and is reported as well.
  room->got_connection_closed("closed: UserList_WasThrownOut!");
  EXPECT_THAT(screen->heard(), ElementsAre("show 1 UserList_WasThrownOut"));
  end();
  begin();
  enterRoom();
  screen->heard();
  room->got_connection_closed("Room_IsFull");
  EXPECT_THAT(screen->heard(), ElementsAre("show 1 ConnectionClosed"));
  EXPECT_EQ(expectReport(), "Java Server is not available");
}

TEST_F(RoomLogicTest, TellsEachNewScreenThatTheConnectionIsClosedUntilARoomIsEnteredAgain) {
  begin();
  // The clock is not wound, so the server's answer is still on its way when the connection is
  // closed.
  room->doEnterRoom(place(1));
  // Three closings lead to one message and one report.
  for (int i = 0; i < 3; ++i) room->got_connection_closed("");
  room->passToRoomGraphics(GotConnectedToRoom{place(1)});  // arrived before, and handled late
  EXPECT_EQ(expectReport(), "Java Server is not available");
  EXPECT_THAT(screen->heard(), ElementsAre("show 1 ConnectionClosed", "GotConnectedToRoom"));
  const auto next = make<NotedScreen>("Next");
  // Added twice, the screen is still told once.
  for (int i = 0; i < 2; ++i) room->addGraphics(next);
  EXPECT_THAT(next->heard(), ElementsAre("show 1 ConnectionClosed"));

  // The room is really entered now. That closes message 1 on the screen that joined late, and a
  // screen added afterwards has nothing to be told.
  wind();
  EXPECT_THAT(next->heard(), ElementsAre("close 1", "GotConnectedToRoom"));
  const auto last = make<NotedScreen>("Last");
  room->addGraphics(last);
  EXPECT_THAT(last->heard(), IsEmpty());
  room->got_connection_closed("");
  EXPECT_THAT(last->heard(), ElementsAre("show 2 ConnectionClosed"));
  EXPECT_EQ(expectReport(), "Java Server is not available");
}

TEST_F(RoomLogicTest, SaysNothingOfALinkThatNobodyUses) {
  begin();
  enterRoom();
  // Tries a return at once, one after 5 seconds, and one after 90, which is longer than the 60
  // seconds of wait_before_close_seconds.
  for (const std::int64_t away : {0, 5'000, 90'000}) {
    room->doEnterRoom(nullptr);
    wind();
    screen->heard();
    dropLinks();
    clock().wind(away);
    // Outside a room, a message about the network is not shown, and -1 takes the place of its
    // number.
    EXPECT_EQ(room->passDisplayMessage(EnumMessage::NetworkIsSlow), -1);
    enterRoom();
    EXPECT_THAT(screen->heard(), ElementsAre("GotConnectedToRoom")) << away;
  }
  dropLinks();
  clock().wind(10'000);
  // The number 1 shows that the losses before, while no room was entered, used up no message.
  EXPECT_THAT(screen->heard(), ElementsAre("show 1 ConnectionLost", "close 1"));
}

TEST_F(RoomLogicTest, TrustsNoUnusedLinkAfterALongSleep) {
  begin();
  enterRoom();
  enterGame();
  const std::int32_t first = sessionId();
  // After 45 seconds asleep the link may be dead, but the game is still on it, so room 2 is
  // entered over the same session. Once room and game are both left, the next entry makes a new
  // one.
  sleep(45'000);
  say(Got_configuration{3});  // the server has not noticed
  enterRoom(2);
  EXPECT_EQ(sessionId(), first) << "the game uses the link";

  const auto leave = [&] {
    room->doEnterGame(nullptr);
    room->doEnterRoom(nullptr);
    wind();
  };
  leave();
  enterRoom();
  const std::int32_t second = sessionId();
  EXPECT_NE(second, first);
  leave();
  // A sleep of 20 seconds is short enough for the unused link to be taken again.
  sleep(20'000);
  enterRoom();
  EXPECT_EQ(sessionId(), second);
  leave();
  sleep(160'000);
  enterRoom();
  EXPECT_TRUE(room->isConnectedToRoom()) << "the server has dropped the link without a word";
}

TEST_F(RoomLogicTest, TalksToEveryoneOrPrivately) {
  begin();
  enterRoom();
  enterGame();
  requests.clear();
  const XML_taunt taunt{"Hurry up", "hurry.mp3"};
  room->doSendChat("Hi");
  room->doSetPrivateChat(User::staticGet(7), true);
  room->doSendSerializable(taunt);
  wind();
  EXPECT_EQ(Value(requests.at(0)), Value(Do_chat{{}, "Hi"}));
  // A private chat names both ends, ME and 7, while a public one names nobody. An object is sent
  // as a list, with 0 before it.
  EXPECT_EQ(Value(requests.at(1)), Value(Do_chat{{ME, 7}, List<Value>{0, taunt}}));

  screen->heard();
  room->doMuteTaunt(true);
  say(Got_chat{6, List<Value>{0, taunt}, false, 1001});
  EXPECT_THAT(screen->heard(), IsEmpty());
  // This chat differs from the muted one in its last number alone: 999 and 1001 lie on either side
  // of the 1000 that asked() sends with the channel id.
  say(Got_chat{6, List<Value>{0, taunt}, false, 999});
  EXPECT_TRUE(screen->events.back().is<Got_chat>());
  EXPECT_THAT(screen->heard(), ElementsAre("GotChatLine"));
}

TEST_F(RoomLogicTest, CallsEachListenerOnce) {
  begin();
  const auto leaver = make<NotedScreen>("Leaver");
  const auto left = make<NotedScreen>("Left");
  const auto late = make<NotedScreen>("Late");
  // Changes the list of listeners while an event is being passed. The one removed before its turn
  // no longer gets the event, and the one just added gets the next event first.
  leaver->onEvent = [&](const Record&) {
    room->removeGraphics(leaver);
    room->removeGraphics(left);
    room->addGraphics(late);
  };
  room->removeGraphics(screen);
  for (const auto& listener : {leaver, left, screen, screen}) room->addGraphics(listener);
  room->passToRoomGraphics(GotCanOpenTable{});
  EXPECT_EQ(leaver->events.size(), 1);
  EXPECT_EQ(left->events.size(), 0);
  EXPECT_EQ(screen->events.size(), 1);
  EXPECT_EQ(late->events.size(), 0);
  const GotUserChanged added{User::staticGet(6), EnumChangeType::ADDED};
  room->passToRoomGraphics(added);
  EXPECT_EQ(late->events.size(), 1);
  // A user who is already there cannot be added again.
  EXPECT_THROW(room->passToRoomGraphics(added), Error);
  // Without a tableInfo this means that the game was left. The same user can then be added anew.
  room->passToRoomGraphics(GotConnectedToGame{});
  room->passToRoomGraphics(added);
}

TEST_F(RoomLogicTest, CanEndInTheMiddleOfAnything) {
  const Got_new_match match{
      .allPlayers = List<Got_stored_user_data>::make(),
      .startedMsg = API_GotMatchStarted{1, {ME}, List<std::int32_t>::make(), {{"old"}}}};
  for (const char* event : {"GotConnectedToRoom", "GotConnectedToGame", "GotDisplayMessage",
                            "GotCloseDisplayMessage", "Got_new_match"}) {
    begin();
    screen->onEvent = [&](const Record& heard) {
      // Ends the session from inside the call that passes the event, so RoomLogic must cope with
      // being reset before that call returns.
      if (heard.type().name == event) end();
    };
    enterRoom();
    // The session may be over after any step, and room is then null. That it is null at the end
    // proves that the awaited event did come.
    if (room) enterGame();
    if (room) say(Got_paused{.currentPause = PauseInfo{1, 2}});
    if (room) say(match);
    EXPECT_FALSE(room) << event;
    expectError();  // of what was still to be done
  }
}

TEST_F(RoomLogicTest, TakesWhatScreensAskForAsEvents) {
  begin();
  room->passEvent(DoEnterRoom{place(1)});
  wind();
  EXPECT_TRUE(room->isConnectedToRoom());
  enterGame();
  sent();
  room->passEvent(Do_clear_agreement{});
  // A Do_ event becomes a request to the server; this one causes none.
  room->passEvent(GotCanOpenTable{});
  wind();
  EXPECT_THAT(sent(), ElementsAre("7 Do_clear_agreement"));
  EXPECT_THROW(room->passEvent(nullptr), Error);
}

TEST_F(RoomLogicTest, LeavesRoomAndGameInTurn) {
  begin();
  std::string done;
  const auto leave = [&](const char* name, bool fromRoom = true, bool fromGame = true) {
    Disconnect->disconnect({screen, [&done, name] { done += name; }}, fromRoom, fromGame);
  };
  // With no room or game to leave, the callback runs before disconnect returns.
  leave("nothing ");
  EXPECT_EQ(done, "nothing ");
  enterRoom();
  enterGame();
  screen->heard();
  leave("first ");
  // Replaces the first callback while the leaving is under way, so only this one runs, after both
  // the room and the game are left.
  leave("second");
  EXPECT_EQ(done, "nothing ");
  wind();
  EXPECT_EQ(done, "nothing second");
  EXPECT_THAT(screen->heard(), ElementsAre("left room", "left game"));
}

TEST_F(RoomLogicTest, ShowsTheLogToDevelopers) {
  const auto children = world().stage().size();
  world().stage().dispatch(
      KeyEvent(KeyEvent::DOWN, {.character = "2", .shift = true, .control = true}));
  EXPECT_EQ(world().stage().size(), children);
  // The shortcut needs Alt besides Control and Shift; the log then adds one child to the stage.
  world().stage().dispatch(
      KeyEvent(KeyEvent::DOWN, {.character = "@", .shift = true, .control = true, .alt = true}));
  EXPECT_EQ(world().stage().size(), children + 1);
}

}  // namespace
}  // namespace bg
