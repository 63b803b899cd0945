#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

namespace bg {

/// The events of popups and their managers.
class PopupEvent final : public Event {
 public:
  static constexpr const char* ON_CURRENT_MESSAGE = "onCurrentMessage";
  /// An action button defined by the server was tapped; the data holds its type and id. Bubbles
  /// from the popup.
  static constexpr const char* ON_ACTION_BUTTON_CLICKED = "onActionButtonClicked";
  static constexpr const char* ON_PLAY_JS = "onPlayJs";
  /// A manager has closed its popup.
  static constexpr const char* ON_CLOSED = "onClosed";

  explicit PopupEvent(std::string type, Value with = {})
      : Event(std::move(type), true), data(std::move(with)) {}

  const Value data;
};

}  // namespace bg
