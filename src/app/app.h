#pragma once

#include "app/app_event.h"

#include <string_view>

namespace bg {

/// The app-wide event bus, and a few app-wide actions.
///
///     App::addEventListener(AppEvent::CHANGE_STATE, {this, &CouponController::stateChanged});
///     App::dispatchEvent(AppEvent::UNLOCK_LOCATION, locationId);
class App final {
 public:
  using Listener = EventDispatcher::Listener;

  /// All listeners have run when the call returns.
  static void dispatchEvent(std::string_view type, const Value& data = {});
  static void addEventListener(std::string_view type, const Listener& listener);
  static void removeEventListener(std::string_view type, const Listener& listener);
  static bool hasEventListener(std::string_view type);
  static bool hasEventListener(std::string_view type, const Listener& listener);
  static Ref<EventDispatcher> bus();

  static void openCoinsStore();
  /// Opens the picker for free gifts. A guest is asked to sign in instead.
  static void sendMultipleGifts(const Text& messageType = "");

  /// The modal shade, which blocks all taps during a long operation.
  static void showModal(bool withLoader);
  static void hideModal();

  // App events for the social network; they do nothing in this build.
  static void trackFacebookAppEvent(std::string_view eventName, double valueToSum = 0);
  static void trackFacebookPurchase();
};

}  // namespace bg
