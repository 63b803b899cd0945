#pragma once

#include "app/edition/device_info.h"
#include "runtime/core/per_world.h"

namespace bg {

/// The edition of the game, and the device that it runs on.
class Environment : public Object {
 public:
  static constexpr const char* LOCAL = "LOCAL";
  static constexpr const char* WEB_DEV = "DEV";
  static constexpr const char* MOBILE_DEV = "DEV";
  static constexpr const char* WEB_QA = "QA";
  static constexpr const char* MOBILE_QA = "QA";
  static constexpr const char* WEB_PROD = "PROD";
  static constexpr const char* MOBILE_PROD = "PROD";
  static constexpr const char* MOBILE_TESTFLIGHT = "TESTFLIGHT";

  /// A null state means LOCAL.
  static void init(const Text& state = {}, const Text& version = {}, bool isSSL = false);
  static bool isInit() { return shared->isInit; }
  static const Text& getState() { return shared->state; }
  static const Text& getVersion() { return shared->version; }
  static bool isSSL() { return shared->isSSL; }

  static bool isProduction() { return getState() == MOBILE_PROD; }
  static bool isLocal() { return getState() == LOCAL; }
  static bool isMobile() { return shared->edition.mobile && isReleased(); }
  static bool isWeb() { return shared->edition.web && isReleased(); }
  static bool isWebOrLocal() { return isWeb() || isLocal(); }
  /// Whether this is the messenger edition.
  static bool isMirvo() { return shared->edition.mirvo; }

  static bool isIOSDevice();
  static bool isIPhone();
  static bool isIPad() { return isIOSDevice() && !isIPhone(); }
  static bool isAmazonDevice();
  static bool isAndroidDevice() { return isMobile() && !isIOSDevice() && !isAmazonDevice(); }
  static bool isSimulator();

  /// Decided by the physical screen size, once the display port has measured it.
  static bool isPhone();
  static bool useNewLayout() { return isPhone(); }
  static bool isTablet() { return isMobile() && !isPhone(); }
  static bool isAndroidPhone() { return isMobile() && !isIOSDevice() && isPhone(); }
  static bool isAndroidTablet() { return isMobile() && !isIOSDevice() && !isPhone(); }

  // The device name that is sent to the servers.
  static Text getDeviceName();
  static Text getDevicePlatform() { return isIOSDevice() ? "iOS" : "Android"; }
  /// The OS version and the model, once the device has reported them.
  static const Text& os() { return shared->os; }
  static const Text& device() { return shared->device; }
  static bool isAndroid() { return isAndroidDevice(); }
  static bool isIOS() { return isIOSDevice(); }

  struct Edition {
    bool mobile = true;
    bool web = false;
    bool mirvo = true;
  };
  struct Shared {
    Edition edition;  ///< fixed before anything else runs
    Ref<DeviceInfo> deviceInfo = make<DeviceInfo>();
    Text os = deviceInfo->system;
    Text device = "PC";
    Text state;
    Text version = "";
    bool isSSL = false;
    bool isInit = false;
  };
  static inline const PerWorld<Shared> shared{};

 private:
  static bool isReleased();
};

/// Reads the device's description at start-up.
class MobileEnvironment final : public Environment {
 protected:
  void created() override;

 private:
  void parsed(const DeviceInfo& info);
};

}  // namespace bg
