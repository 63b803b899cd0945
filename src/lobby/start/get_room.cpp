/*
 * Asks the server for a location's room and calls the success handler once a room record is
 * available. Each attempt listens for success, failure and a missing answer, and the last two
 * share one path that retries after a pause. When the attempts run out, an older room record still
 * counts as success, and without one an error is raised. One request runs at a time, since a new
 * one first drops the old.
 */
#include "lobby/start/get_room.h"

#include "app/services/factory.h"
#include "config/static_config.h"
#include "framework/errors/my_error_handler.h"

namespace bg {

namespace {

constexpr std::int32_t MAX_ATTEMPTS = 3;
constexpr double RETRY_SECONDS = 5;

const PerWorld<Logger> getRoomLog{"GetRoom", 30};
const PerWorld<GetRoom> theGetRoom{};

}  // namespace

Ref<GetRoom> GetRoom::getInstance() {
  return &*theGetRoom;
}

void GetRoom::getRoom(std::int32_t locationId, const Callback<>& successHandler,
                      bool isTournament) {
  const Ref<AppConfig> config = StaticConfig->config;
  getRoomLog->info("getRoom, locationId=", locationId, ", config.roomupdate=", config->roomupdate);
  dispose();
  if (!config->roomupdate) return successHandler();
  successHandler_ = successHandler;
  location_ = isTournament ? Ref<Level>(config->getTournamentLocationByID(locationId))
                           : Level::getLevel(locationId);
  attempts_ = 0;
  attempt();
}

void GetRoom::attempt() {
  ++attempts_;
  service()->listen(BGLoaderEvent::GET_ROOM_SUCCESS, {this, &GetRoom::onSuccess});
  service()->listen(BGLoaderEvent::GET_ROOM_FAIL, {this, &GetRoom::onFail});
  answer_->begin({this, &GetRoom::onFail});
  service()->getRoom(location_->id);
}

void GetRoom::onSuccess(const BGLoaderEvent& result) {
  // A late answer may be about the location of an earlier start.
  if (result.request && result.request["locationId"] != Value(location_->id)) return;
  const Value room = result.data["room"];
  // An answer without a room is good enough if the location already has one; otherwise it counts
  // as a failed attempt.
  if (!room.isDict()) return location_->room ? succeed() : onFail();
  if (!location_->room) location_->room = make<XML_room>();
  location_->room->update(room);
  succeed();
}

void GetRoom::onFail() {
  // Listeners and wait go before the retry, which sets them up anew, so one attempt cannot fail
  // twice.
  stopWaiting();
  // With three attempts there are at most two retries, each five seconds after a failure.
  if (attempts_ < MAX_ATTEMPTS) {
    retry_ = callLater(RETRY_SECONDS, {this, &GetRoom::attempt});
    return;
  }
  MyErrorHandler::sendReport("failed to get room", MyErrorHandler::REPORT, false);
  if (location_->room) return succeed();
  MyErrorHandler::throwError("failed to get room, and no room exist (oops error)");
}

void GetRoom::succeed() {
  // The handler is copied because disposing clears the field. It runs last, so it may start a new
  // request without having it wiped.
  const Callback<> handler = successHandler_;
  dispose();
  handler();
}

void GetRoom::stopWaiting() {
  answer_->end();
  service()->unlisten(BGLoaderEvent::GET_ROOM_SUCCESS, {this, &GetRoom::onSuccess});
  service()->unlisten(BGLoaderEvent::GET_ROOM_FAIL, {this, &GetRoom::onFail});
}

void GetRoom::dispose() {
  stopWaiting();
  // A retry left pending would run with the location already cleared.
  retry_.cancel();
  successHandler_ = nullptr;
  location_ = nullptr;
}

}  // namespace bg
