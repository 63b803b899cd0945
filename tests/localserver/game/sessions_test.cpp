/*
 * Checks how the game server opens, keeps and ends sessions, using hand-built envelopes sent over
 * a socket. A test builds a greeting, passes it to connect() and winds the clock past the deadline
 * in question. Accepted greetings carry the signature from ann's getConfig reply; a refusal is
 * provoked with another text in its place.
 */
#include "app/edition/globals.h"
#include "connection/codec/bytes2object.h"
#include "connection/transport/frame_reader.h"
#include "framework/start_up.h"
#include "protocol/catalogue.h"
#include "room/channel/table_info.h"
#include "runtime/network/socket.h"
#include "tests/localserver/backend_test.h"

namespace bg::local {
namespace {

class SessionTest : public BackendTest {
 protected:
  TopDoConnect greeting(const Text& signature) const {
    return {.userId = ann.account.id(),
            .wait_before_close_seconds = 30,
            .md5 = signature,
            .version = StaticFunctions::QUENDARI_REVISION_NUMBER,
            .compilationNum = Catalogue::COMPILATION_NUMBER};
  }
  /// Opens a socket and sends the envelopes.
  Ref<Socket> connect(std::initializer_list<MainMessages> envelopes) {
    // The clock is wound by 10 ms before the first send and again after the last, so the server
    // has had time to act on the envelopes when this returns.
    const auto socket = make<Socket>();
    socket->connect("tcp://localhost:" + std::to_string(server->game->port()));
    clock().wind(10);
    for (const MainMessages& each : envelopes) {
      socket->send(frameOf(Bytes2Object::object2ByteArray(each, nullptr)));
    }
    clock().wind(10);
    return socket;
  }

  const Player ann = signIn("ann");
};

TEST_F(SessionTest, ARefusedGreetingCannotBeResumed) {
  std::int32_t nextSession = 1001;
  for (const std::int32_t firstNumber : {0, 1}) {
    SCOPED_TRACE(firstNumber == 0 ? "a wrong signature" : "also a wrong envelope");
    TopDoConnect forged = greeting("forged");
    connect({{.seqNum = firstNumber, .msgs = {forged}}});
    EXPECT_EQ(takeViolations().size(), 1);

    forged.isReconnecting = true;
    forged.sessionId = nextSession++;
    const auto socket = connect({{.seqNum = 1, .msgs = {forged}}});
    // Holds when no session is left as well as when one is left without a link.
    for (const auto& [id, session] : server->game->sessions()) EXPECT_FALSE(session->hasLink());
  }
}

TEST_F(SessionTest, ASocketThatNeverGreetsIsClosed) {
  const auto socket = connect({});
  EXPECT_TRUE(socket->connected());
  clock().wind(32000);
  EXPECT_FALSE(socket->connected());
}

TEST_F(SessionTest, ASilentClientHasTheWholeTimeToReturn) {
  const auto signature = call(ann, "getConfig")["config"]["extra_args"]["md5"].as<Text>();
  const auto socket = connect({{.msgs = {greeting(signature)}}});
  // 76 s after the greeting the session must still be there, and after 80 s it must be gone. 47 s
  // of silence plus the 30 s of wait_before_close_seconds make 77 s, which lies between the two.
  clock().wind(47000 + 29000);
  EXPECT_EQ(server->game->sessions().size(), 1);
  clock().wind(4000);
  EXPECT_TRUE(server->game->sessions().empty());
}

TEST_F(SessionTest, ItsEndFreesTheSeatsOfAllItsChannels) {
  const auto signature = call(ann, "getConfig")["config"]["extra_args"]["md5"].as<Text>();
  const Record requests[] = {
      Do_store_user_data{{{"name", "Ann"}}, Globals->USER_DATA_KEY}, Do_connect_to_room{},
      Do_open{.max_users = 2, .extra_table_info = TableInfo{.autoMatch = "friend"}}};
  auto messages = List<Record>::make();
  for (const Record& request : requests) {
    // The size is read before the add, so the messages are numbered 1, 2 and 3.
    messages.add(TopDoApiMessage{static_cast<std::int32_t>(messages.size()) + 1, -1, request});
  }
  const auto socket = connect(
      {{.msgs = {greeting(signature)}}, {.seqNum = 1, .mySentTime = INT32_MAX, .msgs = messages}});
  EXPECT_TRUE(server->rooms->isSeatedFor(ann.account.id(), "friend"));

  socket->close();
  // Outlasts the 30 s wait named in the greeting, so the session is over before the seat is looked
  // up.
  clock().wind(32000);
  EXPECT_FALSE(server->rooms->isSeatedFor(ann.account.id(), "friend"));
}

}  // namespace
}  // namespace bg::local
