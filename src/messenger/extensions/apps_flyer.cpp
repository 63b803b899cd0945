/*
 * Starts install tracking for one user and turns the answer into a marketing source. The
 * constructor listens first, then passes the key and the user, starts tracking and asks for the
 * conversion data last. The answer comes back as an event, to onData or onFailed.
 */
#include "messenger/extensions/apps_flyer.h"

#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/anes_enum.h"
#include "app/services/factory.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "model/session/marketing.h"
#include "runtime/formats/json.h"

namespace bg {

namespace {

const PerWorld<Logger> appsFlyerLog{"AppsFlyer", 100};
const PerWorld<Ref<AppsFlyer>> instance;

struct ConversionData {
  Text media_source;
  Text campaign;
  Text af_message;
};
FIELDS(ConversionData, media_source, campaign, af_message)

}  // namespace

void AppsFlyer::init(std::int32_t userId) {
  if (!*instance) *instance = make<AppsFlyer>(userId);
}

Ref<AppsFlyer> AppsFlyer::getInstance() {
  if (!*instance) throw Error("AppsFlyer need to init first");
  return *instance;
}

AppsFlyer::AppsFlyer(std::int32_t userId) {
  appsFlyerLog->info("AppsFlyer userId ", userId);
  extensionCreated(ANEsEnum::APPSFLYER);
  // Both listeners must be in place before getConversionData below, or an early answer would find
  // nobody.
  extension_->listen(AttributionExtension::CONVERSION_LOADED, {this, &AppsFlyer::onData});
  extension_->listen(AttributionExtension::CONVERSION_FAILED, {this, &AppsFlyer::onFailed});

  // Stays null on devices other than iOS.
  const Text appStoreId = Environment::isIOSDevice() ? AppSettings->IOS_APP_ID : nullptr;
  use("setDeveloperKey").setDeveloperKey(Globals->APPSFLYER_DEVELOPER_KEY, appStoreId);
  use("setAppUserId").setAppUserId(std::to_string(userId));
  use("sendTracking").sendTracking();
  use("getConversionData").getConversionData();
}

void AppsFlyer::setCurrency(const Text& currency) {
  use("setCurrency").setCurrency(currency);
}

AttributionExtension& AppsFlyer::use(const char* action) {
  extensionUsed(ANEsEnum::APPSFLYER, action);
  return *extension_;
}

void AppsFlyer::onData(const ExtensionEvent& event) {
  appsFlyerLog->info("onData: ", event.data);
  const auto conversion = fromJson<ConversionData>(parseJson(event.data.as<Text>()));
  constexpr std::int32_t PRIORITY = Marketing::APPSFLYER_PRIORITY;
  // The campaign becomes the source and the media source goes along as the third argument:
  // media_source "m" with campaign "c" gives setSource(PRIORITY, "c", "m"). The message counts
  // only when there is no media source. With neither, no source is set here, but trySendSource
  // still runs.
  if (!conversion.media_source.empty()) {
    Marketing::setSource(PRIORITY, conversion.campaign, conversion.media_source);
  } else if (!conversion.af_message.empty()) {
    Marketing::setSource(PRIORITY, conversion.af_message);
  }
  Marketing::trySendSource();
}

void AppsFlyer::onFailed() {
  service()->setUserSource("APPSFLYER:INSTALL_CONVERSATION_FAILED");
}

}  // namespace bg
