/*
 * Turns the start options into a running game. `screen` checks the names and picks the window's
 * size; `start` adds the desktop commands and then takes one of two paths. The mobile path
 * describes the device, installs the desktop extensions and hands over to BGMobile. The web and
 * local paths set up Environment and the stage, open a DesktopPage and reach Main through
 * `startMain`.
 */
#include "shell/launch.h"

#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "desktop/match_commands.h"
#include "desktop/measure_command.h"
#include "desktop/page/desktop_page.h"
#include "desktop/phone/desktop_attribution.h"
#include "desktop/phone/desktop_billing.h"
#include "desktop/phone/desktop_messenger.h"
#include "desktop/phone/desktop_push.h"
#include "desktop/server_command.h"
#include "runtime/display/stage.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"
#include "shell/bg_mobile.h"
#include "shell/main.h"

#include <algorithm>

namespace bg {

namespace {

constexpr std::string_view NO_MESSENGER = "-no-messenger";
/// The web edition uses the tablet's drawings at scale 1, so that a larger page is an emptier one.
constexpr ScreenSize PAGE{1400, 1050, 96, /*grows=*/false};

struct KnownDevice {
  std::string_view name;
  ScreenSize screen;
  const char* system = nullptr;  // null: this machine's, which counts as Android
};
constexpr KnownDevice DEVICES[] = {{"android-phone", {960, 640, 326}},
                                   {"android-tablet", {1400, 1050, 160}},
                                   {"iphone", {960, 640, 326}, "iPhone OS 9.1 iPhone4,1"},
                                   {"ipad", {1400, 1050, 160}, "iPhone OS 9.1 iPad4,1"}};

const KnownDevice& deviceNamed(std::string_view name) {
  // The ending is no part of the table's names: "iphone-no-messenger" is looked up as "iphone".
  // `start` checks for the ending itself.
  if (name.ends_with(NO_MESSENGER)) name.remove_suffix(NO_MESSENGER.size());
  const auto* found = std::ranges::find(DEVICES, name, &KnownDevice::name);
  if (found == std::end(DEVICES)) throw Error("There is no device " + std::string(name));
  return *found;
}

void demandOneOf(const std::string& value, std::initializer_list<std::string_view> known,
                 const char* what) {
  if (std::ranges::count(known, value) == 0) throw Error("There is no " + (what + (" " + value)));
}

void installExtensions() {
  Extensions->apps = make<DesktopMessenger>();
  Extensions->push = make<DesktopPush>();
  Extensions->attribution = make<DesktopAttribution>();
  Extensions->billing = make<DesktopBilling>();
}

void startMain() {
  // The bare dereference below is the one step here that reaches Main, so it must stay although
  // its result is dropped.
  static const PerWorld<Main> shell{};
  *shell;
}

}  // namespace

ScreenSize Launch::screen() const {
  demandOneOf(edition, {"mobile", "web", "local"}, "edition");
  demandOneOf(state,
              {"", Environment::MOBILE_DEV, Environment::MOBILE_QA, Environment::MOBILE_PROD},
              "state");
  // Looked up before the edition is considered, so an unknown device is an Error for the web and
  // local editions too, although they get PAGE.
  const KnownDevice& known = deviceNamed(device);
  return edition == "mobile" ? known.screen : PAGE;
}

void Launch::start() const {
  const Text buildState = state.empty() ? AppSettings->ENVIRONMENT : state;
  addServerCommand();
  addMeasureCommand();
  addMatchCommands();
  if (edition == "mobile") {
    Environment::shared->edition.mirvo = !device.ends_with(NO_MESSENGER);
    // Null for the Android devices, whose DeviceInfo then stays as it is.
    if (const char* system = deviceNamed(device).system) {
      DeviceInfo& info = *Environment::shared->deviceInfo;
      info.system = info.systemVersion = system;
    }
    installExtensions();
    return BGMobile::start(buildState);
  }

  const bool isWeb = edition == "web";
  Environment::shared->edition = {.mobile = false, .web = isWeb, .mirvo = false};
  const bool isSecurePage = splitUrl(AppSettings->ROOT_URL).scheme == "https";
  // The local edition ignores the requested state and runs as LOCAL.
  Environment::init(isWeb ? buildState : Environment::LOCAL, AppSettings->APP_VERSION,
                    isSecurePage);
  Stage& stage = World::current().stage();
  Globals->mainReelclip = &stage;
  stage.followWindow();
  const Ref<DesktopPage> page = DesktopPage::open();
  // The local edition starts Main at once, while the web edition leaves that to the callback it
  // gives to the page's `load`.
  if (!isWeb) return startMain();
  page->load({page, [] { startMain(); }});
}

}  // namespace bg
