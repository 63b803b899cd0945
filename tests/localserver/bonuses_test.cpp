/*
 * Asks a running server over HTTP for spins, bonus stages, side bets and gifts, and checks that
 * each is granted as often as it should be and no more. Time is the fixture's clock, which the
 * tests wind forward by hand. Two tests rebuild the server on one database file to see what
 * outlives a restart. The calendar tests set the time zone of the whole process while their
 * fixture lives.
 */
#include "app/edition/globals.h"
#include "runtime/formats/md5.h"
#include "tests/localserver/backend_test.h"
#include "tests/support/temp_folder.h"

#include <cstdlib>
#include <ctime>

namespace bg::local {
namespace {

using Bonuses = BackendTest;

TEST_F(Bonuses, RefusesASecondSpinAndASecondCollectAlsoAfterARestart) {
  const TempFolder folder;
  const auto restart = [&] {
    // Lets go of the old server first. A plain assignment would construct the new one on the same
    // file while the old one still existed.
    server = nullptr;
    server = make<Backend>(BackendOptions{.data = folder.path / "accounts.db"});
    return signIn("ann");
  };
  const Player before = restart();
  const Dict me{{"user_id", before.account.id()}};
  const Value won = call(before, "spin");
  EXPECT_EQ(call(before, "collectMegaBonusStage", me)["success"], true);

  const Player ann = restart();
  EXPECT_EQ(call(ann, "getSpins"), 0);
  // The refusal is an ordinary reply with status 200, so it leaves no violation behind.
  EXPECT_EQ(call(ann, "spin")["reason"], "UserHasNoSpins");
  EXPECT_EQ(call(ann, "collectMegaBonusStage", me)["success"], false);
  EXPECT_EQ(call(ann, "getMegaBonusStage", me)["stage"], 2);
  // One spin and one stage are paid, each once: a spin that won 250 would leave 5350.
  EXPECT_EQ(ann.account.coins().wallet, 5000 + won["totalBonus"].as<std::int32_t>() + 100);
}

TEST_F(Bonuses, SettlesASideBetOnceAndOnlyWithItsSignatureAndItsDice) {
  const Player ann = signIn("ann");
  // The signed outcome is passed apart from the reported one, so that the two can disagree.
  const auto report = [&](bool isWon, const std::string& signedOutcome) {
    const Text hash = md5("1001double_six" + signedOutcome + "100" + Globals->STATIC_KEY);
    return ask(ann, "processGbEvent",
               {{"hash", hash}, {"event", "double_six"}, {"win", isWon}, {"bet", 100}});
  };
  const auto roll = [&](const Roll& dice) { server->books->noteRoll(ann.account.id(), dice); };
  // The first report contradicts its own signature. The second is signed correctly, but 6-5 is no
  // double six.
  roll({6, 5});
  EXPECT_EQ(report(true, "false").status, 400);
  EXPECT_EQ(report(true, "true").status, 400);
  EXPECT_EQ(takeViolations().size(), 2U);

  roll({5, 5});
  for (int i = 0; i < 2; ++i) report(false, "false");
  EXPECT_EQ(ann.account.coins().wallet, 5000 - 5);
  roll({6, 6});
  for (int i = 0; i < 2; ++i) report(true, "true");
  // The lost bet of 100 costs 5. The won one costs 5 and brings 160, which makes 5150. The
  // repeated reports move no coins.
  EXPECT_EQ(ann.account.coins().wallet, 5000 - 5 - 5 + 160);
  EXPECT_EQ(takeViolations().size(), 1U);
}

TEST_F(Bonuses, MatchesALateSideBetToItsOwnRoll) {
  const Player ann = signIn("ann");
  const auto appTime = [&] { return clock().now(); };
  const auto report = [&](const std::string& event, std::int64_t sentAt) {
    const Text hash = md5("1001" + event + "true100" + Globals->STATIC_KEY);
    return call(ann, "processGbEvent",
                {{"hash", hash}, {"event", event}, {"win", true}, {"bet", 100}, {"time", sentAt}});
  };
  const auto roll = [&](const Roll& dice) { server->books->noteRoll(ann.account.id(), dice); };
  call(ann, "betRollGbEvent", {{"time", appTime()}});
  // Double five falls at 0 s and double six at 7 s. The first report arrives at 9 s but says it
  // was sent at 2 s, so it must be held against the older roll, not the latest.
  roll({5, 5});
  clock().wind(2000);
  const std::int64_t first = appTime();
  clock().wind(5000);
  roll({6, 6});
  clock().wind(2000);
  EXPECT_EQ(report("double_five", first)["success"], true);
  EXPECT_EQ(report("double_six", appTime())["success"], true);
}

/// Days of the player's calendar, in a time zone.
class CalendarDays : public BackendTest {
 protected:
  // In POSIX notation the sign is inverted: JST-9 is nine hours ahead of UTC. The base class has
  // already made the server when this body runs.
  explicit CalendarDays(const char* zone = "JST-9") {
    ::setenv("TZ", zone, 1);
    ::tzset();
  }
  ~CalendarDays() override {
    ::unsetenv("TZ");
    ::tzset();
  }

  /// Winds to that local time in January 2008.
  void windTo(std::int32_t day, std::int32_t hour, std::int32_t minute) {
    std::tm time{};
    time.tm_year = 108;
    time.tm_mday = day;
    time.tm_hour = hour;
    time.tm_min = minute;
    // Lets mktime find out whether summer time applies on that day.
    time.tm_isdst = -1;
    // The clock winds by a duration, so the tests go through their times in ascending order.
    clock().wind(std::int64_t{std::mktime(&time)} * 1000 - static_cast<std::int64_t>(dateNow()));
  }
};

class CalendarDaysInZone : public CalendarDays, public testing::WithParamInterface<const char*> {
 protected:
  // GetParam is static and is set before the fixture is constructed, so a base class initializer
  // may use it.
  CalendarDaysInZone() : CalendarDays(GetParam()) {}
};

// The last one has summer time from the 14th to the 16th.
INSTANTIATE_TEST_SUITE_P(Zones, CalendarDaysInZone,
                         testing::Values("JST-9", "PST8", "PST8PDT,J14/2,J16/2"));

TEST_P(CalendarDaysInZone, EachHasItsFreeSpin) {
  for (std::int32_t day = 12; day < 19; ++day) {
    SCOPED_TRACE(day);
    // From 21:30 to 7:45 is less than 24 hours and, in Japan as on the Pacific coast, falls within
    // one UTC day. Only local dates tell the two spins apart.
    day % 2 == 0 ? windTo(day, 21, 30) : windTo(day, 7, 45);
    const Player ann = signIn("ann");
    EXPECT_EQ(call(ann, "spin")["daysInRow"], day - 11);
    EXPECT_EQ(call(ann, "getSpins"), 0);
  }
}

TEST_F(CalendarDays, EachLetsAFriendHaveOneGift) {
  const Player ann = signIn("ann");
  const auto send = [&] {
    call(ann, "sendGiftToUsers", {{"itemId", -1}, {"thirdPartyIds", List<Value>{"104"}}});
    return call(ann, "getUserGifts")["gifts"].as<List<Value>>().size();  // this friend answers
  };
  for (std::int32_t day = 12; day < 15; ++day) {
    SCOPED_TRACE(day);
    // Evenings 23 hours and 59 minutes apart would fail a limit of 24 hours since the last gift.
    windTo(day, 20, 59 - day);  // a minute earlier each evening
    EXPECT_THAT(call(ann, "getRecentRecipients"), IsJson("[]"));
    EXPECT_EQ(send(), day - 11);
    EXPECT_EQ(send(), day - 11);
    EXPECT_THAT(call(ann, "getRecentRecipients"), IsJson(R"(["104"])"));
  }
}

TEST_F(CalendarDays, GoOnFromAFileThatCountedThemByUtc) {
  constexpr double DAY = 24 * 60 * 60 * 1000;
  const TempFolder folder;
  const auto restart = [&] {
    server = nullptr;
    server = make<Backend>(BackendOptions{.data = folder.path / "accounts.db"});
  };
  restart();
  windTo(12, 7, 45);
  const struct {
    const char* name;
    double clockError;  ///< in milliseconds
    std::int32_t spinsLeft;
  } players[] = {{"ann", 0, 0}, {"ben", 150 * DAY, 1}};
  for (const auto& each : players) {
    const Player player = signIn(each.name);
    call(player, "spin");
    Database& file = server->accounts->database();
    file.run("UPDATE ledger SET date = date + ? WHERE account = ? AND reason = 'daily bonus'",
             {each.clockError, player.account.id()});
    // Stores the day as a count of UTC days. At 7:45 in Japan on the 12th that is still the 11th.
    file.run(
        "UPDATE states SET json = json_object('lastDay', CAST(? / ? AS INTEGER), 'streak', 5) "
        "WHERE account = ? AND name = 'DailyBonus'",
        {dateNow() + each.clockError, DAY, player.account.id()});
  }
  restart();
  windTo(12, 21, 30);
  for (const auto& each : players) EXPECT_EQ(call(signIn(each.name), "getSpins"), each.spinsLeft);
  windTo(13, 7, 45);
  // The stored streak of 5 goes on to 6, also for Ben, whose entries are dated 150 days ahead.
  for (const auto& each : players) EXPECT_EQ(call(signIn(each.name), "spin")["daysInRow"], 6);
}

}  // namespace
}  // namespace bg::local
