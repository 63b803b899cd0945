/*
 * Keeps the session with the hub and the requests that the hub has not confirmed. `connect`
 * negotiates, the settings from the reply go to a transport, and the stage's frames then drive
 * that transport or time out its start. Requests wait in `pending_` for their confirmation, so
 * that a restored connection can repeat them. `finish` holds the line, or opens one, until nothing
 * is outstanding or its time is up, whereas `stop` ends it at once.
 */
#include "tournaments/hub/signalr_service.h"

#include "app/app.h"
#include "config/static_config.h"
#include "framework/logs/logger.h"
#include "runtime/display/display_event.h"
#include "runtime/display/stage.h"
#include "runtime/formats/json.h"
#include "tournaments/data/tournament_messages.h"
#include "tournaments/hub/long_polling_connection.h"
#include "tournaments/hub/web_socket_connection.h"

namespace bg {

namespace {

constexpr const char* CLIENT_PROTOCOL = "1.5";
constexpr const char* CONNECTION_DATA = R"([{"name":"tournamenthub"}])";
constexpr double SECONDS_TO_FINISH = 30;
constexpr double SECONDS_TO_RETRY = 5;
constexpr std::int64_t MILLISECONDS_TO_NEGOTIATE = 15'000;

const PerWorld<Logger> signalrServiceLog{"SignalRService", 100};

/// Null unless the hub answered with an object.
Dict negotiateReplyOf(const HttpAnswer& answer) {
  if (!answer.failure.isNull() || answer.status >= 400) return nullptr;
  try {
    return parseJson(answer.text()).as<Dict>();
  } catch (const Error&) {
    return nullptr;
  }
}

Text withoutToken(const Dict& negotiateReply) {
  // The reply itself goes on to the settings with its token, so only a copy for the log is masked.
  Dict masked = negotiateReply.copy();
  masked.set("ConnectionToken", "***");
  return jsonText(masked);
}

}  // namespace

void SignalRService::postConstruct() {
  App::addEventListener(AppEvent::APP_CONFIG_CREATED, {this, &SignalRService::configCreated});
}

void SignalRService::configCreated() {
  url_ = StaticConfig->config->signalrURL();
  const Text policy = url_.substr(0, url_.find('/', url_.find("//") + 2)) + "/crossdomain.xml";
  signalrServiceLog->info("SignalRService: loading policy ", policy);
  HttpRequest{policy}.send();
}

// Connecting.

void SignalRService::connect(const Text& carrier) {
  // A new connection replaces a session that is still finishing. `negotiate` leaves the state
  // Disconnected, so a second call during it starts the negotiation over, while a call in any
  // later state raises its event at once.
  if (isFinishing()) stop();
  if (state_ != State::Disconnected) {
    if (!carrier.empty()) dispatcher_->dispatch(Event(carrier));
    return;
  }
  carrier_ = carrier;
  negotiate();
}

void SignalRService::negotiate() {
  cancelNegotiation();
  const Dict query{{"clientProtocol", CLIENT_PROTOCOL},
                   {"connectionData", CONNECTION_DATA},
                   {"_", World::current().clock().date().milliseconds}};
  HttpRequest request{.url = url_ + "negotiate", .query = query};
  request.timeout = MILLISECONDS_TO_NEGOTIATE;
  negotiation_ = request.send({this, &SignalRService::negotiated});
}

void SignalRService::cancelNegotiation() {
  if (negotiation_ && negotiation_->running()) negotiation_->cancel();
}

void SignalRService::negotiated(const HttpAnswer& answer) {
  const Dict reply = negotiateReplyOf(answer);
  if (!reply) {
    signalrServiceLog->warn("NEGOTIOATION FAILED");
    return lost();
  }
  signalrServiceLog->info("SETTINGS: ", withoutToken(reply));
  settings_ = make<SignalRSettings>(reply);
  settings_->url = url_;
  settings_->connectionData = CONNECTION_DATA;
  setState(State::Connecting);
  setUp(make<LongPollingConnection>(settings_));
}

void SignalRService::setUp(const Ref<ISignalRConnection>& transport) {
  transport_ = transport;
  transport->onConnectionStarted = {this, &SignalRService::onStarted};
  transport->onMessageReceived = {this, &SignalRService::onMessage};
  transport->onConnectioRetry = {this, [] { signalrServiceLog->info("ON RECONNECTING"); }};
  transport->onConnectioRestored = {this, &SignalRService::onRestored};
  transport->onConnectioLost = {this, &SignalRService::onLost};
  if (const auto socket = transport.as<WebSocketConnection>()) {
    socket->onSlowConnection = {this, [] { signalrServiceLog->info("ON SLOW CONNECTION"); }};
  }
  transport->connect();
  // Stamped for each transport, so one that replaces another has the full time to start.
  transportStartTime_ = World::now();
}

void SignalRService::setState(State state) {
  state_ = state;
  Stage& stage = World::current().stage();
  if (state == State::Disconnected) {
    stage.unlisten(DisplayEvent::FRAME, {this, &SignalRService::onFrame});
  } else {
    stage.listen(DisplayEvent::FRAME, {this, &SignalRService::onFrame});
  }
}

/// Drives a started transport, and is the watchdog of one that is starting.
void SignalRService::onFrame() {
  // The extra reference keeps the transport alive if a callback replaces `transport_` during the
  // update.
  if (state_ == State::Connected) return Ref(transport_)->update();
  const auto waited = static_cast<double>(World::now() - transportStartTime_);
  if (state_ != State::Connecting || waited < settings_->trasportConnectTimeout) return;
  if (transport_.is<WebSocketConnection>()) return setUp(make<LongPollingConnection>(settings_));
  transport_->stop();
  lost();
}

void SignalRService::onStarted() {
  setState(State::Connected);
  // The session is only being wound up: the requests left over go out, and no event tells the game
  // of a connection.
  if (isFinishing()) return sendPending();
  if (!carrier_.empty()) dispatcher_->dispatch(Event(carrier_));
}

void SignalRService::finish(const Finish& options) {
  if (isFinishing()) return;
  // There is nothing to wait for. Otherwise a pending leave, say, goes out on a new connection if
  // need be, and its confirmation ends the session before the 30 seconds are over; with
  // `mayHubCall` a hub call has to come first.
  if (pending_.empty() && !options.mayHubCall) return stop();
  mayHubCall_ = options.mayHubCall;
  finishing_ = callLater(SECONDS_TO_FINISH, {this, &SignalRService::finished});
  if (state_ == State::Disconnected) negotiate();
}

void SignalRService::finished() {
  forget();
  stop();
  dispatcher_->dispatch(Event(SignalREvents::FINISHED));
}

void SignalRService::stop() {
  finishing_.cancel();
  retry_.cancel();
  cancelNegotiation();
  setState(State::Disconnected);
  if (transport_) transport_->stop();
}

void SignalRService::onLost() {
  signalrServiceLog->warn("ON DISCONNECTED");
  if (state_ != State::Disconnected) lost();
}

void SignalRService::lost() {
  setState(State::Disconnected);
  if (!isFinishing()) return dispatcher_->dispatch(Event(SignalREvents::LOST));
  // While finishing, the game hears nothing of the loss. The hub is tried again after 5 seconds,
  // until `finishing_` runs out and `stop` cancels the retry.
  retry_ = callLater(SECONDS_TO_RETRY, {this, &SignalRService::negotiate});
}

// Invocations.

/// Of equal requests only the last is repeated: on a dead line the connection seems restored again
/// and again, and each time the game asks for the bracket.
void SignalRService::send(AbstractSignalrRequest request) {
  // Equal means the same method and argument text: a second GetTournament for 7 replaces the
  // first, while a LeaveTournament for 7 stays beside it.
  std::erase_if(pending_, [&](const auto& each) {
    return each.second.method == request.method && each.second.args[0] == request.args[0];
  });
  request.counter = nextCounter_++;
  // Stored before it is sent: a transport that is not connected drops the request, and this copy
  // is what can go out later.
  pending_.emplace(request.counter, request);
  if (transport_) transport_->send(request);
}

void SignalRService::sendPending() {
  for (const auto& [counter, request] : pending_) transport_->send(request);
}

void SignalRService::onRestored() {
  signalrServiceLog->info("ON RECONNECTED");
  // Must precede the event: the request that a listener sends in answer would otherwise be pending
  // already, and go out twice.
  sendPending();
  dispatcher_->dispatch(Event(SignalREvents::RECONNECTED));
}

// Hub calls.

void SignalRService::onMessage(const AbstractSignalrMessage& message) {
  if (message.isConfirm) {
    signalrServiceLog->info("onMessage: confirmed ", message.counter);
    pending_.erase(message.counter);
    if (isFinishing() && pending_.empty() && !mayHubCall_) finished();
  } else if (message.isPing) {
    signalrServiceLog->info("onMessage: got ping");
  }
  for (const HubCall& call : message.calls) dispatchResponse(call);
  // Cleared after the dispatch, in which a listener may answer the call with a leave. The
  // confirmation of that leave then finds the flag off and ends a finishing session.
  if (!message.calls.empty()) mayHubCall_ = false;
}

void SignalRService::dispatchResponse(const HubCall& call) {
  const Text key = call.key();
  signalrServiceLog->info("dispatchResponse: ", key);
  if (key == TournamentUpdateMessage::ID) {
    dispatcher_->dispatch(TournamentUpdateMessage(call.messageArguments));
  } else if (key == TournamentNotificationMessage::ID) {
    dispatcher_->dispatch(TournamentNotificationMessage(call.messageArguments));
  } else {
    // The error also leaves the loop in `onMessage`, so later calls of the same frame are not
    // dispatched. A new kind of hub call needs a branch above.
    throw Error("Unknown server message: " + key);
  }
  signalrServiceLog->info("onMessage: ", key, ": ", call.messageArguments);
}

}  // namespace bg
