#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"

namespace bg {

class DisplayObject;

/// What happens to the things on the screen, apart from what the player does to them.
class DisplayEvent : public Event {
 public:
  /// Each frame, to whoever listens, on the stage or off it; clips have moved before.
  static constexpr const char* FRAME = "enterFrame";
  /// It is on the stage now, itself or through an ancestor. Told before the call that added it
  /// returns: to an ancestor first, then to its children.
  static constexpr const char* ADDED = "added";
  /// It is about to leave the stage, which can still be asked for.
  static constexpr const char* REMOVED = "removed";
  /// The stage has another size, or the box of a text field that follows its text.
  static constexpr const char* RESIZE = "resize";
  /// The keyboard writes into it from now on, or no longer.
  static constexpr const char* FOCUS_IN = "focusIn";
  static constexpr const char* FOCUS_OUT = "focusOut";

  using Event::Event;
};

/// Tells the listeners of the stage about every object that comes and goes, just before the object
/// itself hears of it.
class TreeEvent : public Event {
 public:
  static constexpr const char* OBJECT_ADDED = "objectAdded";
  static constexpr const char* OBJECT_REMOVED = "objectRemoved";

  TreeEvent(const char* type, Ref<DisplayObject> subject)
      : Event(type), object(std::move(subject)) {}

  const Ref<DisplayObject> object;
};

/// A clip has come to a frame with a sound. It plays none itself: whoever knows what the player
/// wants to hear listens on the stage.
class SoundEvent : public Event {
 public:
  static constexpr const char* BEGIN = "soundBegin";

  SoundEvent(const char* type, Text name) : Event(type, true), sound(std::move(name)) {}

  const Text sound;  ///< as soundFile() knows it
};

}  // namespace bg
