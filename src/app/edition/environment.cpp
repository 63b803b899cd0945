/*
 * Answers questions about the edition and the device from three sources: the state set by init(),
 * the device's system text and the display port's measurement. MobileEnvironment requests the
 * device's description on creation and stores the answer, so os() and device() hold defaults until
 * it arrives.
 */
#include "app/edition/environment.h"

#include "app/display/display_port.h"
#include "framework/logs/logger.h"
#include "runtime/data/letter_case.h"

namespace bg {

namespace {

const PerWorld<Logger> environmentLog{"Environment", 100};

bool systemHas(std::string_view word) {
  return Environment::shared->deviceInfo->system.find(word) != Text::npos;
}

}  // namespace

void Environment::init(const Text& state, const Text& version, bool isSSL) {
  environmentLog->info("init state=", state, " version=", version, " isSSL=", isSSL);
  // TESTFLIGHT is stored as PROD, so it passes isReleased() and isProduction().
  shared->state = state.isNull() ? LOCAL : state == MOBILE_TESTFLIGHT ? MOBILE_PROD : state;
  if (!version.isNull()) shared->version = version;
  shared->isSSL = isSSL;
  shared->isInit = true;
}

bool Environment::isReleased() {
  const Text& state = getState();
  return state == MOBILE_DEV || state == MOBILE_QA || state == MOBILE_PROD;
}

bool Environment::isIOSDevice() {
  return isMobile() && systemHas("iPhone");
}

bool Environment::isIPhone() {
  if (!isMobile()) return false;
  const std::string_view system = shared->deviceInfo->system;
  // Only the last word is the model: "iPhone OS 9.1 iPhone7,2" gives "iPhone7,2". Without a space,
  // rfind() returns npos, and adding 1 wraps to 0, which keeps the whole text.
  const std::string_view model = system.substr(system.rfind(' ') + 1);
  return model.find("iPhone") != model.npos || model.find("iPod") != model.npos;
}

bool Environment::isAmazonDevice() {
  return isMobile() && lowerCase(shared->deviceInfo->manufacturer) == "amazon";
}

bool Environment::isSimulator() {
  return !systemHas("iPhone");
}

bool Environment::isPhone() {
  // The port is null until it is created, and until then only the model can make this true.
  return isIPhone() || (DisplayPort::instance() && DisplayPort::instance()->isPhone());
}

Text Environment::getDeviceName() {
  const Text edition = isMirvo() ? "Mirvo" : "";
  if (isIOSDevice()) return edition + (isPhone() ? "IPhone" : "IPad");
  return edition + (isPhone() ? "Android" : "AndroidTablet");
}

void MobileEnvironment::created() {
  shared->deviceInfo->parse({this, &MobileEnvironment::parsed});
}

void MobileEnvironment::parsed(const DeviceInfo& info) {
  shared->os = info.systemVersion;
  shared->device = info.brand + " " + info.model;
}

}  // namespace bg
