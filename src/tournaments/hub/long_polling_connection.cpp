/*
 * Runs the hub connection as a state machine over plain HTTP requests. The reply to "connect"
 * triggers "start", the reply to that makes the connection usable, and from then on the reply to
 * one poll opens the next. Replies of both kinds meet in `takeFrame`, which hands the frame to the
 * owner and then lets it move the state. Failures go to `onFail`, while `update` ends overdue
 * polls and paces the retries.
 */
#include "tournaments/hub/long_polling_connection.h"

#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> longPollingConnectionLog{"LongPollingConnection", 1000};

/// The names of the states, in the order of `State`.
constexpr const char* STATE_NAMES[] = {"closed", "connecting", "connected", "reconnecting",
                                       "stopped"};

bool hasFailed(const HttpAnswer& answer) {
  return !answer.failure.isNull() || answer.status >= 400;
}

}  // namespace

LongPollingConnection::LongPollingConnection(const Ref<SignalRSettings>& negotiated)
    : ISignalRConnection(negotiated), query_(negotiated->transportQuery(LONG_POLLING)) {}

// Requests.

HttpRequest LongPollingConnection::requestFor(const char* name, const Dict& body) const {
  return {.url = settings->url + name, .query = query_.copy(), .body = HttpBody::form(body)};
}

void LongPollingConnection::connect() {
  requestFor("connect").send({this, &LongPollingConnection::gotAnswer});
}

// Outside Connected the request is dropped, so the owner must keep it to send it again. A failed
// send starts a reconnection just as a failed poll does.
void LongPollingConnection::send(const AbstractSignalrRequest& request) {
  const Text invocation = request.serializeToUTF();
  longPollingConnectionLog->info("send ", STATE_NAMES[static_cast<std::size_t>(state_)], " ",
                                 invocation);
  if (state_ != State::Connected) {
    return longPollingConnectionLog->info(
        "message is not sent: CONNECTION is not in CONNECTED state ", invocation);
  }
  requestFor("send", {{"data", invocation}}).send({this, &LongPollingConnection::gotAnswer});
}

void LongPollingConnection::poll() {
  // Replies to sends also lead here through `onMessage`, often while a poll is still open.
  if (poll_) return;
  pollStartedDate_ = now();
  const Dict cursor{{"messageId", settings->messageId}, {"groupsToken", settings->groupToken}};
  HttpRequest request = requestFor("poll", settings->messageId.empty() ? Dict::make() : cursor);
  request.timeout += wrapToInt(settings->connectionTimeout);  // `update` ends a poll before this
  request.isRepeatable = true;
  poll_ = request.send({this, &LongPollingConnection::gotPollAnswer});
}

void LongPollingConnection::unpoll() {
  if (const Ref<HttpCall> running = std::exchange(poll_, nullptr)) running->cancel();
  lastMessageRecievedDate_ = now();
}

void LongPollingConnection::stop() {
  state_ = State::Stopped;
  unpoll();
}

// Replies.

void LongPollingConnection::gotPollAnswer(const HttpAnswer& answer) {
  // Emptied first, or the `poll` that follows from `takeFrame` would see a poll in flight and
  // return.
  const Ref<HttpCall> ended = std::exchange(poll_, nullptr);  // owns the answer
  if (!hasFailed(answer)) lastMessageRecievedDate_ = now();
  const Value frame = frameOf(answer);
  if (frame.isNull()) return onFail();
  // The cursor must be stored before `takeFrame` opens the next poll, which would otherwise ask
  // from the earlier message again.
  takeCursor(frame);
  takeFrame(frame);
}

void LongPollingConnection::gotAnswer(const HttpAnswer& answer) {
  const Value frame = frameOf(answer);
  if (frame.isNull()) return onFail();
  takeFrame(frame);
}

/// Null when the request has failed or its body is invalid.
Value LongPollingConnection::frameOf(const HttpAnswer& answer) {
  if (hasFailed(answer)) return nullptr;
  const Text body = answer.text();
  if (body.starts_with('{') || body.find('M') != Text::npos) return parseJson(body);
  longPollingConnectionLog->warn("Server dropped!");
  return nullptr;
}

void LongPollingConnection::takeCursor(const Value& frame) {
  const Value& cursor = frame[SignalRMessageEnum::MESSAGE_ID];
  if (!cursor.isNull()) settings->messageId = fromJson<Text>(cursor);
}

void LongPollingConnection::takeFrame(const Value& frame) {
  const AbstractSignalrMessage message(frame);
  // A frame that asks for a reconnection is in Reconnecting only briefly: `onMessage` below
  // restores the connection with the same frame. One that ends the connection still has its calls
  // delivered, since `onMessageReceived` runs after `giveUp`.
  if (message.needsReconnect && state_ != State::Stopped) beginReconnection();
  if (message.isDisconnected && state_ != State::Stopped) giveUp();
  if (!message.groupsToken.empty()) settings->groupToken = message.groupsToken;
  onMessageReceived(message);
  onMessage(frame);
}

// The state machine.

void LongPollingConnection::onMessage(const Value& frame) {
  switch (state_) {
    case State::Closed: {
      takeCursor(frame);
      state_ = State::Connecting;
      HttpRequest start = requestFor("start");
      start.query.set("_", World::current().clock().date().milliseconds);
      start.send({this, &LongPollingConnection::gotAnswer});
      return;
    }
    case State::Connecting:
      // The state changes before the callback, which may send at once: in Connecting `send` would
      // drop the request.
      state_ = State::Connected;
      poll();
      return std::exchange(onConnectionStarted, {})();
    case State::Connected:
      return poll();
    case State::Reconnecting:
      takeCursor(frame);
      return restore();
    case State::Stopped:
      return;
  }
}

void LongPollingConnection::onFail() {
  switch (state_) {
    case State::Closed:
      return giveUp();
    case State::Connected:
      return beginReconnection();
    case State::Reconnecting:
      // Only the pause before the next poll starts anew. `reconnectionStartDate_` stays, so
      // repeated failures cannot outlast `disconnectTimeout`.
      pollFailDate_ = now();
      return;
    case State::Connecting:  // the owner's watchdog ends the attempt
    case State::Stopped:
      return;
  }
}

void LongPollingConnection::update() {
  if (state_ == State::Connected) return onUpdateStateConnected();
  if (state_ == State::Reconnecting) onUpdateStateReconnecting();
}

void LongPollingConnection::onUpdateStateConnected() {
  if (poll_ && now() - pollStartedDate_ >= settings->connectionTimeout) unpoll();
  if (now() - lastMessageRecievedDate_ >= settings->longPollDelay) poll();
}

/// A poll that stays open without failing proves the connection restored.
void LongPollingConnection::onUpdateStateReconnecting() {
  const double time = now();
  if (time - reconnectionStartDate_ >= settings->disconnectTimeout) return giveUp();
  if (time - pollFailDate_ >= settings->reconnectTimeout) poll();
  // With a `reconnectTimeout` of 2000 and a failure at 10000, a poll opens at 12000 and, if it is
  // still open at 14000, restores the connection. A poll begun before the failure proves nothing,
  // hence the comparison of dates.
  if (pollStartedDate_ > pollFailDate_ && now() - pollStartedDate_ >= settings->reconnectTimeout) {
    restore();
  }
}

void LongPollingConnection::beginReconnection() {
  pollFailDate_ = reconnectionStartDate_ = now();
  state_ = State::Reconnecting;
  onConnectioRetry();
}

void LongPollingConnection::restore() {
  state_ = State::Connected;
  onConnectioRestored();
}

void LongPollingConnection::giveUp() {
  // `stop` by itself raises no event, so an owner that calls it is not told of a loss.
  stop();
  onConnectioLost();
}

}  // namespace bg
