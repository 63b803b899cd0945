#pragma once

#include "app/edition/app_settings.h"
#include "runtime/device/device.h"
#include "shell/main.h"

namespace bg {

/// The entry of the mobile edition: starts the game and forwards the device's lifecycle events.
class BGMobile final : public Object {
 public:
  /// Starts the game in the current world, in a build state such as "PROD".
  static void start(const Text& state = AppSettings->ENVIRONMENT);

  explicit BGMobile(const Text& state);

 private:
  void invoked(const InvokeEvent& event);
  void activated();
  void deactivated();
  void exiting();
  void suspended();

  Ref<Main> main_;
};

}  // namespace bg
