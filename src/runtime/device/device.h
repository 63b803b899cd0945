#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"
#include "runtime/world/timer.h"

#include <cstdint>
#include <string_view>
#include <vector>

union SDL_Event;

namespace bg {

/// The app's lifecycle events.
class DeviceEvent : public Event {
 public:
  /// The player came back to the app, or turned to another one.
  static constexpr const char* ACTIVATE = "activate";
  static constexpr const char* DEACTIVATE = "deactivate";
  /// The app is paused until it is activated again.
  static constexpr const char* SUSPEND = "suspend";
  static constexpr const char* EXITING = "exiting";
  /// The network went away, or is back.
  static constexpr const char* NETWORK_CHANGE = "networkChange";

  using Event::Event;
};

/// The app was invoked, by a link or from its icon.
class InvokeEvent : public Event {
 public:
  static constexpr const char* INVOKE = "invoke";
  static constexpr const char* OPEN_URL = "openUrl";  ///< the reason; the link is the argument

  InvokeEvent(Text why, std::vector<Text> with)
      : Event(INVOKE), reason(std::move(why)), arguments(std::move(with)) {}

  const Text reason;
  const std::vector<Text> arguments;
};

/// The host device: dispatches the events above, and gives access to system services.
class Device final : public EventDispatcher {
 public:
  bool active() const { return active_; }
  void activate();
  void deactivate();
  void suspend();
  /// Raises EXITING, once.
  void exit();
  /// Translates an SDL event that concerns the app as a whole.
  void take(const SDL_Event& event);

  /// Opens a web page, mail or store page outside the app; without a window it is only recorded.
  /// Throws for an address that is not allowed.
  void open(const Text& address);
  /// Allows a further address prefix, such as another app's scheme.
  void allow(std::string_view beginning) { allowed_.emplace_back(beginning); }
  /// The addresses opened so far.
  const std::vector<Text>& opened() const { return opened_; }

  /// Keeps the screen on for the next two minutes. Each tap does so too: call it for what the
  /// player watches without tapping.
  void keepScreenOn();
  /// Whether that time lasts.
  bool isScreenKeptOn() const;

  Text clipboard() const;
  void setClipboard(const Text& text);

  /// The operating system and its version.
  Text system() const;
  /// A one-line description of the device.
  Text description() const;

  struct Memory {
    std::int64_t total = 0;  ///< the heap size, in bytes
    std::int64_t free = 0;   ///< the unused part of the heap
    std::int64_t own = 0;    ///< the process's private memory
  };
  /// Walks the free lists, which can take many milliseconds.
  Memory memory() const;
  /// Only the private memory; quick.
  std::int64_t ownMemory() const;

 private:
  bool active_ = true;
  bool hasExited_ = false;
  std::vector<Text> allowed_{"http://", "https://", "mailto:", "market://", "itms-apps://"};
  std::vector<Text> opened_;
  Text clipboard_ = "";
  Ref<Timer> screenTime_;  // when it ends, the device may sleep
};

}  // namespace bg
