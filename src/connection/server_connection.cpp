/*
 * Finds an address that answers and keeps a session going over successive transports. do_connect()
 * prepares the list of addresses and the first message; try_connect() takes one address at a time,
 * and a failure or an unanswered handshake leads to the next. Once gotConnectMsg() has run, a loss
 * goes to the listener instead, which may call do_connect() again with the session's id.
 * valueWriter_ belongs to the session and survives such a loss, while the connection state, the
 * transport and the saved objects are renewed.
 */
#include "connection/server_connection.h"

#include "app/debug/test_unit.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "connection/scheduler.h"
#include "connection/transport/all_our_vexel.h"
#include "connection/transport/my_long_polling.h"
#include "connection/transport/my_socket.h"
#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"
#include "framework/start_up.h"
#include "framework/texts.h"
#include "protocol/catalogue.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Logger> serverConnectionLog{"ServerConnection", 50};

// Also listed in isLoss(), so a disconnection for this reason leaves the session open to
// resumption.
constexpr const char* SILENCE = "We haven't heard from java for too long, so we try to reconnect";

/// Whether the session can be resumed after this reason of the server.
bool isLoss(const Text& reason) {
  return reason.isNull() || reason == "RED5_LOST_MSGS" || reason == SILENCE ||
         reason == "Closed socket: [AliveMessageClosed: exception=NULL]" ||
         reason.find("Red5-out-of-order-msg") != Text::npos;
}

/// The host of an address, by the server's rule: the path must not begin before the tenth
/// character.
Text hostOf(const Text& url) {
  // With "//" at index 5 the host starts at 7, and a slash at 20 gives 13 characters. A slash at 9
  // is too early, so the end becomes 10 and the slash stays in the result. Without "//" the start
  // is 2.
  constexpr std::size_t EARLIEST_END = 10;
  const std::size_t mark = url.find("//");
  const std::size_t start = mark == Text::npos ? 2 : mark + 2;
  std::size_t end = url.find('/', start + 1);
  if (end == Text::npos || end < EARLIEST_END) end = EARLIEST_END;
  return start < std::min(end, url.size()) ? url.substr(start, end - start) : "";
}

/// An entry of the list of servers.
struct Address {
  explicit Address(const Text& entry) {
    const List<Text> fields = StaticFunctions::split(entry, ':');
    General::assert_(fields.size() == 3, "Illegal connection-url:", entry);
    host = fields[0];
    port = General::string2Int(fields[1]);
    protocol = fields[2];
  }
  Text host;
  std::int32_t port;
  Text protocol;
};

}  // namespace

ServerConnection::ServerConnection(const Ref<Listener>& callback,
                                   const Ref<MessageDisplay>& mainGraphics)
    : callback_(callback), networkIsSlow_(EnumMessage::NetworkIsSlow, mainGraphics) {
  const Text delay = TestUnit::isActive(TestUnitsEnum::SLOW_JAVA) ? "1500-2000" : Text();
  delayToJava_ = make<ArtificialDelay>(delay);
  delayFromJava_ = make<ArtificialDelay>(delay);
  // Together with the frame handler below, this lets queued requests go out at the end of an error
  // zone or a frame. iOS_Reset() takes the handler out again, since it is bound to this object.
  ErrorHandler::shared->DO_AFTER_CATCH = {this, &ServerConnection::processingDone};
  World::current().frames().join(Frames::Phase::Draw, {this, &ServerConnection::frameEnded});
  ErrorHandler::shared->MAX_FREEZE_TIME_MILLI = MAX_FREEZE_MILLI_AFTER_JAVA_CONNECT;
}

void ServerConnection::initAll() {
  // In effect no limit; the constructor of a connection lowers it to 70 seconds.
  ErrorHandler::shared->MAX_FREEZE_TIME_MILLI = INT32_MAX;
  JavaScript::addCallback("vexelCallBack_onunloadEvent", {&*shared, &Shared::pageCloses});
}

void ServerConnection::Shared::pageCloses() {
  ErrorHandler::shared->didReportError = true;
  MyErrorHandler::shared->DISABLE_ERROR_HANDLER = true;
  KontAgent::shared->DISABLE_KONTAGENT = true;
  // Holds only connections with an open transport, since transportOpened() adds them and
  // transportClosed() removes them. They write their last message before unloadFunction runs.
  for (const auto& opened : all_opened_connections) {
    if (const auto connection = opened.lock()) connection->write(TopDoSendUnloadEvent{});
  }
  unloadFunction();
}

void ServerConnection::do_connect(const Text& server_urls, const Text& reconnectId,
                                  const XML_extra_args& extra_args) {
  // A call while a transport is open has no effect, so a caller that wants another server must
  // call reset() first.
  if (isUp_) return;
  General::assert_(!myConnection_, "myConnection must be null");
  forgetPass();
  const List<Text> urls = StaticFunctions::split(server_urls, ',');
  server_urls_.assign(urls.begin(), urls.end());
  // Starts at 1 because the first address is tried right away; the warm-up is for polling
  // addresses further down the list.
  for (std::size_t i = 1; i < urls.size(); ++i) {
    if (urls[i].find(":polling") != Text::npos) scheduleWarmUp(urls[i]);
  }

  std::int32_t sessionId = -1;
  if (reconnectId.isNull()) {
    // What was queued for a session that could not begin yet waits for the next attempt.
    const bool isWaiting = valueWriter_ && valueWriter_->getCurrAckNum() == 0;
    if (!isWaiting) valueWriter_ = make<ValueWriter>(static_cast<ValueWriter::Line&>(*this));
    brokenAt_.reset();
  } else {
    const List<Text> parts = StaticFunctions::split(reconnectId, '`');
    // The id has two parts with a backtick between them, and the second is the number of the
    // session. A new session sends -1.
    General::assert_(parts.size() == 2, "Illegal connection id", parts.size());
    try_reconnect_to_connection_id_ = reconnectId;
    sessionId = General::string2Int(parts[1]);
    // Try the last reachable server first.
    const auto last =
        std::find(server_urls_.begin(), server_urls_.end(), connectedToIpPortProtocol_);
    // Moves that address to the front and keeps the order of the others: A, B, C with C as the
    // last becomes C, A, B. This works because forgetPass() leaves connectedToIpPortProtocol_
    // alone.
    if (last != server_urls_.end()) std::rotate(server_urls_.begin(), last, last + 1);
  }
  // Kept for the whole pass, so each address that opens gets the same handshake.
  firstMessage_ =
      TopDoConnect{.url = hostOf(shared->vexel_url),
                   .userId = extra_args.user_id,
                   .issuedOn = extra_args.issued_on,
                   .can_reconnect_after_seconds = extra_args.can_reconnect_after_seconds,
                   .wait_before_close_seconds = extra_args.wait_before_close_seconds,
                   .md5 = extra_args.md5,
                   .version = StaticFunctions::QUENDARI_REVISION_NUMBER,
                   .sessionId = sessionId,
                   .isReconnecting = !reconnectId.isNull(),
                   .compilationNum = Catalogue::COMPILATION_NUMBER,
                   .capabilitiesServerString = World::current().device().description()};
  try_connect();
}

// Clears what belongs to one pass over the addresses. valueWriter_ and brokenAt_ stay, since a
// resumed session still needs them.
void ServerConnection::forgetPass() {
  server_urls_.clear();
  try_reconnect_to_connection_id_ = nullptr;
  connectedToServerIP_ = nullptr;
  firstMessage_.reset();
  lostConnectionInterval_.clear();
  did_attempt_connect_ = false;
  called_got_connected_ = false;
  transportClosed();
}

void ServerConnection::try_connect() {
  // Dropped before the listener hears of the failure, because do_connect() requires that there is
  // no connection.
  myConnection_ = nullptr;
  if (server_urls_.empty()) {
    if (const auto callback = callback_.lock()) callback->got_could_not_connect();
    return;
  }
  connectedToIpPortProtocol_ = server_urls_.front();
  server_urls_.pop_front();
  const Address address(connectedToIpPortProtocol_);
  General::assert_(address.host.find(';') == Text::npos,
                   "Not red5 or Illegal tunnel params=", address.host);
  serverConnectionLog->info("Trying ", connectedToIpPortProtocol_);
  connectedToServerIP_ = address.host;
  connectedToProtocol_ = address.protocol;
  // Must be set before a transport is created: long polling reports its outcome inside this call,
  // and connectHandler() ignores an outcome without this flag.
  did_attempt_connect_ = true;
  // A new state for each attempt is what lets connectHandler() tell a late outcome of an earlier
  // one.
  connState_ =
      make<ConnectionState>(ConnectionState::Owner{{this, &ServerConnection::connectHandler},
                                                   {this, &ServerConnection::dataHandler},
                                                   {this, &ServerConnection::linkBroke}});
  if (isMySocket()) {
    myConnection_ =
        make<MySocket>(connState_, address.host, address.port, patience(Socket::CONNECT_TIMEOUT));
  } else if (isLongPolling()) {
    // No connection is opened, so the outcome is known at once. This may start the next attempt.
    if (!takePollSlot()) return connState_->my_connected(false, "There is no free poll slot");
    myConnection_ =
        make<MyLongPolling>(connState_, address.host, address.port, firstMessage_->userId);
    // Comes after the assignment of myConnection_, since success leads to the handshake being
    // written.
    connState_->my_connected(true, "long polling");
  } else {
    throw Error("Illegal protocol=" + address.protocol);
  }
}

/// How long to wait for the current address, first for a connection, then for an answer. Many
/// networks drop what is sent to a game server's port, so a silent socket is soon left for the next
/// address.
std::int32_t ServerConnection::patience(std::int32_t usual) const {
  // With more addresses left, a socket gets 6 seconds to connect and then 6 more to answer. The
  // last address gets the usual times, which for the answer is 40 seconds.
  return isMySocket() && !server_urls_.empty() ? LEAVE_SOCKET_AFTER_MILLI : usual;
}

void ServerConnection::connectHandler(const Ref<ConnectionState>& state, bool succeeded) {
  // The state is compared when the delay is over, not before it, as a new attempt may have begun
  // meanwhile. While the transport is up, a failure means that it broke; otherwise the exchanged
  // flag lets only the first outcome of an attempt count.
  delayFromJava_->delayAction({this, [this, state, succeeded] {
                                 if (state != connState_) return;  // from an earlier attempt
                                 if (isUp_) {
                                   if (!succeeded) disconnected();
                                 } else if (std::exchange(did_attempt_connect_, false)) {
                                   succeeded ? transportOpened() : try_connect();
                                 }
                               }});
}

void ServerConnection::transportOpened() {
  isUp_ = true;
  // Counts the opening as a sign of life, so isStale() does not judge by the time of the previous
  // connection.
  lastHeardDate_ = World::current().clock().date().milliseconds;
  savedObjectsMap_ = make<SavedObjectsMap>();
  shared->all_opened_connections.push_back(this);
  handshake_.start({this, &ServerConnection::gotNoAnswer}, patience(RECONNECT_AFTER_MILLI));
  serverConnectionLog->info("Handshake with ", connectedToIpPortProtocol_, *firstMessage_);
  valueWriter_->writeDoConnect(*firstMessage_);
}

// Also called through forgetPass() when nothing is open, so each step must do no harm when
// repeated. The check for a lost connection is not stopped here but in forgetPass().
void ServerConnection::transportClosed() {
  isUp_ = false;
  std::erase_if(shared->all_opened_connections,
                [this](const auto& opened) { return opened.gone() || opened.lock() == this; });
  handshake_.clear();
  keepAlive_.clear();
  lastGotAlive_.clearTime();
  networkIsSlow_.close();
}

void ServerConnection::gotNoAnswer() {
  serverConnectionLog->warn("No answer to the handshake from ", connectedToIpPortProtocol_);
  disconnected();
}

void ServerConnection::gotConnectMsg(const Text& reconnectId) {
  General::assert_(!called_got_connected_, "already called called_got_connected");
  called_got_connected_ = true;
  try_reconnect_to_connection_id_ = reconnectId;
  // Without this the handshake timer would later disconnect a session that was answered.
  handshake_.clear();
  lostConnectionInterval_.start({this, &ServerConnection::checkLostConnection}, CHECK_RECONNECT);
  if (!isLongPolling()) {
    keepAlive_.start({this, &ServerConnection::sendAliveMessage}, VEXEL_SEND_ALIVE_EVERY_MILLI);
  }
  // Last, so that the listener finds the session fully set up.
  if (const auto callback = callback_.lock()) callback->got_connected(reconnectId);
}

void ServerConnection::disconnected(const Text& reason) {
  if (!isUp_) return;
  serverConnectionLog->warn("disconnected reason=", reason);
  debug_lastDisconnectedOn_.setTime();
  // Read before it is cleared, because it decides below between trying the next address and
  // telling the listener.
  const bool wasEstablished = std::exchange(called_got_connected_, false);
  // Clears isUp_ before the transport is closed, so a further report of the break returns at the
  // top of disconnected() or linkBroke().
  transportClosed();
  connState_->closeConnection(std::exchange(myConnection_, nullptr), reason);

  const auto callback = callback_.lock();
  if (!isLoss(reason)) {
    MyErrorHandler::sendReport("Server closed connection because=" + reason);
    if (callback) callback->got_connection_closed(reason);
  } else if (!wasEstablished) {
    try_connect();
  } else if (callback) {
    callback->got_connection_lost();
  }
}

void ServerConnection::linkBroke(const Text& why) {
  if (!isUp_) return;
  ErrorLog::log("The server's messages cannot be read: ", why);
  // After a resumption the server resends only its answer and what could not be read.
  const std::int32_t place = valueWriter_->getCurrAckNum();
  // If reading broke at 41 received messages and the resumed connection breaks at 41 or 42, the
  // same message is to blame, and another resumption would fail likewise. From 43 on there was
  // progress, so it counts as a new loss.
  const bool isAgain = isReconnecting() && brokenAt_ && place <= *brokenAt_ + 1;
  brokenAt_ = place;
  // The text is not among the reasons in isLoss(), so it ends the session; a null reason allows a
  // resumption.
  disconnected(isAgain ? Text("The server's messages cannot be read: " + why) : Text());
}

void ServerConnection::reset() {
  // Without a transport nothing is dropped, so requests queued for a session that has not begun
  // survive.
  if (myConnection_) letGo();
}

void ServerConnection::letGo() {
  if (connState_) connState_->close();
  if (myConnection_) std::exchange(myConnection_, nullptr)->closeConnection();
  // Ends the session on this side, which a mere loss of the transport does not do.
  valueWriter_ = nullptr;
  forgetPass();
}

void ServerConnection::iOS_Reset() {
  letGo();
  Scheduler::iOS_Reset();
  delayToJava_ = delayFromJava_ = make<ArtificialDelay>(nullptr);
  if (writeToSharedObj_) writeToSharedObj_->clear();
  all_channels_.clear();
  callback_ = nullptr;
  ErrorHandler::shared->DO_AFTER_CATCH = {};
}

bool ServerConnection::takePollSlot() {
  if (AllOurVexel::getNextAvailableId() < 0) return false;
  // Renewal starts with the first slot taken and is not started twice, however often attempts and
  // warm-ups ask.
  if (!writeToSharedObj_) {
    writeToSharedObj_.emplace("writeToSharedObj")
        .start({this, [] { AllOurVexel::renew(); }}, AllOurVexel::RENEW_MILLI);
  }
  return true;
}

void ServerConnection::scheduleWarmUp(const Text& entry) {
  const auto warmUp = [this, entry] {
    takePollSlot();
    const Address address(entry);
    const Text url = MyLongPolling::getTargetIP(address.host, address.port) + "crossdomain.xml";
    // Success and failure are both just logged, so a warm-up never affects the current connection.
    const auto noteWarmUp = [](const LoadEvent& event) {
      serverConnectionLog->info("Warmed up: ", event.toString());
    };
    const RT3_Loader::Handler note{this, noteWarmUp};
    for (int i = 0; i < 2; ++i) RT3_Loader::sendToURL(Dict::make(), "GET", url, {note, note, {}});
  };
  ErrorHandler::myTimeout("establishLongPolling", {this, warmUp}, DELAY_ESTABLISH_SECONDS * 1000);
}

bool ServerConnection::isStale() const {
  return World::current().clock().date().milliseconds - lastHeardDate_ > RECONNECT_AFTER_MILLI;
}

void ServerConnection::sendAliveMessage() {
  // The timer fires every 30 seconds, but the message is left out if something was sent in the
  // last 15. In spite of its name, debug_lastSentOn_ therefore steers behavior.
  if (debug_lastSentOn_.havePassed(VEXEL_SEND_ALIVE_IF_QUITE_FOR_MILLI)) {
    send(encode(TopAliveMessage{}));
  }
}

void ServerConnection::checkLostConnection() {
  // Must precede setTime(), since it measures the gap since the previous run.
  warnLateTimers();
  lastRanCheckLostConnection_.setTime();
  if (!lastGotAlive_.havePassed(WARN_NETWORK_IS_SLOW)) return;
  networkIsSlow_.show();
  const std::int64_t sinceFreeze = World::now() - ErrorHandler::shared->LAST_FROZE_ON;
  // The check runs every 5 seconds, so a silence of 40 seconds is noticed up to 5 seconds late.
  // After a freeze it waits 3 seconds more, as the app may not yet have handled what arrived
  // meanwhile.
  if (called_got_connected_ && lastGotAlive_.havePassed(RECONNECT_AFTER_MILLI) &&
      sinceFreeze > WAIT_AFTER_FREEZE_MILLI) {
    disconnected(SILENCE);
  }
}

void ServerConnection::warnLateTimers() const {
  // The limit of 15 seconds equals three periods of the check, so a slight delay is not logged.
  if (lastRanCheckLostConnection_.havePassed(WARN_TIMERS_MILLI)) {
    serverConnectionLog->warn("Timers are not running as scheduled! Maybe System.pause()?");
  }
}

}  // namespace bg
