/*
 * Decides what follows when the connection reports success, failure or loss, and tells the room
 * client when there is no way back. got_connected() stores the session's id in target_, so a later
 * do_connect() resumes that session instead of opening a new one. After a loss, connectSoon()
 * schedules one attempt at a time, and each failed attempt returns through
 * got_could_not_connect(). lost_connection_on_ tells a first connection from a resumption in these
 * callbacks.
 */
#include "connection/server_connection_listener.h"

#include "app/debug/test_unit.h"
#include "app/services/cookie.h"
#include "app/services/kont_agent.h"
#include "framework/logs/logger.h"
#include "framework/texts.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {
const PerWorld<Logger> serverConnectionListenerLog{"ServerConnectionListenerImpl", 50};
}

ServerConnectionListenerImpl::ServerConnectionListenerImpl(const Target& target,
                                                           const Ref<RoomClient>& mainGraphics)
    : target_(target),
      mainGraphics_(mainGraphics),
      serverConnection_(make<ServerConnection>(Ref<Listener>(this), mainGraphics)),
      connectionLost_(EnumMessage::ConnectionLost, mainGraphics) {}

void ServerConnectionListenerImpl::created() {
  do_connect();
}

void ServerConnectionListenerImpl::reset(const Target& target,
                                         const Ref<RoomClient>& mainGraphics) {
  target_ = target;
  mainGraphics_ = mainGraphics;
  // Needed before do_connect(), which the connection ignores while it is up. It also cancels a
  // pending retry.
  closeConnection();
  do_connect();
}

void ServerConnectionListenerImpl::closeConnection() {
  attemptToConnect_.clear();
  serverConnection_->reset();
}

void ServerConnectionListenerImpl::AppReset() {
  attemptToConnect_.clear();
  serverConnection_->iOS_Reset();
  mainGraphics_ = nullptr;
}

void ServerConnectionListenerImpl::do_connect() {
  serverConnection_->do_connect(target_.all_java_ips, target_.connection_id, target_.extra_args);
}

void ServerConnectionListenerImpl::got_connected(const Text& reconnectId) {
  attemptToConnect_.clear();
  connectionLost_.close();
  target_.connection_id = reconnectId;
  // Set once and not renewed by a resumption, so the minimum time in got_connection_lost() counts
  // from the first connection.
  if (!connected_on_.isTimeSet()) connected_on_.setTime();

  const bool isPolling = serverConnection_->isLongPolling();
  const char* protocol = isPolling ? "LongPolling" : "Socket";
  if (lost_connection_on_.isTimeSet()) {
    lost_connection_on_.clearTime();
    retry_count_ = 0;
    return KontAgent::trackEvent("Got Connected Again", protocol);
  }
  const Text& urls = target_.all_java_ips;
  // One comma means two addresses. The time is stored only if polling was reached on a first
  // connection with such a list; a resumption has returned above.
  if (isPolling && std::count(urls.begin(), urls.end(), ',') == 1) {
    Cookie::write(Cookie::POLL, World::current().clock().date().milliseconds);
  }
  KontAgent::trackEvent("Got Connected", protocol);
}

void ServerConnectionListenerImpl::got_could_not_connect() {
  // No loss is on record, so this was a first connection, and it is not retried.
  if (!lost_connection_on_.isTimeSet()) {
    connectionLost_.close();
    if (const auto client = mainGraphics_.lock()) client->got_could_not_connect();
  } else if (retry_count_ > MAX_RETRY_COUNT) {
    got_connection_closed("got_connection_lost, tried to reconnect " +
                          std::to_string(retry_count_) + " times, but couldn't reconnect");
  } else {
    connectSoon();
  }
}

void ServerConnectionListenerImpl::got_connection_lost() {
  const XML_extra_args& limits = target_.extra_args;
  // 0 seconds do not mean "at once": with them the server forbids any return.
  if (limits.can_reconnect_after_seconds <= 0 || limits.wait_before_close_seconds <= 0) {
    return got_connection_closed(
        "got_connection_lost and cannot reconnect because either can_reconnect_after_seconds or "
        "wait_before_close_seconds are below 0");
  }
  // connectSoon() measures from this time, and got_could_not_connect() needs it to see that a
  // session is being resumed.
  lost_connection_on_.setTime();
  // With a limit of 10 seconds, a loss after 8 ends the session, while one after 10 is retried.
  if (connected_on_.secondsPassed() < limits.can_reconnect_after_seconds) {
    return got_connection_closed(
        "got_connection_lost, and it is too soon after we connected, so we can't reconnect");
  }
  connectionLost_.show();
  connectSoon();
}

void ServerConnectionListenerImpl::connectSoon() {
  std::int32_t pause =
      StaticFunctions::random(RETRY_INTERVAL_FROM_SECONDS * 1000, RETRY_INTERVAL_TO_SECONDS * 1000);
  if (TestUnit::isActive(TestUnitsEnum::CLOSE_CONNECTION)) {
    TestUnit::setActive(TestUnitsEnum::CLOSE_CONNECTION, false);
    pause = 20000;
  }
  const std::int64_t lostFor = lost_connection_on_.secondsPassed();
  const double pauseSeconds = pause / 1000.0;
  const double answered = static_cast<double>(lostFor) + pauseSeconds + RETRY_CONNECTION_EXTRA_TIME;
  // Gives up if the answer could come too late. Lost 20 seconds ago, with a pause of 3 and 2 for
  // the attempt, makes 25: a server that waits 25 seconds is no longer tried, one that waits 26
  // is.
  if (answered >= target_.extra_args.wait_before_close_seconds) {
    return got_connection_closed(
        "got_connection_lost, tried to reconnect " + std::to_string(retry_count_) +
        " times, but by now the server closed the connection because " + std::to_string(lostFor) +
        " seconds passed, and we should have attempted reconnect after " +
        numberText(pauseSeconds) + " seconds, and it might take as much as " +
        std::to_string(RETRY_CONNECTION_EXTRA_TIME) + " seconds to reconnect");
  }
  // Raised only once an attempt is really scheduled, so the message above names the attempts
  // already made.
  ++retry_count_;
  serverConnectionListenerLog->info("We will try to reconnect for the ", retry_count_,
                                    "th time in ", pause, " milliseconds");
  attemptToConnect_.start({this, &ServerConnectionListenerImpl::do_connect}, pause);
}

// Called by the connection and also by the methods above when they give up, so the client learns
// of either end in the same way.
void ServerConnectionListenerImpl::got_connection_closed(const Text& reason) {
  serverConnectionListenerLog->warn("got_connection_closed reason=", reason);
  connectionLost_.close();
  if (const auto client = mainGraphics_.lock()) client->got_connection_closed(reason);
}

}  // namespace bg
