#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"

#include <cstdint>
#include <string_view>
#include <vector>

union SDL_Event;

namespace bg {

/// What the device does with the app.
class DeviceEvent : public Event {
 public:
  /// The player came back to the app, or turned to another one.
  static constexpr const char* ACTIVATE = "activate";
  static constexpr const char* DEACTIVATE = "deactivate";
  /// The app stands still from now on, until it is activated.
  static constexpr const char* SUSPEND = "suspend";
  static constexpr const char* EXITING = "exiting";
  /// The network went away, or is back.
  static constexpr const char* NETWORK_CHANGE = "networkChange";

  using Event::Event;
};

/// The app was called, with a link or from the icon.
class InvokeEvent : public Event {
 public:
  static constexpr const char* INVOKE = "invoke";
  static constexpr const char* OPEN_URL = "openUrl";  ///< the reason; the link is the argument

  InvokeEvent(Text why, std::vector<Text> with)
      : Event(INVOKE), reason(std::move(why)), arguments(std::move(with)) {}

  const Text reason;
  const std::vector<Text> arguments;
};

/// The device around the app: tells the events above, and reaches out to what is not ours.
class Device final : public EventDispatcher {
 public:
  bool active() const { return active_; }
  void activate();
  void deactivate();
  void suspend();
  /// Raises EXITING, once.
  void exit();
  /// Passes on what the window system told, if it is about the app as a whole.
  void take(const SDL_Event& event);

  /// Opens a web page, a mail or a store page outside the app. Without a window it is only noted
  /// down. An Error when nobody allowed such an address.
  void open(const Text& address);
  /// Also allows addresses that begin like this, as those of another app.
  void allow(std::string_view beginning) { allowed_.emplace_back(beginning); }
  /// All that were opened so far.
  const std::vector<Text>& opened() const { return opened_; }

  Text clipboard() const;
  void setClipboard(const Text& text);

  /// The operating system and its version.
  Text system() const;
  /// What the game runs on, in one line.
  Text description() const;

  struct Memory {
    std::int64_t total = 0;  ///< taken for the app's data, in bytes
    std::int64_t free = 0;   ///< of these, not in use
    std::int64_t own = 0;    ///< of the process, shared with no other
  };
  /// Goes through all that is free, which can take many milliseconds.
  Memory memory() const;
  /// The last of these alone, at once.
  std::int64_t ownMemory() const;

 private:
  bool active_ = true;
  bool hasExited_ = false;
  std::vector<Text> allowed_{"http://", "https://", "mailto:", "market://", "itms-apps://"};
  std::vector<Text> opened_;
  Text clipboard_ = "";
};

}  // namespace bg
