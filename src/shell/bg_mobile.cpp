/*
 * Sets up the mobile game and connects it to the device's events. The constructor prepares
 * factory, environment and listeners before it makes Main. From then on, invocations go to the app
 * as events and may carry a deep link, while deactivating or exiting saves the stored info.
 */
#include "shell/bg_mobile.h"

#include "app/app.h"
#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/sounds/sound_manager.h"
#include "framework/loading/url_variables.h"
#include "framework/logs/logger.h"
#include "messenger/mobile_factory.h"
#include "model/session/marketing.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> bgMobileLog{"BGMobile", 10};

/// Applies the parameters of a deep link. Links are untrusted, so a malformed one is ignored.
void follow(const Text& link) {
  // Whatever isn't an iOS device is compared with the Android address.
  const Text& ours =
      Environment::isIOSDevice() ? Globals->IOS_COUPON_URL : Globals->ANDROID_COUPON_URL;
  const std::size_t query = link.find('?');
  if (!link.starts_with(ours) || query == Text::npos) return;
  try {
    // The query ends before a second question mark: of "?a=1?b=2" only "a=1" is read. Without a
    // second one, npos makes the length exceed the rest of the link.
    const Dict variables = RT3_vs_RT2::createURLVariables(
        link.substr(query + 1, link.find('?', query + 1) - query - 1));
    const auto text = [&](const char* key) {
      // A value that isn't text becomes empty and is then skipped below.
      return variables[key].isText() ? variables[key].as<Text>() : "";
    };
    if (!text("coupon").empty()) Globals->setCoupon(text("coupon"));
    // The source counts only together with its affId; a link with just one of them changes nothing
    // here.
    if (!text("source").empty() && !text("affId").empty()) {
      Marketing::setSource(Marketing::DEEP_LINK, text("source"), text("affId"));
    }
  } catch (const Error& error) {
    bgMobileLog->warn("a broken link, ", error.message());
  }
}

}  // namespace

void BGMobile::start(const Text& state) {
  // Holds the entry object for its world after start has returned; starting again in the same
  // world replaces it.
  static const PerWorld<Ref<BGMobile>> entry;
  *entry = make<BGMobile>(state);
}

BGMobile::BGMobile(const Text& state) {
  Factory::create(make<MobileFactory>());
  Environment::init(state, AppSettings->APP_VERSION);
  Globals->mainReelclip = &World::current().stage();
  Device& device = World::current().device();
  device.listen(InvokeEvent::INVOKE, {this, &BGMobile::invoked});
  device.listen(DeviceEvent::ACTIVATE, {this, &BGMobile::activated});
  device.listen(DeviceEvent::DEACTIVATE, {this, &BGMobile::deactivated});
  device.listen(DeviceEvent::SUSPEND, {this, &BGMobile::suspended});
  device.listen(DeviceEvent::EXITING, {this, &BGMobile::exiting});
  main_ = make<Main>();
}

void BGMobile::invoked(const InvokeEvent& event) {
  const Dict call{{"reason", event.reason},
                  {"arguments", List<Value>(std::vector<Value>(event.arguments.begin(),
                                                               event.arguments.end()))}};
  // The app hears of each invocation, whatever its reason, before a link's parameters are applied.
  App::dispatchEvent(AppEvent::INVOKE, call);
  if (event.reason == InvokeEvent::OPEN_URL && !event.arguments.empty()) {
    follow(event.arguments.front());
  }
}

void BGMobile::activated() {
  if (Environment::isAndroidDevice()) SoundManager::instance()->setMasterVolume(1);
}

void BGMobile::deactivated() {
  // Only Android is muted here, and activated restores the volume to 1; the info is written on all
  // platforms.
  if (Environment::isAndroidDevice()) SoundManager::instance()->setMasterVolume(0);
  Factory::getInstance()->getStorage()->writeInfo();
}

/// A desktop's window closes without a deactivation.
void BGMobile::exiting() {
  bgMobileLog->debug("exiting");
  Factory::getInstance()->getStorage()->writeInfo();
}

void BGMobile::suspended() {
  bgMobileLog->debug("suspended");
  Shell::instance()->resetApp();
}

}  // namespace bg
