/*
 * Checks that calls cross between the program and a scripted page in both directions, that leaving
 * full screen depends on the edition, and that analytics events reach their client in the expected
 * form. The analytics fixture puts a Recorder in the shared KontAgent before each test, so every
 * event ends as one line of text in a list. The tests then compare that whole list, which also
 * shows the events that were held back.
 */
#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/kont_agent.h"
#include "framework/texts.h"
#include "tests/support/scripted_page.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::MatchesRegex;

class Services : public WorldTest {};

class Listener : public Object {
 public:
  void got(const Value& first) { heard = first; }
  void gotMore(const Value&, const Value& second) { heard = second; }
  Value heard;
};

TEST_F(Services, CallThePageAndAreCalledByIt) {
  const auto page = make<ScriptedPage>();
  const auto listener = make<Listener>();
  // Without a page a call gives null instead of failing, so callers need no check of their own.
  EXPECT_TRUE(JavaScript::call("qdr.util.getBrowser").isNull());
  JavaScript::addCallback("gotGUID", {listener, &Listener::got});
  JavaScript::setPage(page);
  EXPECT_ANY_THROW(JavaScript::callApp("gotGUID"));

  // Returns the second argument, so the answer "two" shows that arguments keep their order and
  // types on the way.
  page->functions["qdr.util.getBrowser"] = [](const List<Value>& with) { return with[1]; };
  EXPECT_EQ(JavaScript::call("qdr.util.getBrowser", 1, "two"), "two");
  EXPECT_TRUE(JavaScript::call("qdr.no.such").isNull());

  JavaScript::addCallback("updateTokens", {listener, &Listener::got});
  // Registered under a name already in use. The value 20 shows that this one has the last word, as
  // got() would leave 10.
  JavaScript::addCallback("updateTokens", {listener, &Listener::gotMore});
  JavaScript::callApp("updateTokens", 10, 20);
  EXPECT_EQ(listener->heard, 20);
}

TEST_F(Services, LeaveTheFullScreenOnlyWhereThereIsAPage) {
  JavaScript::setPage(make<ScriptedPage>());
  Display::fullScreen();
  Environment::init("PROD");
  Display::exitFullScreen();
  EXPECT_TRUE(Display::isFullScreen());
  // The edition is replaced by hand before Display::init(), and the page calls only after that.
  // Under "PROD" above, the same request left the full screen on.
  Environment::shared->edition = {.mobile = false, .web = true, .mirvo = false};
  Display::init();
  JavaScript::callApp("exitFullScreen");
  EXPECT_FALSE(Display::isFullScreen());
}

/// Records what the analytics service would receive.
class Recorder : public AnalyticsClient {
 public:
  void trackEvent(std::int32_t, const Text& name, const Dict& with) override {
    std::string line = name;
    for (const char* key : {"subtype1", "subtype2", "subtype3", "level", "value"}) {
      // A key that is not in the dictionary appears as "null" in the line, so left out fields are
      // compared too.
      line += "|" + StaticFunctions::textOf(with[key]);
    }
    events.push_back(line);
  }
  void trackInviteSent(std::int32_t, const Text&, const Text& tag, const Dict&) override {
    events.push_back(tag);
  }
  std::vector<std::string> events;
};

class Analytics : public WorldTest {
 protected:
  // Members are built before this body runs, so recorder_ is ready although it is declared below.
  Analytics() { KontAgent::shared->client = recorder_; }
  const Ref<Recorder> recorder_ = make<Recorder>();
};

TEST_F(Analytics, NameAnEventAfterItsLastText) {
  KontAgent::trackEvent("Too", "early");
  KontAgent::setUp("key", false, 7);
  // Texts that are all empty make no event, just as nothing is sent before setUp().
  KontAgent::trackEvent("", "", "");
  // The last text becomes the name and the ones before it move to subtype2 and subtype3. The value
  // -1 arrives as null.
  KontAgent::trackEvent("Purchase", "Success", "5-10", -1);
  Globals->xpLevel = 3;
  // The empty third text is passed over, so the second one is the name. Spaces become underscores,
  // and the level 3 set just above is sent along.
  KontAgent::trackEvent("Mobile Banner", "Ads banner Clicks", "", 2);
  KontAgent::trackEvent("Alone");
  KontAgent::shared->DISABLE_KONTAGENT = true;
  KontAgent::trackEvent("Too", "late");
  EXPECT_THAT(recorder_->events, ElementsAre("5-10|Vexel|Purchase|Success|null|null",
                                             "Ads_banner_Clicks|Vexel|Mobile_Banner|null|3|2",
                                             "Alone|Vexel|null|null|3|null"));
}

TEST_F(Analytics, SendFirstStartEventsOnce) {
  // Each round empties the record and calls setUp() again, then sends the same event twice.
  const auto playTwice = [&] {
    recorder_->events.clear();
    KontAgent::setUp("key", false, 7);
    for (int i = 0; i < 2; ++i) KontAgent::trackEvent("Install", "Match", "Start");
    return recorder_->events.size();
  };
  EXPECT_EQ(playTwice(), 2u);
  // For a new player the repeat is dropped. The second round gives 1 and not 0, so setUp() starts
  // the memory of sent events afresh.
  Globals->isNew = true;
  EXPECT_EQ(playTwice(), 1u);
  EXPECT_EQ(playTwice(), 1u);
}

TEST_F(Analytics, TagInvitationsByTheirGuid) {
  KontAgent::setUp("key", false, 7);
  KontAgent::trackInviteSent("NoGift", "InviteFriends", "friend", "abc");
  // The recorded tag is sixteen hexadecimal digits and not the text "abc" that was passed in.
  EXPECT_THAT(recorder_->events, ElementsAre("900150983cd24fb0"));
}

}  // namespace
}  // namespace bg
