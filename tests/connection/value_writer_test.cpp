/*
 * Drives a ValueWriter without a socket: the fixture is its Line, so envelopes land in sent, and
 * receive() plays the server. Messages are numbered from 0, starting with the connect request; an
 * envelope carries the number of its first message, and an acknowledgement names the next number
 * the receiver expects. connect() uses up the numbers 0 and 1, so the requests that follow it
 * begin with 2, and left() shows the traffic.
 */
#include "connection/value_writer.h"

#include "connection/codec/bytes2object.h"
#include "protocol/requests.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

class Stream : public ReportTest, public ValueWriter::Line {
 protected:
  bool isConnected() const override { return connected; }
  Bytes encode(const Record& message) override {
    // send() gets only bytes, so the envelope is kept here. Each encoding replaces it, even one
    // that then fails, so send() records the latest one.
    last = message.as<MainMessages>();
    return Bytes2Object::object2ByteArray(message, nullptr);
  }
  void send(const Bytes&) override { sent.push_back(last); }
  std::int32_t getWaitingCount() const override { return -1; }

  /// Queues that many consecutively numbered requests, and sends them.
  void request(int count) {
    for (; count > 0; --count) writer->queueWrite(TopDoApiMessage{++operations, 0, Do_ping{}});
    // There is one write for all, so the requests can share an envelope.
    writer->doWrite();
  }
  /// An envelope of the server.
  std::vector<Record> receive(std::int32_t seqNum, std::int32_t ackNum, std::vector<Record> msgs) {
    return writer->received({seqNum, ackNum, 0, 0, List<Record>(std::move(msgs))});
  }
  void connect() {
    writer->writeDoConnect({.md5 = "5f4dcc3b5aa765d6"});
    receive(0, 1, {TopGotConnected{7, "secret"}});
    writer->doWrite();
  }
  /// What was sent since the last call: the number of each envelope and its count of messages.
  std::vector<std::pair<int, int>> left() {
    std::vector<std::pair<int, int>> envelopes;
    // This empties sent, so a test that needs sent.back() must read it before the call.
    for (const MainMessages& main : std::exchange(sent, {})) {
      envelopes.emplace_back(main.seqNum, static_cast<int>(main.msgs.size()));
    }
    return envelopes;
  }

  bool connected = true;
  int operations = 0;
  MainMessages last;
  std::vector<MainMessages> sent;
  const Ref<ValueWriter> writer = make<ValueWriter>(*this);
};

using Left = std::pair<int, int>;

TEST_F(Stream, WaitsForTheHandshake) {
  writer->writeDoConnect({});
  request(2);
  // The two requests wait: only the connect request leaves before the server's answer.
  EXPECT_THAT(left(), ElementsAre(Left{0, 1}));
  EXPECT_EQ(receive(0, 1, {TopGotConnected{7}}).size(), 1u);
  writer->doWrite();
  EXPECT_EQ(sent.back().ackNum, 1);
  EXPECT_THAT(left(), ElementsAre(Left{1, 2})) << "and nothing is acknowledged beside";
}

TEST_F(Stream, AcknowledgesWhatItHasNothingToAnswer) {
  connect();
  EXPECT_TRUE(sent.back().msgs.first().is<TopAliveMessage>());
  EXPECT_THAT(left(), ElementsAre(Left{0, 1}, Left{1, 1}));
  receive(1, 2, {});
  // The server's envelope held no message, so there is nothing to acknowledge.
  writer->doWrite();
  EXPECT_THAT(left(), IsEmpty());
}

TEST_F(Stream, SendsAgainWhatTheServerMayHaveMissed) {
  connect();
  receive(1, 2, {});
  request(2);
  receive(1, 4, {});
  request(2);
  request(1);
  request(3);
  EXPECT_THAT(left(),
              ElementsAre(Left{0, 1}, Left{1, 1}, Left{2, 2}, Left{4, 2}, Left{6, 1}, Left{7, 3}));

  connected = false;
  request(1);
  connected = true;
  // The request queued while disconnected keeps number 10. The connect request shows the same
  // number but does not use it up.
  writer->writeDoConnect({.isReconnecting = true});
  EXPECT_EQ(sent.back().msgs.first().as<TopDoConnect>().ackNum, 1);
  EXPECT_THAT(left(), ElementsAre(Left{10, 1}));
  // The server expects 6, so it has 4 and 5, which are operations 3 and 4. Operations 5 to 9,
  // numbered 6 to 10, go out again in one envelope.
  receive(1, 6, {TopGotReconnected{}});
  ASSERT_EQ(sent.size(), 1u);
  std::vector<int> numbers;
  for (const Record& msg : sent[0].msgs) numbers.push_back(msg.as<TopDoApiMessage>().operationId);
  EXPECT_THAT(numbers, ElementsAre(5, 6, 7, 8, 9));
  EXPECT_THAT(left(), ElementsAre(Left{6, 5}));
  EXPECT_EQ(writer->getSeqNum(), 11);

  receive(2, 11, {});
  left();
  writer->writeDoConnect({.isReconnecting = true});
  receive(2, 11, {TopGotReconnected{}});
  EXPECT_THAT(left(), ElementsAre(Left{11, 1}, Left{11, 0})) << "nothing was pending";
}

TEST_F(Stream, LeavesNoGapForWhatCannotBeSent) {
  connect();
  left();
  writer->queueWrite(TopDoApiMessage{1, 0, Do_ping{}});
  writer->queueWrite(TopDoApiMessage{2, 0, Do_chat{{}, Date{1}}});
  writer->queueWrite(TopDoApiMessage{3, 0, Do_ping{}});
  writer->doWrite();
  EXPECT_THAT(expectReport(), HasSubstr("A message cannot be sent: Illegal type for object="));
  // The second request cannot be encoded and uses up no number: the third takes 3, so the server
  // sees no gap.
  EXPECT_THAT(left(), ElementsAre(Left{2, 1}, Left{3, 1}));

  std::vector<std::uint8_t> noise(150000);
  for (std::uint8_t& byte : noise) byte = static_cast<std::uint8_t>(world().random().below(256));
  for (int i = 0; i < 4; ++i) writer->queueWrite(TopDoApiMessage{i, 0, Do_chat{{}, Bytes(noise)}});
  writer->doWrite();
  // Four messages of 150,000 bytes are split into envelopes of two, numbered 4 and 6.
  EXPECT_THAT(left(), ElementsAre(Left{4, 2}, Left{6, 2}));
}

TEST_F(Stream, PairsAnswersWithOpenRequests) {
  connect();
  request(2);
  const Record done = TopGotApiMessage{0, Got_operation_done{.operation_id = 2}};
  const auto messages = receive(1, 4, {done});
  // The writer adds this second message itself: it holds the request that the answer belongs to,
  // found by operation 2.
  ASSERT_EQ(messages.size(), 2u);
  const auto& pair = messages[1].as<TopGotApiMessage>().msg.as<GotOperationError>();
  EXPECT_EQ(pair.msgSent.as<TopDoApiMessage>().operationId, 2);
  EXPECT_EQ(receive(2, 4, {done}).size(), 1u) << "it was acknowledged before";
}

TEST_F(Stream, IgnoresOldEnvelopesAndSaysSo) {
  connect();
  EXPECT_THAT(receive(0, 2, {TopGotConnected{7, "secret"}}), IsEmpty());
  // After envelope 0 with its one message, 1 is due, so 2 reveals a gap.
  EXPECT_TRUE(writer->misses({.seqNum = 2}));
  clock().wind(4999);
  EXPECT_EQ(expectError(), "");
  clock().wind(1);
  EXPECT_THAT(expectError(), HasSubstr("Vexel Received old message"));

  const Text traces = StaticFunctions::getTraces();
  EXPECT_THAT(traces, Not(HasSubstr("5f4dcc3b5aa765d6")));
  EXPECT_THAT(traces, Not(HasSubstr("\"secret\"")));
}

TEST_F(Stream, RefusesIllegalAcknowledgements) {
  connect();
  request(2);
  // The requests have the numbers 2 and 3 and left together, so only 4 acknowledges them: 3 would
  // split the envelope and 5 lies beyond it.
  EXPECT_THROW(receive(1, 3, {}), Error) << "within an envelope";
  EXPECT_THROW(receive(1, 5, {}), Error) << "of what was never sent";
  EXPECT_THROW(receive(1, 4, {TopGotReconnected{}}), Error) << "nobody asked for it";
  EXPECT_EQ(writer->getCurrAckNum(), 1) << "and nothing of it counts";
}

}  // namespace
}  // namespace bg
