#pragma once

#include "app/helpers/time_measure.h"
#include "framework/logs/stat_gather.h"
#include "framework/records/qdrjson.h"
#include "protocol/notifications.h"
#include "protocol/session.h"

#include <cstdint>
#include <deque>
#include <optional>
#include <vector>

namespace bg {

/// Round-trip times, in buckets of whole seconds up to three.
class RoundtripStats final {
 public:
  void add(std::int32_t duration) { stats_.add(duration > 0 ? duration : 0); }
  Text toString() const { return stats_.toString() + " arr="; }

 private:
  StatGather stats_{1000, 4};
};

/// The numbered stream of one session with a game server. Every message is sent in a numbered
/// envelope and kept until the server acknowledges it; when the session resumes over a new
/// connection, unacknowledged messages are resent.
class ValueWriter final : public Object, public Printable {
 public:
  static constexpr std::int32_t SEND_ACK_FOR_QUEUE_SIZE = 0;
  static constexpr std::int32_t LONG_ROUND_TRIP = 3000;  ///< milliseconds; a longer one is logged
  static constexpr std::int32_t OLD_MESSAGE_MILLI = 5000;

  /// The transport below the stream.
  class Line {
   public:
    virtual ~Line() = default;
    virtual bool isConnected() const = 0;
    /// Throws when the message cannot be encoded.
    virtual Bytes encode(const Record& message) = 0;
    /// May fail or lose the connection silently.
    virtual void send(const Bytes& payload) = 0;
    /// The number of unanswered requests; -1 on a socket.
    virtual std::int32_t getWaitingCount() const = 0;
  };

  /// The line outlives the stream.
  explicit ValueWriter(Line& line);

  /// Opens or resumes the session over a new connection.
  void writeDoConnect(const TopDoConnect& first);
  void queueWrite(const Record& msg);
  /// Sends all that is queued, once the handshake is answered.
  void doWrite();

  /// Whether messages before this envelope are missing.
  bool misses(const MainMessages& main) const { return main.seqNum > ackNum_; }
  /// The messages of an envelope to handle, in order. One that could not be rebuilt is counted but
  /// left out; an answer to a pending request is repeated together with its request.
  std::vector<Record> received(const MainMessages& main);

  std::int32_t getSeqNum() const { return seqNum_; }
  std::int32_t getCurrAckNum() const { return ackNum_; }
  bool didEverReconnect() const { return didEverReconnect_; }
  Text toString() const override;

 private:
  MainMessages envelope(std::vector<Record> msgs) const;
  /// Null when it cannot be encoded; reported when a single message is at fault.
  Bytes tryEncode(const MainMessages& main) const;
  /// Numbers an envelope that is about to be sent.
  void count(const MainMessages& main);

  void gotAck(std::int32_t ack);
  void checkHandshake(const Record& first) const;
  /// Resends what the answer to the handshake leaves unacknowledged.
  void writeAgain(const MainMessages& main);
  void noteRoundTrip(std::int32_t yourTime);
  void acknowledge();
  void reportSoon(const MainMessages& main);
  Record withRequest(const Record& message) const;
  std::int32_t myTime() const { return static_cast<std::int32_t>(createdOn_.milliPassed()); }

  Line& line_;
  std::int32_t seqNum_ = 0;
  std::int32_t ackNum_ = 0;
  std::int32_t lastSentAckNum_ = 0;
  std::optional<TopDoConnect> firstMessage_;  ///< kept until it is answered
  bool didEverReconnect_ = false;
  TimeMeasure createdOn_;
  TimeMeasure last_received_time_;
  std::int32_t last_your_time_ = 0;
  std::deque<Record> waitingForSend_;
  std::deque<MainMessages> waitingForAck_;
  RoundtripStats waitingForAckSizeStat_;
  RoundtripStats approxRoundTripStat_;
  RoundtripStats maxRoundTripStat_;
};

}  // namespace bg
