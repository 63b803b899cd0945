/*
 * Delivers events to the registered listeners and remembers which tables and users have been
 * announced. pass checks an event against that memory first, then calls the listeners one after
 * another. Listeners are held weakly, so being registered does not keep one alive.
 */
#include "room/client/room_listeners.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "room/client/events.h"

#include <algorithm>

namespace bg {

namespace {

// ADDED requires that the object is not yet known, and the other change types require that it is.
// A second ADDED for one table therefore fails the assertion, as does a REMOVED for a table that
// was never added.
void followChange(std::unordered_set<Ref<Object>>& known, const Ref<Object>& changed,
                  EnumChangeType type, const Record& event) {
  StaticFunctions::assert_(known.size() <= RoomListeners::MAX_DIC_SIZE,
                           "relevantDictionary got bigger than", RoomListeners::MAX_DIC_SIZE);
  StaticFunctions::assert_(known.contains(changed) == (type != EnumChangeType::ADDED),
                           "Illegal changeType in event=", event);
  if (type == EnumChangeType::ADDED) known.insert(changed);
  if (type == EnumChangeType::REMOVED) known.erase(changed);
}

}  // namespace

bool RoomListeners::add(const Ref<RoomGraphicsI>& listener) {
  if (contains(listener)) return false;
  listeners_.emplace_back(listener);
  return true;
}

void RoomListeners::remove(const Ref<RoomGraphicsI>& listener) {
  std::erase_if(listeners_, [&](const auto& other) { return other.same(listener); });
}

bool RoomListeners::contains(const Weak<RoomGraphicsI>& listener) const {
  return std::any_of(listeners_.begin(), listeners_.end(),
                     [&](const auto& other) { return other.same(listener); });
}

void RoomListeners::pass(const Record& event) {
  follow(event);
  const bool isOfServer = event.type().id != 0;
  // The loop runs over a copy, because a listener may add or remove listeners while it is being
  // called. The check against the current list then skips those that were removed or destroyed in
  // the meantime.
  const auto listeners = listeners_;
  for (const Weak<RoomGraphicsI>& each : listeners) {
    const Ref<RoomGraphicsI> listener = each.lock();
    if (!listener || !contains(each)) continue;
    const std::string suffix = isOfServer ? "" : "-" + std::string(event.type().name);
    ErrorHandler::catchErrors(listener->getName() + suffix, [&] { listener->passEvent(event); });
  }
}

void RoomListeners::follow(const Record& event) {
  // Sent on entering as well as on leaving, so the next room starts with no known tables.
  if (event.is<GotConnectedToRoom>()) {
    tables_.clear();
  } else if (event.is<GotConnectedToGame>()) {
    users_.clear();
  } else if (event.is<GotTableChanged>()) {
    const auto& change = event.as<GotTableChanged>();
    followChange(tables_, change.table, change.changeType, event);
  } else if (event.is<GotUserChanged>()) {
    const auto& change = event.as<GotUserChanged>();
    followChange(users_, change.user, change.changeType, event);
  }
}

}  // namespace bg
