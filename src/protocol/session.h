#pragma once

#include "protocol/message.h"

namespace bg {

// The connection's own messages: the envelope of the numbered stream, and those that open, resume
// and keep a session.

/// The envelope of the numbered stream: seqNum numbers its first message, ackNum is the next one
/// expected from the peer. Times are milliseconds of the session.
struct MainMessages {
  std::int32_t seqNum = 0;
  std::int32_t ackNum = 0;
  std::int32_t mySentTime = 0;
  std::int32_t yourTime = 0;
  List<Record> msgs;
};
MESSAGE(-83, MainMessages, seqNum, ackNum, mySentTime, yourTime, msgs)

/// Keeps an idle link alive; inside an envelope it is an acknowledgement.
struct TopAliveMessage {};
MESSAGE(-82, TopAliveMessage)

/// Opens a session, or resumes one.
struct TopDoConnect {
  std::int32_t ackNum = 0;
  Text url;
  std::int32_t userId = 0;
  std::int32_t issuedOn = 0;
  std::int32_t can_reconnect_after_seconds = 0;
  std::int32_t wait_before_close_seconds = 0;
  Text md5;
  std::int32_t version = 0;
  std::int32_t sessionId = 0;
  bool isReconnecting = false;
  std::int32_t compilationNum = 0;
  Text capabilitiesServerString;
};
MESSAGE(-80, TopDoConnect, ackNum, url, userId, issuedOn, can_reconnect_after_seconds,
        wait_before_close_seconds, md5, version, sessionId, isReconnecting, compilationNum,
        capabilitiesServerString)

struct TopGotConnected {
  std::int32_t sessionId = 0;
  Text secretKey;
};
MESSAGE(-79, TopGotConnected, sessionId, secretKey)

struct TopGotReconnected {};
MESSAGE(16, TopGotReconnected)

struct TopDoSendUnloadEvent {};
MESSAGE(-78, TopDoSendUnloadEvent)

struct TopDoSendBugReport {
  std::int32_t bugId = 0;
  Text vexelErrMessage;
  Text vexelTraces;
};
MESSAGE(-77, TopDoSendBugReport, bugId, vexelErrMessage, vexelTraces)

/// A request of one channel; each counts its operations from 1.
struct TopDoApiMessage {
  std::int32_t operationId = 0;
  std::int32_t channelNum = 0;
  Record msg;
};
MESSAGE(-76, TopDoApiMessage, operationId, channelNum, msg)

struct TopGotApiMessage {
  std::int32_t channelNum = 0;
  Record msg;
};
MESSAGE(-75, TopGotApiMessage, channelNum, msg)

}  // namespace bg
