#pragma once

#include "messenger/extensions/extensions.h"

#include <vector>

namespace bg {

/// Stands in for the push-notification service and records its calls. The driver delivers its
/// notifications: `push token TEXT`, `push refuse`, `push notification JSON`.
class DesktopPush final : public PushExtension {
 public:
  DesktopPush();

  bool isPushNotificationSupported() override { return true; }
  void onDeviceReady() override { calls.emplace_back("onDeviceReady"); }
  void registerForPushNotification() override { calls.emplace_back("register"); }
  void unregisterFromPushNotification() override { calls.emplace_back("unregister"); }

  std::vector<Text> calls;

 private:
  void deliver(const Text& kind, const Text& content);
};

}  // namespace bg
