#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace bg {

class EventDispatcher;

/// The base of all events. Each event class names its types in constants; code never uses literals
/// for them.
class Event {
 public:
  explicit Event(std::string type, bool bubbles = false)
      : type_(std::move(type)), bubbles_(bubbles) {}
  virtual ~Event() = default;

  const std::string& type() const { return type_; }
  /// The object that dispatched it, and the object whose listeners are being called.
  const Ref<EventDispatcher>& target() const { return target_; }
  const Ref<EventDispatcher>& current() const { return current_; }

  /// Stops bubbling; the remaining listeners of the current object are still called.
  void stop() { stopped_ = true; }
  /// Stops delivery immediately.
  void stopAtOnce() { stopped_ = stoppedAtOnce_ = true; }

 private:
  friend class EventDispatcher;
  std::string type_;
  bool bubbles_;
  bool stopped_ = false;
  bool stoppedAtOnce_ = false;
  Ref<EventDispatcher> target_;
  Ref<EventDispatcher> current_;
};

/// Delivers events synchronously, in the order of subscription. Adding a listener twice has no
/// effect. A listener removed during a dispatch is still called for that event; one whose object is
/// destroyed never is.
class EventDispatcher : public Object {
 public:
  using Listener = Callback<Event&>;

  void listen(std::string_view type, const Listener& listener);
  void unlisten(std::string_view type, const Listener& listener);
  bool hasListeners(std::string_view type) const;
  bool hasListener(std::string_view type, const Listener& listener) const;
  /// A bubbling event goes on to the parents.
  void dispatch(Event& event);
  void dispatch(Event&& event) { dispatch(event); }

 protected:
  /// The next object on a bubbling event's path.
  virtual Ref<EventDispatcher> eventParent() const { return nullptr; }
  /// Called when a type gets its first listener.
  virtual void firstListener(std::string_view) {}

 private:
  struct Entry {
    std::string type;
    std::shared_ptr<const std::vector<Listener>> listeners;  // copy-on-write
  };
  Entry* find(std::string_view type);
  void tell(Event& event);

  std::vector<Entry> entries_;
};

}  // namespace bg
