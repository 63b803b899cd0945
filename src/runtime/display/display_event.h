#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"

namespace bg {

class DisplayObject;

/// The events of the display tree, other than input.
class DisplayEvent : public Event {
 public:
  /// Dispatched each frame, on or off the stage, after clips have advanced.
  static constexpr const char* FRAME = "enterFrame";
  /// The object is on the stage now, directly or through an ancestor. Dispatched before the adding
  /// call returns, parents first.
  static constexpr const char* ADDED = "added";
  /// The object is about to leave the stage; stage() is still valid.
  static constexpr const char* REMOVED = "removed";
  /// The stage, or an auto-sizing text field, has a new size.
  static constexpr const char* RESIZE = "resize";
  /// The object has gained or lost the keyboard focus.
  static constexpr const char* FOCUS_IN = "focusIn";
  static constexpr const char* FOCUS_OUT = "focusOut";

  using Event::Event;
};

/// Dispatched on the stage for every object that is added or removed, just before the object's own
/// event.
class TreeEvent : public Event {
 public:
  static constexpr const char* OBJECT_ADDED = "objectAdded";
  static constexpr const char* OBJECT_REMOVED = "objectRemoved";

  TreeEvent(const char* type, Ref<DisplayObject> subject)
      : Event(type), object(std::move(subject)) {}

  const Ref<DisplayObject> object;
};

/// A clip has reached a frame with a sound. The clip plays nothing itself; the sound manager
/// listens on the stage.
class SoundEvent : public Event {
 public:
  static constexpr const char* BEGIN = "soundBegin";

  SoundEvent(const char* type, Text name) : Event(type, true), sound(std::move(name)) {}

  const Text sound;  ///< the name for soundFile()
};

}  // namespace bg
