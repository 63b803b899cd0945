/*
 * Checks which marketing source is reported to the service when push messages and install
 * attribution both name one. The fixture replaces the push extension and starts both listeners,
 * then the tests dispatch extension events and read the latest request.
 */
#include "app/edition/globals.h"
#include "messenger/extensions/apps_flyer.h"
#include "messenger/extensions/pushwoosh.h"
#include "runtime/formats/json.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class SupportedPush final : public PushExtension {
 public:
  bool isPushNotificationSupported() override { return true; }
};

class MarketingSources : public ViewTest {
 protected:
  MarketingSources() {
    loadSession();
    Globals->setGuid("g-1");
    // The replacement has to be in place before the next line, as the tests dispatch their pushes
    // on this object.
    Extensions->push = make<SupportedPush>();
    Pushwoosh::initPushNotification();
    AppsFlyer::init(1001);
  }
  static void push(const char* json) {
    Extensions->push->dispatch(ExtensionEvent(PushExtension::PUSH_RECEIVED, parseJson(json)));
  }
  static void convert(const char* json) {
    Extensions->attribution->dispatch(
        ExtensionEvent(AttributionExtension::CONVERSION_LOADED, json));
  }
  // Joins source and affiliate with a slash, so a missing affiliate leaves the slash at the end.
  std::string reported() {
    const Value request = service_->last("setUserSource");
    return request["source"].as<Text>() + "/" + request["affid"].as<Text>();
  }
};

TEST_F(MarketingSources, APushThatStartedTheAppWinsOverAttribution) {
  // Neither an empty conversion nor a push without onStart leads to a report.
  convert("{}");
  push(R"({"source": "later"})");
  EXPECT_EQ(service_->count("setUserSource"), 0);

  convert(R"({"af_message": "organic"})");
  EXPECT_EQ(reported(), "organic/");
  // With a campaign at hand, it replaces the message as the source, and the media source becomes
  // the affiliate.
  convert(R"({"af_message": "organic", "media_source": "net", "campaign": "spring"})");
  EXPECT_EQ(reported(), "spring/net");
  push(R"({"source": "gift", "affId": "7", "onStart": true})");
  convert(R"({"af_message": "organic"})");
  EXPECT_EQ(reported(), "gift/7");
}

TEST_F(MarketingSources, AFailedConversionIsReported) {
  Extensions->attribution->dispatch(ExtensionEvent(AttributionExtension::CONVERSION_FAILED));
  EXPECT_EQ(reported(), "APPSFLYER:INSTALL_CONVERSATION_FAILED/");
}

}  // namespace
}  // namespace bg
