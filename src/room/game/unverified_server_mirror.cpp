/*
 * Queues the game's stores and sends them one by one while the server keeps up. A store moves from
 * delayedStores_ to waitingDoStores_ when it is sent, and leaves that queue when its echo arrives
 * in gotStateChanged. State changes, the opponent's too, stay in unverifiedStateChanges_ until the
 * server reports them verified. Echoes and verifications make room, so both lead back to
 * checkDelayedStores. A timer looks separately for changes that have waited too long, and
 * rolledBack empties all three collections.
 */
#include "room/game/unverified_server_mirror.h"

#include "config/static_config.h"
#include "framework/errors/assertions.h"
#include "room/game/static_graphics.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Logger> unverifiedServerMirrorLog{"UnverifiedServerMirror", 10};
// Stays true once set, so an overload is traced once per world and not for each store held back.
const PerWorld<bool> wasOverloaded{false};

template <class Entry>
List<Value> keysOf(const List<Entry>& entries) {
  List<Value> keys = List<Value>::make();
  for (const Entry& entry : entries) keys.add(entry.key);
  return keys;
}

template <class Messages>
Text textOf(const Messages& messages) {
  return QDRJSON::logText(List<Value>(std::vector<Value>(messages.begin(), messages.end())));
}

}  // namespace

UnverifiedServerMirror::UnverifiedServerMirror(const Ref<Channel>& channel,
                                               const Ref<MessageDisplay>& display)
    : channel_(channel), opponentSlowMsg_(EnumMessage::OpponentNetworkIsSlow, display) {
  // A quarter of 15000 ms is 3750 ms, so the warning comes at most about that long after a change
  // is overdue.
  checkInterval_.start({this, &UnverifiedServerMirror::checkOpponentIsSlow},
                       WARN_UNVERIFIED_MILLIS / 4);
}

void UnverifiedServerMirror::calledMessage(const Record& message) {
  if (!message.is<API_DoStoreState>()) return channel_->send(message);
  delayedStores_.push_back(message.as<API_DoStoreState>());
  checkDelayedStores();
}

void UnverifiedServerMirror::checkDelayedStores() {
  if (delayedStores_.empty()) return;
  // With 10 stores not echoed, the eleventh stays queued until an echo brings the number down to
  // 9. A call sends one store at most.
  if (waitingDoStores_.size() >= MAX_DO_STORE ||
      unverifiedStateChanges_.size() >= MAX_UNVERIFIED_STATE_CHANGE) {
    if (std::exchange(*wasOverloaded, true)) return;
    return General::alwaysTrace(
        "ERROR! Overloaded the server with excesive doStoreState messages!!! We will delay sending "
        "until some messages are verified.",
        toString());
  }
  const API_DoStoreState store = delayedStores_.front();
  delayedStores_.pop_front();
  // Listed before it is sent, because removeEchoed matches an echo with the front of this queue.
  waitingDoStores_.push_back(store);
  unverifiedServerMirrorLog->info("Added to waitingDoStores", store);
  channel_->send(store);
}

void UnverifiedServerMirror::got_new_match(const Got_new_match&) {
  opponentSlowMsg_.close();
  rolledBack();
}

void UnverifiedServerMirror::gotStateChanged(const API_GotStateChanged& change) {
  // Counted before the echo is removed, so that checkDelayedStores sees the new total: with 49
  // unverified changes this one makes 50, and no held store goes out yet.
  addUnverified(change.msgNum, change);
  removeEchoed(change.serverEntries);
}

void UnverifiedServerMirror::removeEchoed(const List<ServerEntry>& entries) {
  if (entries.empty() || entries.first().storedByUserId != StaticConfig->my_user_id) return;
  // The echo of a store that rolledBack has dropped finds an empty queue and is ignored.
  if (waitingDoStores_.empty()) return;
  const API_DoStoreState store = waitingDoStores_.front();
  waitingDoStores_.pop_front();
  // Echoes come in the order of the stores, so the front must have the same keys. The values are
  // not compared.
  General::assertEqual(keysOf(store.userEntries), keysOf(entries));
  unverifiedServerMirrorLog->info("Removed from waitingDoStores:", store);
  checkDelayedStores();
}

void UnverifiedServerMirror::got_state_change_verified(const Got_state_change_verified& verified) {
  opponentSlowMsg_.close();
  // Erasing a number that is not in the map, for example after a rollback, does nothing.
  unverifiedStateChanges_.erase(verified.msgNum);
  checkDelayedStores();
}

void UnverifiedServerMirror::got_match_over_info(const Got_match_over_info& info) {
  opponentSlowMsg_.close();
  if (StaticGraphics->isGameInProgress()) {
    addUnverified(info.msgNum, info);
  } else {
    rolledBack();
  }
}

void UnverifiedServerMirror::addUnverified(std::int32_t msgNum, const Record& message) {
  UnverifiedEntry entry{message, {}};
  entry.insertedOn.setTime();
  // emplace keeps the first entry when the number is already there, and the assertion below
  // reports the duplicate.
  const bool isNew = unverifiedStateChanges_.emplace(msgNum, entry).second;
  StaticFunctions::assert_(isNew, "MyMap: key already exists! key=", msgNum);
  unverifiedServerMirrorLog->info("Added msgNum=", msgNum);
}

void UnverifiedServerMirror::rolledBack() {
  waitingDoStores_.clear();
  unverifiedStateChanges_.clear();
  delayedStores_.clear();
  unverifiedServerMirrorLog->info("Cleared data");
}

void UnverifiedServerMirror::checkOpponentIsSlow() {
  if (opponentSlowMsg_.isShowing()) return;
  const auto late = std::find_if(
      unverifiedStateChanges_.begin(), unverifiedStateChanges_.end(), [](const auto& change) {
        return change.second.insertedOn.milliPassed() > WARN_UNVERIFIED_MILLIS;
      });
  if (late == unverifiedStateChanges_.end()) return;
  unverifiedServerMirrorLog->info("Show warning opponentSlowMsg because of entry=",
                                  late->second.msg);
  opponentSlowMsg_.show();
}

void UnverifiedServerMirror::dispose() {
  // The timer stops first, so no check runs on the emptied object. channel_ is null afterwards, so
  // calledMessage must not be called any more.
  checkInterval_.clear();
  rolledBack();
  channel_ = nullptr;
}

Text UnverifiedServerMirror::toString() const {
  List<Value> unverified = List<Value>::make();
  for (const auto& [msgNum, entry] : unverifiedStateChanges_) unverified.add(entry.msg);
  return "UnverifiedServerMirror has:  waitingDoStores=" + textOf(waitingDoStores_) +
         " unverifiedStateChanges=" + textOf(unverified) +
         " delayedStores=" + textOf(delayedStores_);
}

}  // namespace bg
