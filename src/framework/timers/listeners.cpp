/*
 * Keeps a registry, keyed by dispatcher address, of the listeners added through
 * myAddEventListener. Each listener is stored beside a wrapper that runs it inside an error zone;
 * the dispatcher only sees the wrapper, so removal looks up the caller's listener and unlistens
 * its wrapper. When the last listener of a dispatcher goes, its entry goes too, and if the
 * dispatcher is an RT3_Timer it is retired. The timeout and interval functions build on this: they
 * register a tick listener, start the timer, and clear it by stopping it first and then removing
 * its listeners.
 */
#include "framework/timers/listeners.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/texts.h"
#include "runtime/display/display_object.h"

#include <algorithm>
#include <map>
#include <vector>

namespace bg {

namespace {

using Listener = EventDispatcher::Listener;

struct Heard {
  Listener listener;
  Listener wrapped;  // what the dispatcher calls
};

struct DispatcherInfo {
  Text name;
  Weak<EventDispatcher> dispatcher;
  // Null for other dispatchers, which the entry holds only weakly.
  Ref<RT3_Timer> timer;  // a timer lives as long as it has a listener
  std::map<std::string, std::vector<Heard>, std::less<>> listeners;
};

struct ListenerRegistry {
  // Makes listenersLog the live content of this log, so its text is built from the registry
  // itself.
  ListenerRegistry() { all.live(&RT3_vs_RT2::listenersLog); }
  // An entry's weak reference keeps the dispatcher's address from being reused.
  std::map<const EventDispatcher*, DispatcherInfo> dispatchers;
  Logger all{"ALL_EVENT_LISTENERS", 10};
  Logger added{"addEventListener", 10};
  Logger multiple{"MultipleEventListeners", 10};
};
const PerWorld<ListenerRegistry> listenerRegistry{};

/// The entry of a dispatcher; null when it has no listeners.
DispatcherInfo* findDispatcher(const Text& dispatcherName, const EventDispatcher* dispatcher) {
  const auto found = listenerRegistry->dispatchers.find(dispatcher);
  if (found == listenerRegistry->dispatchers.end()) return nullptr;
  const Text& known = found->second.name;
  // A null name skips the check, which lets myHasEventListener look up a dispatcher without
  // knowing its name.
  StaticFunctions::assert_(
      dispatcherName.isNull() || dispatcherName == known,
      "getDispatcherInfo: You used the same dispatcher with different dispatcherName! dispatcher=",
      found->second.dispatcher.lock(), " new dispatcherName=", dispatcherName,
      " old dispatcherName=", known);
  return &found->second;
}

// The dispatcher must have an entry, since an empty node has no mapped value. Pointers to its
// DispatcherInfo are invalid afterwards. The extracted node holds the timer's Ref until this
// function returns, so the timer is still there for deleteTimer.
void forget(const EventDispatcher* dispatcher) {
  const auto node = listenerRegistry->dispatchers.extract(dispatcher);
  if (node.mapped().timer) node.mapped().timer->deleteTimer();
}

// Compares with the caller's listener, as the wrapper is created here and callers never see it.
auto findListener(std::vector<Heard>& listeners, const Listener& listener) {
  return std::find_if(listeners.begin(), listeners.end(),
                      [&](const Heard& heard) { return heard.listener == listener; });
}

/// Drops the listeners whose object is destroyed.
void dropDead(EventDispatcher& dispatcher, std::string_view type, std::vector<Heard>& listeners) {
  std::erase_if(listeners, [&](const Heard& heard) {
    // The wrapper leaves the dispatcher in the same pass as its record; once the record is erased,
    // nothing here could name it for unlisten.
    if (heard.listener.dead()) dispatcher.unlisten(type, heard.wrapped);
    return heard.listener.dead();
  });
}

Ref<RT3_Timer> startTimer(const Text& zoneName, const RT3_vs_RT2::TimerCallback& func,
                          std::int32_t milliseconds, std::int32_t repeatCount) {
  const auto timer = make<RT3_Timer>(zoneName, milliseconds, repeatCount);
  // The tick holds a plain pointer because a Ref would make the timer own itself through its own
  // listener. The registry entry keeps the timer alive instead.
  const auto tick = [zoneName, func, self = timer.get()] {
    // A one-shot timer is cleared before func runs, so func already sees removed() as true and may
    // start a new timer under the same name. A repeating timer ends here once the object of its
    // callback is gone.
    if (self->repeatCount() == 1 || func.dead()) {
      RT3_vs_RT2::unwrappedClearInterval(zoneName, self);
    }
    func(*self);
  };
  RT3_vs_RT2::myAddEventListener(zoneName, timer, Timer::TICK, {timer, tick});
  timer->start();
  return timer;
}

}  // namespace

namespace RT3_vs_RT2 {

void myAddEventListener(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher,
                        std::string_view type, const Listener& listener) {
  StaticFunctions::assert_(!type.empty(), "eventListener type must be non null and not empty",
                           "your type was: ", type);
  listenerRegistry->added.info(dispatcherName, " added ", type);
  // Entries of destroyed dispatchers stay in the map until the next listener is added, to
  // whichever dispatcher; this sweep keeps them from piling up.
  std::erase_if(listenerRegistry->dispatchers,
                [](const auto& entry) { return entry.second.dispatcher.gone(); });

  DispatcherInfo* info = findDispatcher(dispatcherName, dispatcher.get());
  if (info == nullptr) {
    const auto timer = dispatcher.as<RT3_Timer>();
    // Checked only for a new entry: retiring a timer also removes its entry, so a retired timer
    // always arrives here without one.
    if (timer) timer->assertUsable();
    info = &listenerRegistry->dispatchers[dispatcher.get()];
    info->name = dispatcherName;
    info->dispatcher = dispatcher;
    info->timer = timer;
  }
  std::vector<Heard>& listeners = info->listeners[std::string(type)];
  // Runs before the two checks below, so that dead listeners count neither as a second listener
  // nor as a duplicate.
  dropDead(*dispatcher, type, listeners);
  if (!listeners.empty()) {
    listenerRegistry->multiple.info(dispatcherName, " already had a listener for type=", type);
  }
  StaticFunctions::assert_(findListener(listeners, listener) == listeners.end(),
                           "myAddEventListener: you added the same listener twice! dispatcherName=",
                           dispatcherName, " type=", type);

  const Text zoneName = dispatcherName + " for event " + std::string(type);
  // The wrapper belongs to the dispatcher, not to the listener's object, so it can still be called
  // after that object is destroyed; hence the dead() test. For the name "menu" and the type
  // "click" the zone is "menu for event click".
  const Listener wrapped{dispatcher, [zoneName, listener](Event& event) {
                           if (listener.dead()) return;
                           ErrorHandler::catchErrors(
                               zoneName, [&] { listener(event); }, valuesOf(event.type()));
                         }};
  listeners.push_back({listener, wrapped});
  dispatcher->listen(type, wrapped);
}

bool myHasAnyEventListener(const EventDispatcher& dispatcher) {
  // Tells whether there is an entry. Listeners whose object is destroyed still count until
  // dropDead removes them.
  return listenerRegistry->dispatchers.contains(&dispatcher);
}

bool myHasEventListener(const EventDispatcher& dispatcher, std::string_view type,
                        const Listener& listener) {
  DispatcherInfo* info = findDispatcher(nullptr, &dispatcher);
  if (info == nullptr) return false;
  const auto listeners = info->listeners.find(type);
  return listeners != info->listeners.end() &&
         findListener(listeners->second, listener) != listeners->second.end();
}

void myRemoveEventListener(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher,
                           std::string_view type, const Listener& listener) {
  DispatcherInfo* info = findDispatcher(dispatcherName, dispatcher.get());
  const auto assertThere = [&](bool isThere, const char* name) {
    StaticFunctions::assert_(isThere, name, "dispatcherName=", dispatcherName,
                             " dispatcher=", dispatcher, " type=", type);
  };
  assertThere(info != nullptr && info->listeners.contains(type), "Type does not exist");
  const auto listeners = info->listeners.find(type);
  const auto found = findListener(listeners->second, listener);
  assertThere(found != listeners->second.end(), "Listener does not exist");

  // Must come before the erase, which destroys the record holding the wrapper.
  dispatcher->unlisten(type, found->wrapped);
  listeners->second.erase(found);
  // Empty types are erased so that an empty map means no listeners are left. Removing the only
  // TICK listener of a timer thus empties the map and retires the timer through forget.
  if (listeners->second.empty()) info->listeners.erase(listeners);
  if (info->listeners.empty()) forget(dispatcher.get());
}

void myRemoveAllEventListeners(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher) {
  const DispatcherInfo* info = findDispatcher(dispatcherName, dispatcher.get());
  // Without an entry there is nothing to do, so a repeated call has no effect.
  if (info == nullptr) return;
  for (const auto& [type, listeners] : info->listeners) {
    for (const Heard& heard : listeners) dispatcher->unlisten(type, heard.wrapped);
  }
  forget(dispatcher.get());
}

Text listenersLog() {
  List<Text> lines = List<Text>::make();
  for (const auto& [dispatcher, info] : listenerRegistry->dispatchers) {
    const auto shown = info.dispatcher.lock().as<DisplayObject>();
    // A dispatcher that is not a display object, such as a timer, gets no place. A line reads like
    // "ON stage: menu with listeners: click(2), tick(1)".
    const char* place = !shown ? "" : shown->stage() ? "ON stage: " : "NOT on stage: ";
    std::vector<Text> types;
    for (const auto& [type, listeners] : info.listeners) {
      types.push_back(type + "(" + std::to_string(listeners.size()) + ")");
    }
    lines.add(place + info.name + " with listeners: " + StaticFunctions::join(types, ", "));
  }
  return "There are " + std::to_string(lines.size()) + " event listeners info:\n\t\t\t" +
         StaticFunctions::join(StaticFunctions::sortAndCountOccurrences(lines), "\n\t\t\t");
}

Ref<RT3_Timer> unwrappedSetTimeout(const Text& zoneName, const TimerCallback& func,
                                   std::int32_t milliseconds) {
  // The count of 1 also tells the tick to clear the timer by itself; the 0 of an interval repeats
  // until it is cleared.
  return startTimer(zoneName, func, milliseconds, 1);
}

Ref<RT3_Timer> unwrappedSetInterval(const Text& zoneName, const TimerCallback& func,
                                    std::int32_t milliseconds) {
  return startTimer(zoneName, func, milliseconds, 0);
}

void unwrappedClearTimeout(const Text& zoneName, const Ref<RT3_Timer>& timer) {
  unwrappedClearInterval(zoneName, timer);
}

void unwrappedClearInterval(const Text& zoneName, const Ref<RT3_Timer>& timer) {
  // Stopping comes first: removing the listeners retires the timer, and stop() on a running
  // retired timer fails its assertion. The zone name must be the one the timer was started with,
  // or null.
  timer->stop();
  myRemoveAllEventListeners(zoneName, timer);
}

}  // namespace RT3_vs_RT2

}  // namespace bg
