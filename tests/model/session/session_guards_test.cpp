/*
 * Checks the guards of a session: the word censor, the idle limit, renewal on a phone and the
 * choice of marketing source. The idle tests move the clock, device and network, then read the
 * calls recorded by the shell. IdleTime::init() comes after the limit is set.
 */
#include "app/edition/globals.h"
#include "model/session/ban_words.h"
#include "model/session/idle_time.h"
#include "model/session/marketing.h"
#include "runtime/device/device.h"
#include "tests/model/model_test.h"
#include "tests/support/pointer.h"

namespace bg {
namespace {

using SessionGuards = ModelTest;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

TEST_F(SessionGuards, TheCensorCopesWithAnyListOfWords) {
  // Words act as patterns, so "fo+l" hits "foool", but the malformed "f(x" and "z*", which could
  // match empty text, are taken literally. Empty and null entries are ignored, an empty list does
  // not switch the censor off, and a hit becomes three stars whatever its length.
  const struct {
    List<Value> words;
    const char* line;
    const char* censored;
  } cases[] = {{{"bad", "ugly"}, "Bad, UGLY badge", "***, *** ***ge"},
               {List<Value>::make(), "still bad", "still ***"},
               {{"fo+l", "", nullptr}, "a foool", "a ***"},
               {{"f(x", "a)(b", "c.t"}, "f(x a)(b cat", "*** *** ***"},
               {{"z*"}, "a z* z", "a *** z"}};
  for (const auto& [words, line, censored] : cases) {
    BanWords::init(words);
    EXPECT_EQ(BanWords::censor(line), censored);
  }
}

TEST_F(SessionGuards, TheSessionEndsAfterTheIdleMinutesWithoutATap) {
  IdleTime::init();
  clock().wind(120'000);
  StaticConfig->config->maxIdleTimeInMinutes = 1;
  IdleTime::init();
  for (int i = 0; i < 3; ++i) {
    // Three times 59 s is far beyond the one-minute limit, but each tap restarts the count.
    clock().wind(59'000);
    tapAt({10, 10});
  }
  EXPECT_THAT(shell_->calls, IsEmpty());
  // Three idle minutes bring one popup, not three.
  clock().wind(180'000);
  EXPECT_THAT(shell_->calls, ElementsAre("showIdlePopup"));
}

TEST_F(SessionGuards, APhoneRenewsTheSessionOfAPlayerWhoWasAwayForLonger) {
  StaticConfig->config->maxIdleTimeInMinutes = 1;
  IdleTime::init();
  const struct {
    int secondsAway;
    bool isOnline;
    bool isRenewed;
  } cases[] = {{50, true, false}, {50, false, false}, {60, false, false}, {0, true, true}};
  // The cases build on each other: 60 s away ends the session, but offline it cannot be renewed,
  // so the reset comes in the last case, after 0 s away.
  for (const auto& [secondsAway, isOnline, isRenewed] : cases) {
    world().device().deactivate();
    world().network().setOnline(isOnline);
    clock().wind(secondsAway * 1000);
    world().device().activate();
    EXPECT_THAT(shell_->calls, IsEmpty());
    clock().wind(1000);
    EXPECT_EQ(shell_->calls, std::vector<std::string>(isRenewed ? 1 : 0, "resetApp"));
    // Restarts the idle count; otherwise two cases of 51 s would add up to more than the limit.
    if (!IdleTime::isOver()) tapAt({10, 10});
  }
  shell_->calls.clear();
  world().network().setOnline(false);
  world().network().setOnline(true);
  EXPECT_THAT(shell_->calls, ElementsAre("resetApp"));
}

TEST_F(SessionGuards, OnANewDayAPhoneRenewsTheSessionWhenTheLobbyOpensAndNotBefore) {
  IdleTime::init();
  EXPECT_FALSE(IdleTime::renewSession());
  clock().wind(24 * 60 * 60 * 1000);
  world().device().deactivate();
  world().device().activate();
  // Returning on a new day does not reset the app by itself; renewSession() has to be called, and
  // needs a connection.
  clock().wind(2000);
  EXPECT_THAT(shell_->calls, IsEmpty());
  world().network().setOnline(false);
  EXPECT_FALSE(IdleTime::renewSession());
  world().network().setOnline(true);
  EXPECT_TRUE(IdleTime::renewSession());
}

TEST_F(SessionGuards, TheMarketingSourceWithTheBestPriorityIsSent) {
  Globals->setGuid("g-1");
  Marketing::trySendSource();
  Marketing::setSource(Marketing::APPSFLYER_PRIORITY, "campaign");
  Marketing::setSource(Marketing::DEEP_LINK, "link", "partner");
  // Set last, yet the deep link is sent: priority decides, not order.
  Marketing::setSource(Marketing::PUSHWHOOSH_PRIORITY, "push");
  Marketing::trySendSource();
  Marketing::clear();
  Marketing::setSource(Marketing::PUSHWHOOSH_PRIORITY, "push");
  // Sends nothing, as the count of 1 shows: clear() does not permit a second report.
  Marketing::trySendSource();
  EXPECT_EQ(service_->count("setUserSource"), 1u);
  EXPECT_EQ(service_->last("setUserSource")["source"], Value("link"));
  EXPECT_EQ(service_->last("setUserSource")["affid"], Value("partner"));
}

}  // namespace
}  // namespace bg
