#pragma once

#include "messenger/billing/billing_extension.h"
#include "runtime/core/event.h"
#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

namespace bg {

/// A notification of a native extension.
class ExtensionEvent final : public Event {
 public:
  explicit ExtensionEvent(std::string type, Value with = {})
      : Event(std::move(type)), data(std::move(with)) {}

  const Value data;
};

/// Finds and opens other apps of the device by their addresses.
class AppSwitch : public Object {
 public:
  virtual bool canOpen(const Text& /*address*/) { return false; }
  virtual void open(const Text& /*address*/) {}
};

/// The push-notification service.
class PushExtension : public EventDispatcher {
 public:
  static constexpr const char* TOKEN_GRANTED = "tokenGranted";            ///< the token
  static constexpr const char* PERMISSION_REFUSED = "permissionRefused";  ///< {message, code}
  static constexpr const char* PUSH_RECEIVED = "pushReceived";            ///< its parameters

  virtual bool isPushNotificationSupported() { return false; }
  virtual void onDeviceReady() {}
  virtual void registerForPushNotification() {}
  virtual void unregisterFromPushNotification() {}
};

/// The install-attribution service.
class AttributionExtension : public EventDispatcher {
 public:
  static constexpr const char* CONVERSION_LOADED = "conversionLoaded";  ///< a JSON text
  static constexpr const char* CONVERSION_FAILED = "conversionFailed";

  virtual void setDeveloperKey(const Text& /*key*/, const Text& /*appStoreId*/) {}
  virtual void setAppUserId(const Text& /*userId*/) {}
  virtual void sendTracking() {}
  virtual void getConversionData() {}
  virtual void setCurrency(const Text& /*currency*/) {}
};

/// The native extensions of this device. Those that the platform does not install do nothing.
struct DeviceExtensions {
  Ref<AppSwitch> apps = make<AppSwitch>();
  Ref<PushExtension> push = make<PushExtension>();
  Ref<AttributionExtension> attribution = make<AttributionExtension>();
  Ref<BillingExtension> billing = make<BillingExtension>();
};
inline const PerWorld<DeviceExtensions> Extensions{};

}  // namespace bg
