#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace bg {

class EventDispatcher;

/// Something that happened, told to everyone who listens for its type. Each class of events names
/// its types in constants; code never writes them as literals.
class Event {
 public:
  explicit Event(std::string type, bool bubbles = false)
      : type_(std::move(type)), bubbles_(bubbles) {}
  virtual ~Event() = default;

  const std::string& type() const { return type_; }
  bool bubbles() const { return bubbles_; }
  /// Where it happened, and whose listeners hear it now.
  const Ref<EventDispatcher>& target() const { return target_; }
  const Ref<EventDispatcher>& current() const { return current_; }

  /// No object further up hears it; the other listeners of this one still do.
  void stop() { stopped_ = true; }
  /// Nobody hears it any more.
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

/// Tells events to its listeners at once, in the order in which they came. Each stands once for a
/// type. One that is removed meanwhile still hears the event that is on its way; one whose object
/// is gone never does.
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
  /// Who hears a bubbling event after this one.
  virtual Ref<EventDispatcher> eventParent() const { return nullptr; }
  /// Called when somebody listens for a type that nobody has listened for.
  virtual void firstListener(std::string_view) {}

 private:
  struct Entry {
    std::string type;
    std::shared_ptr<const std::vector<Listener>> listeners;  // replaced, never changed
  };
  Entry* find(std::string_view type);
  void tell(Event& event);

  std::vector<Entry> entries_;
};

}  // namespace bg
