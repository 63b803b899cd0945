/*
 * Connects the push extension to the game server and to the marketing source. The set-up stores
 * the extension and its listeners, and from then on each call goes through one helper that logs
 * and announces it. Events come back to the free functions above the set-up, which pass on the
 * token, log a refusal or read the push's parameters.
 */
#include "messenger/extensions/pushwoosh.h"

#include "app/debug/bg_console.h"
#include "app/services/anes_enum.h"
#include "app/services/cookie.h"
#include "app/services/factory.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "messenger/extensions/extensions.h"
#include "messenger/mobile_service.h"
#include "model/session/marketing.h"
#include "runtime/formats/json.h"

namespace bg {

namespace {

const PerWorld<Logger> pushwooshLog{"Pushwoosh", 20};
const PerWorld<Ref<PushExtension>> extension;  // null until the set-up

// Takes the action's name for the log and the method to call as a member pointer. While the
// extension is null it does nothing, which makes registering harmless before the set-up.
void use(const char* action, void (PushExtension::*call)()) {
  if (!*extension) return;
  pushwooshLog->info(action);
  extensionUsed(ANEsEnum::PUSH_NOTIFICATION, action);
  (extension->get()->*call)();
}

void tokenGranted(const Value& token) {
  // The token is dropped when the current service is not a MobileService.
  if (const auto mobile = service().as<MobileService>()) mobile->setPwToken(fromJson<Text>(token));
}

void permissionRefused(const Value& error) {
  pushwooshLog->warn("permission refused: ", error["message"], ", code ", error["code"]);
}

void pushReceived(const Value& parameters) {
  const Text json = jsonText(parameters);
  pushwooshLog->info("onPushReceived, params=", json);
  BgConsole::print("onPushReceived");
  BgConsole::print("e.parameters=" + json);
  BgConsole::show();

  const auto source = fromJson<Text>(parameters["source"]);
  // A push sets the source only if it names one and started the app. One that arrives while the
  // player is already in the app is just logged.
  if (source.empty() || !fromJson<bool>(parameters["onStart"])) return;
  Marketing::setSource(Marketing::PUSHWHOOSH_PRIORITY, source, fromJson<Text>(parameters["affId"]));
  Marketing::trySendSource();
}

}  // namespace

void Pushwoosh::initPushNotification() {
  const Ref<PushExtension> push = Extensions->push;
  const bool isSupported = push->isPushNotificationSupported();
  pushwooshLog->info("isPushNotificationSupported: ", isSupported);
  extensionCreated(ANEsEnum::PUSH_NOTIFICATION);
  extensionUsed(ANEsEnum::PUSH_NOTIFICATION, "isPushNotificationSupported");
  // A second call gets this far and announces itself again, but must not add the listeners twice,
  // or each push would be handled twice.
  if (!isSupported || *extension) return;

  *extension = push;
  const auto on = [&](const char* type, void (*handler)(const Value&)) {
    push->listen(type, {push, [handler](const ExtensionEvent& event) { handler(event.data); }});
  };
  on(PushExtension::TOKEN_GRANTED, tokenGranted);
  on(PushExtension::PERMISSION_REFUSED, permissionRefused);
  on(PushExtension::PUSH_RECEIVED, pushReceived);
  // Comes after the listeners, so that events raised by this call are heard.
  use("onDeviceReady", &PushExtension::onDeviceReady);
}

void Pushwoosh::registerForPushNotification() {
  use("registerForPushNotification", &PushExtension::registerForPushNotification);
}

void Pushwoosh::unregisterFromPushNotification() {
  use("unregisterFromPushNotification", &PushExtension::unregisterFromPushNotification);
}

void Pushwoosh::followChoiceOf(std::int32_t userId) {
  const Value choice = Cookie::read(Cookie::ofPlayer(userId, Cookie::ENABLE_PUSH_NOTIFICATIONS));
  // A player who has never chosen has a null cookie, which counts as on.
  const bool isOn = choice.isNull() || fromJson<bool>(choice);
  isOn ? registerForPushNotification() : unregisterFromPushNotification();
}

}  // namespace bg
