/*
 * Keeps one immutable listener list per event type and walks it when an event arrives. Subscribing
 * or unsubscribing builds a new list and swaps it in, so a delivery in progress goes on over the
 * list it started with. Dispatching fixes the path of objects first, then lets each one call its
 * own listeners until the path ends or the event is stopped.
 */
#include "runtime/core/event.h"

#include "runtime/core/census.h"

#include <algorithm>

namespace bg {

namespace {

std::shared_ptr<const Census::Listeners> share(Census::Listeners listeners) {
  auto shared = std::make_shared<const Census::Listeners>(std::move(listeners));
  // The census keeps only a weak pointer, so the list still dies with its last user.
  Census::noteListeners(shared);
  return shared;
}

}  // namespace

EventDispatcher::Entry* EventDispatcher::find(std::string_view type) {
  const auto found = std::find_if(entries_.begin(), entries_.end(),
                                  [&](const Entry& entry) { return entry.type == type; });
  return found == entries_.end() ? nullptr : &*found;
}

void EventDispatcher::listen(std::string_view type, const Listener& listener) {
  std::vector<Listener> listeners;
  Entry* entry = find(type);
  if (entry != nullptr) {
    for (const Listener& other : *entry->listeners) {
      if (other == listener) return;
      // Dead listeners are dropped here, while the list is being rebuilt anyway.
      if (!other.dead()) listeners.push_back(other);
    }
  } else {
    entry = &entries_.emplace_back(Entry{std::string(type), nullptr});
  }
  listeners.push_back(listener);
  // Dead listeners do not count: if a list held two and both are dead, the new one is first again.
  const bool first = listeners.size() == 1;
  entry->listeners = share(std::move(listeners));
  // This comes last because an override may subscribe too, and growing the entries would leave the
  // entry pointer dangling.
  if (first) firstListener(type);
}

void EventDispatcher::unlisten(std::string_view type, const Listener& listener) {
  Entry* entry = find(type);
  if (entry == nullptr) return;
  std::vector<Listener> left = *entry->listeners;
  if (std::erase(left, listener) == 0) return;
  if (left.empty()) {
    // Without its entry the type counts as new, so the next subscription calls firstListener
    // again.
    entries_.erase(entries_.begin() + (entry - entries_.data()));
  } else {
    entry->listeners = share(std::move(left));
  }
}

bool EventDispatcher::hasListeners(std::string_view type) const {
  return std::any_of(entries_.begin(), entries_.end(), [&](const Entry& entry) {
    return entry.type == type && std::any_of(entry.listeners->begin(), entry.listeners->end(),
                                             [](const Listener& each) { return !each.dead(); });
  });
}

bool EventDispatcher::hasListener(std::string_view type, const Listener& listener) const {
  return std::any_of(entries_.begin(), entries_.end(), [&](const Entry& entry) {
    return entry.type == type &&
           std::count(entry.listeners->begin(), entry.listeners->end(), listener) > 0;
  });
}

void EventDispatcher::dispatch(Event& event) {
  event.target_ = Ref<EventDispatcher>(this);
  // Collect the bubbling path first: a listener may remove the target from the tree.
  std::vector<Ref<EventDispatcher>> way{event.target_};
  while (event.bubbles_ && way.back()) way.push_back(way.back()->eventParent());
  // A bubbling path ends with a null reference, as in child, parent, null, and the loop returns
  // there.
  for (const Ref<EventDispatcher>& next : way) {
    if (!next || event.stopped_) return;
    event.current_ = next;
    next->tell(event);
  }
}

void EventDispatcher::tell(Event& event) {
  const Entry* entry = find(event.type_);
  if (entry == nullptr) return;
  // This copy of the pointer keeps the list alive when a listener subscribes or unsubscribes and
  // so replaces or erases the entry.
  const auto listeners = entry->listeners;
  for (const Listener& listener : *listeners) {
    if (event.stoppedAtOnce_) return;
    listener(event);
  }
}

}  // namespace bg
