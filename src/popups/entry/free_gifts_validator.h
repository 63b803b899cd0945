#pragma once

#include "runtime/core/event.h"

namespace bg {

class BGLoaderEvent;

/// Asks the server whether the free-gifts promotion is to be shown. Raises
/// ValidatorEvent::FREE_GIFTS_LOADED or FREE_GIFTS_FAILED.
class FreeGiftsValidator final : public EventDispatcher {
 public:
  void getFreegiftsValidCallback();

 private:
  void loaded(const BGLoaderEvent& result);
  void failed();
};

}  // namespace bg
