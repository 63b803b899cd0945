#pragma once

#include "app/app_event.h"

#include <string_view>

namespace bg {

/// The bus on which parts of the app that do not know each other tell what happens, and what any of
/// them may ask of the whole app.
///
///     App::addEventListener(AppEvent::CHANGE_STATE, {this, &CouponController::stateChanged});
///     App::dispatchEvent(AppEvent::UNLOCK_LOCATION, locationId);
class App final {
 public:
  using Listener = EventDispatcher::Listener;

  /// Everyone who listens has heard it when the call returns.
  static void dispatchEvent(std::string_view type, const Value& data = {});
  static void addEventListener(std::string_view type, const Listener& listener);
  static void removeEventListener(std::string_view type, const Listener& listener);
  static bool hasEventListener(std::string_view type);
  static bool hasEventListener(std::string_view type, const Listener& listener);
  static Ref<EventDispatcher> bus();

  static void openCoinsStore();
  /// Lets the player choose friends for free gifts. A guest has none, and is asked to sign in.
  static void sendMultipleGifts(const Text& messageType = "");

  /// The shade that keeps all taps away while something takes its time.
  static void showModal(bool withLoader);
  static void hideModal();

  // What the social network could be told; this edition tells it nothing.
  static void trackFacebookAppEvent(std::string_view eventName, double valueToSum = 0);
  static void trackFacebookPurchase();
};

}  // namespace bg
