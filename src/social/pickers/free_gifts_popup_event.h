#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

namespace bg {

/// Bubbles from a part of a friend picker up to the picker.
class FreeGiftsPopupEvent final : public Event {
 public:
  static constexpr const char* SHOW_TIP = "showTip";  ///< {name, coords: {x, y}}, on the stage
  static constexpr const char* HIDE_TIP = "hideTip";
  static constexpr const char* ON_BATCH_SENT = "onBatchSent";  ///< {sent}: the confirmed names

  explicit FreeGiftsPopupEvent(const char* type, Value with = {})
      : Event(type, true), data(std::move(with)) {}

  const Value data;
};

}  // namespace bg
