/*
 * Keeps an ordered message stream going across connections. queueWrite collects messages, doWrite
 * packs them into envelopes numbered by seqNum_, and these stay in waitingForAck_ until received
 * gets an ackNum that covers them. writeDoConnect sets firstMessage_, which holds doWrite back
 * until received has accepted the answer; for a resumed session, writeAgain then returns
 * unacknowledged messages to the queue. ackNum_ counts the messages taken from the server and
 * travels in each envelope.
 */
#include "connection/value_writer.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"

namespace bg {

namespace {

const PerWorld<Logger> begun{"ValueWriter", 20};
const PerWorld<Logger> queued{"ValueWriter-Write", 20};
const PerWorld<Logger> written{"ValueWriteMain", 2};
const PerWorld<Logger> warnings{"ValueWriter-Warnings", 20};

}  // namespace

ValueWriter::ValueWriter(Line& line) : line_(line) {
  // This is the zero point of myTime, so the sent times in our envelopes are milliseconds since
  // this moment.
  createdOn_.setTime();
  begun->info(QDRJSON::logText(Ref<Object>(this)));
}

void ValueWriter::writeDoConnect(const TopDoConnect& first) {
  if (first.isReconnecting) {
    didEverReconnect_ = true;
  } else {
    // Forget an earlier attempt of this session on another address.
    seqNum_ = ackNum_ = 0;
    // waitingForSend_ is kept: its messages have no number yet and can go out after the handshake.
    waitingForAck_.clear();
  }
  firstMessage_ = first;
  firstMessage_->ackNum = ackNum_;
  const MainMessages main = envelope({*firstMessage_});
  const Bytes payload = line_.encode(main);
  lastSentAckNum_ = ackNum_;
  // A resuming handshake takes no number and is not kept for resending; an opening one is numbered
  // and acknowledged like other messages.
  if (!first.isReconnecting) count(main);
  line_.send(payload);
}

void ValueWriter::queueWrite(const Record& msg) {
  queued->info("queueWrite: ", msg);
  waitingForSend_.push_back(msg);
}

void ValueWriter::doWrite() {
  // Normally all go in one envelope. If that cannot be encoded, it is too large or one message is
  // faulty.
  std::size_t most = waitingForSend_.size();
  // The connection is tested in each round because a send may lose it; what has not been sent then
  // stays queued.
  while (!waitingForSend_.empty() && !firstMessage_ && line_.isConnected()) {
    written->info("write main msg");
    const auto end = waitingForSend_.begin() + static_cast<std::ptrdiff_t>(most);
    const MainMessages main = envelope({waitingForSend_.begin(), end});
    if (const Bytes payload = tryEncode(main)) {
      // The messages move to waitingForAck_ before the send, so they can be resent if the send
      // loses the connection.
      waitingForSend_.erase(waitingForSend_.begin(), end);
      count(main);
      line_.send(payload);
      most = waitingForSend_.size();
    } else if (most > 1) {
      // Halving isolates a faulty message. With five queued and the third faulty, 5 fail, 2 are
      // sent, the remaining 3 fail, the third fails alone and is dropped, and the last 2 are sent
      // together.
      most /= 2;
    } else {
      // Left in place, it would block the queue forever. It was never counted, so dropping it
      // leaves no gap in the numbers.
      waitingForSend_.pop_front();
      most = waitingForSend_.size();
    }
  }
}

Bytes ValueWriter::tryEncode(const MainMessages& main) const {
  try {
    return line_.encode(main);
  } catch (const Error& error) {
    // No report yet, as doWrite tries again with fewer messages.
    if (main.msgs.size() > 1) return nullptr;
    ErrorLog::log("A message cannot be sent: ", main.msgs, " error=", error.message());
    MyErrorHandler::sendReport("A message cannot be sent: " + error.message());
    return nullptr;
  }
}

MainMessages ValueWriter::envelope(std::vector<Record> msgs) const {
  // The server's last time is moved forward by the time it has rested here, so that this delay
  // does not count as travel. If the server sent 5000 and we write 300 ms later, the envelope says
  // 5300.
  const auto sinceReceived = static_cast<std::int32_t>(last_received_time_.milliPassed());
  return {seqNum_, ackNum_, myTime(), last_your_time_ + sinceReceived,
          List<Record>(std::move(msgs))};
}

void ValueWriter::count(const MainMessages& main) {
  lastSentAckNum_ = main.ackNum;
  if (main.msgs.empty()) return;
  // Numbers count messages, not envelopes: an envelope of 3 sent at 10 makes the next one start at
  // 13. An empty envelope takes no number and is not kept.
  seqNum_ += static_cast<std::int32_t>(main.msgs.size());
  waitingForAck_.push_back(main);
}

std::vector<Record> ValueWriter::received(const MainMessages& main) {
  last_received_time_.setTime();
  last_your_time_ = main.mySentTime;
  // Only the exact next envelope is taken. With ackNum_ at 7, one that starts at 5 or 9 yields no
  // messages and leaves ackNum_ as it is.
  if (main.seqNum != ackNum_) {
    reportSoon(main);
    return {};
  }
  StaticFunctions::assert_(!main.msgs.isNull(), "msgs must be an array");
  std::vector<Record> messages;
  std::vector<Record> answers;
  for (const Record& message : main.msgs) {
    if (message.isNull()) continue;
    messages.push_back(message);
    // This has to happen before gotAck, which may discard the envelope that holds the request.
    if (const Record answer = withRequest(message)) answers.push_back(answer);
  }
  messages.insert(messages.end(), answers.begin(), answers.end());

  // An invalid envelope is not acknowledged, so the server has to resend it.
  gotAck(main.ackNum);
  // Needs firstMessage_ to tell which answer is due, so it runs before the reset below.
  checkHandshake(main.msgs.empty() ? nullptr : main.msgs.first());
  ackNum_ += static_cast<std::int32_t>(main.msgs.size());
  if (firstMessage_) {
    // Read before the reset, which in turn has to precede writeAgain, as doWrite sends nothing
    // while firstMessage_ is set.
    const bool isResumed = firstMessage_->isReconnecting;
    firstMessage_.reset();
    if (isResumed) writeAgain(main);
  }
  noteRoundTrip(main.yourTime);
  // Comes after writeAgain, whose envelopes already carry the new ackNum_ and can make a separate
  // acknowledgement needless.
  acknowledge();
  return messages;
}

void ValueWriter::reportSoon(const MainMessages& main) {
  // ackNum_ is read when the timer fires, so the log shows its value then, not the one at arrival.
  const auto report = [this, main] {
    ErrorLog::log("Vexel Received old message=", main, " ackNum=", ackNum_, Ref<Object>(this));
    StaticFunctions::assert_(false, "Vexel Received old message");
  };
  ErrorHandler::myTimeout("ThrowErrorSoon", {this, report}, OLD_MESSAGE_MILLI);
}

// Looks for the request among the unacknowledged envelopes, by channel and operation id. The
// result is null for other kinds of messages and when the request is no longer held.
Record ValueWriter::withRequest(const Record& message) const {
  if (!message.is<TopGotApiMessage>()) return nullptr;
  const auto& got = message.as<TopGotApiMessage>();
  if (!got.msg.is<Got_operation_done>()) return nullptr;
  for (const MainMessages& main : waitingForAck_) {
    for (const Record& sent : main.msgs) {
      if (!sent.is<TopDoApiMessage>()) continue;
      const auto& request = sent.as<TopDoApiMessage>();
      if (request.channelNum != got.channelNum ||
          request.operationId != got.msg.as<Got_operation_done>().operation_id) {
        continue;
      }
      return TopGotApiMessage{got.channelNum, GotOperationError{sent, got.msg}};
    }
  }
  return nullptr;
}

// Removes the envelopes that the ack covers. With envelopes at 10 (3 messages) and 13 (2 messages)
// and seqNum_ at 15, ack 13 removes the first and 15 removes both, while 11 fails the assertion
// because it falls inside an envelope.
void ValueWriter::gotAck(std::int32_t ack) {
  StaticFunctions::assert_(ack <= seqNum_, "Received illegal ackNum=", ack);
  while (!waitingForAck_.empty()) {
    const MainMessages& oldest = waitingForAck_.front();
    const std::int32_t age = myTime() - oldest.mySentTime;
    const bool isWaiting = oldest.seqNum == ack;
    // At most one age is recorded per call: that of the envelope still waiting, or of the newest
    // one when all are acknowledged.
    if (isWaiting || waitingForAck_.size() == 1) maxRoundTripStat_.add(age);
    if (isWaiting) return;
    StaticFunctions::assert_(ack >= oldest.seqNum + static_cast<std::int32_t>(oldest.msgs.size()),
                             "gotAck", ack);
    waitingForAck_.pop_front();
  }
  StaticFunctions::assert_(
      ack == seqNum_,
      "No waitingForAck, so we must got an ack that is equal to seqNum! ackNum=", ack);
}

// The answer to a handshake has to be the first message and of the kind asked for; when no
// handshake is pending, neither kind may come first.
void ValueWriter::checkHandshake(const Record& first) const {
  if (!firstMessage_) {
    const bool isAnswer = first.is<TopGotConnected>() || first.is<TopGotReconnected>();
    StaticFunctions::assert_(!isAnswer, "firstGotMsg is a connect");
  } else if (firstMessage_->isReconnecting) {
    StaticFunctions::assert_(first.is<TopGotReconnected>(), "Not TopGotReconnected", first);
  } else {
    StaticFunctions::assert_(first.is<TopGotConnected>(), "Not TopGotConnected", first);
  }
}

void ValueWriter::writeAgain(const MainMessages& main) {
  warnings->warn("replaceSocket when waitingForAckSize=", waitingForAck_.size(),
                 " seqNum=", seqNum_, " ackNum=", ackNum_, " main=", main);
  // Going from newest to oldest and inserting in front keeps the order. Envelopes a, b at 10 and c
  // at 12 put a, b, c ahead of later messages and set seqNum_ back to 10, so doWrite gives them
  // the same numbers again.
  for (; !waitingForAck_.empty(); waitingForAck_.pop_back()) {
    const MainMessages& newest = waitingForAck_.back();
    seqNum_ = newest.seqNum;
    waitingForSend_.insert(waitingForSend_.begin(), newest.msgs.begin(), newest.msgs.end());
  }
  if (!waitingForSend_.empty()) return doWrite();
  // With nothing to resend, an empty envelope still tells the server our ackNum_.
  const MainMessages nothing = envelope({});
  count(nothing);
  line_.send(line_.encode(nothing));
}

void ValueWriter::noteRoundTrip(std::int32_t yourTime) {
  waitingForAckSizeStat_.add(static_cast<std::int32_t>(waitingForAck_.size()));
  if (yourTime <= 0) return;
  // yourTime is on our own clock: at 9000, a value of 5500 gives 3500 ms, which is long enough to
  // be logged.
  const std::int32_t roundTrip = myTime() - yourTime;
  approxRoundTripStat_.add(roundTrip);
  if (roundTrip > LONG_ROUND_TRIP) warnings->warn("Long round trip of ", roundTrip);
}

void ValueWriter::acknowledge() {
  const std::int32_t deltaAcks = ackNum_ - lastSentAckNum_;
  // With the limit at 0, a single unacknowledged message is enough. Queued messages make an extra
  // one needless, since their envelope will carry ackNum_.
  if (deltaAcks <= SEND_ACK_FOR_QUEUE_SIZE || !waitingForSend_.empty()) return;
  // The -1 of a socket passes; with long polling, nothing is queued while a request is unanswered.
  if (line_.getWaitingCount() > 0) return;
  warnings->info("We send an ack! deltaAcks=", deltaAcks);
  // This only queues the message, which goes out with the next doWrite and takes a number like
  // others.
  queueWrite(TopAliveMessage{});
}

Text ValueWriter::toString() const {
  // Both queues are copied in full, so the text grows with the number of unsent and unacknowledged
  // messages.
  const List<MainMessages> waitingForAck({waitingForAck_.begin(), waitingForAck_.end()});
  const List<Record> waitingForSend({waitingForSend_.begin(), waitingForSend_.end()});
  return QDRJSON::instanceToString(
      "ValueWriter", {{"seqNum", seqNum_},
                      {"ackNum", ackNum_},
                      {"lastSentAckNum", lastSentAckNum_},
                      {"firstMessage", firstMessage_ ? Value(*firstMessage_) : Value()},
                      {"didEverReconnect", didEverReconnect_},
                      {"last_your_time", last_your_time_},
                      {"createdOn", createdOn_.toString()},
                      {"last_received_time", last_received_time_.toString()},
                      {"waitingForSend", waitingForSend},
                      {"waitingForAck", waitingForAck},
                      {"waitingForAckSizeStat", waitingForAckSizeStat_.toString()},
                      {"approxRoundTripStat", approxRoundTripStat_.toString()},
                      {"maxRoundTripStat", maxRoundTripStat_.toString()}});
}

}  // namespace bg
