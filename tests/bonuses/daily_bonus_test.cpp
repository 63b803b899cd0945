/*
 * The daily slot machine is played here against a service whose replies the test gives by hand.
 * Opening the popup asks for the configuration, then for the number of spins, and with spins left
 * it starts one by itself. The tests then answer, refuse or ignore the requests, wind the clock
 * and check the reels, the texts, the buttons and how often each request was sent.
 */
#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/display_utils.h"
#include "bonuses/daily/slot_machine.h"
#include "bonuses/daily/slot_popup.h"
#include "bonuses/daily/wheels.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/formats/json.h"
#include "runtime/sound/sound.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

constexpr const char* CONFIG = R"({
  "prizes": [{"id": 1, "name": "Coins", "amount": 1500, "type": "coins", "image": "http://x/1"},
             {"id": 2, "name": "<b>Cup</b> & co", "type": "item", "image": "http://x/2"}],
  "daysInRowBonuses": [10, 20, 30, 40, 50, 60, 7000], "invitedFriendBonus": 50,
  "spinsToBuy": 5, "spinsPrice": 0.99, "spins_mobile_store_id": "spins"})";
// The total adds up from CONFIG: 1500 for the prize, 2 friends at 50 each, and 30 for the third
// day in a row make 1630.
constexpr const char* WON =
    R"({"prizeId": 1, "totalFriends": 2, "totalBonus": 1630, "daysInRow": 3})";

class DailyBonus : public ViewTest {
 protected:
  DailyBonus() { loadSession(); }

  /// No picture can be loaded here, so all prizes show their names.
  void open(const char* spins, const Text& config = CONFIG) {
    show<SlotPopup>();
    // The request for spins goes out only after the configuration has come, and a test may open
    // the popup more than once. Waiting for the count to rise above its earlier value makes sure
    // that the answer meets a new request.
    const std::size_t asked = service_->count("getSpins");
    service_->answer("getSlotConfig", config);
    ASSERT_TRUE(clock().windUntil([&] { return service_->count("getSpins") > asked; }));
    service_->answer("getSpins", spins);
  }
  static std::vector<Ref<Wheel>> wheels() {
    return Utils::findDisplayObjects<Wheel>(SlotMachine::getInstance());
  }
  // Reads the numbers of the lit days from the labels of the seven day clips, in ascending order.
  static std::vector<int> litDays() {
    std::vector<int> lit;
    const Controls view(SlotMachine::getInstance()->at(0).as<Container>()->at(0).as<Container>());
    for (int day = 1; day <= 7; ++day) {
      if (view.get<Clip>("days_bonus/day" + std::to_string(day))->label() == "on")
        lit.push_back(day);
    }
    return lit;
  }
};

TEST_F(DailyBonus, StopsTheReelsAfterTheLaterOfTheReplyAndOneSecond) {
  open("3");
  // Three spins were reported, but opening the popup has already used one.
  EXPECT_TRUE(sees("Spin (2 left)"));
  // The first reel stops half a second after the later of the two moments: a reply at 200 ms
  // counts from 1000 and gives 1500, one at 3000 gives 3500. Each further reel stops 200 ms after
  // the one before.
  for (const auto& [reply, firstStop] : {std::pair{200, 1500}, {3000, 3500}}) {
    const std::int64_t start = clock().now();
    clock().wind(reply);
    EXPECT_FALSE(canTap("slot.closePopupBtn"));
    service_->answer("spin", WON);
    int stop = firstStop;
    for (const Ref<Wheel>& wheel : wheels()) {
      clock().windUntil([&] { return wheel->state() == Wheel::State::Idle; });
      EXPECT_NEAR(static_cast<double>(clock().now() - start), stop, 70);
      // Equal positions mean that the reels rest on the same prize.
      EXPECT_EQ(wheel->posY(), wheels()[0]->posY());
      stop += 200;
    }
    ASSERT_TRUE(clock().windUntil([] { return sees("Visit tomorrow and get another free spin"); }));
    EXPECT_TRUE(sees("$1,500") && sees("Friends Bonus(2) = $100") && sees("Total $1,630"));
    // This starts the spin that the next pass measures. The clock does not move in between, so
    // that pass takes its start time at the tap.
    tap("slot.spinBtn");
  }
}

TEST_F(DailyBonus, ClosedDuringTheCountShowsTheFinalAmountsInSilence) {
  open("1");
  service_->answer("spin", WON);
  // The count is on its way to day 3. Closing at day 2 catches it halfway.
  ASSERT_TRUE(clock().windUntil([] { return litDays() == std::vector{2}; }));
  tap("slot.closePopupBtn");
  EXPECT_FALSE(screenPopups_->isShowing());
  // Sounds already playing get a second to end, and then none may start for eight more.
  clock().wind(1000);
  EXPECT_FALSE(clock().windUntil([&] { return !world().sound().playing().empty(); }, 8000));

  show<SlotPopup>();
  EXPECT_TRUE(sees("$1,500") && sees("Friends Bonus(2) = $100") && sees("Total $1,630"));
  EXPECT_THAT(litDays(), ElementsAre(3));
  // Reopening shows the stored result, so neither the configuration nor a spin is requested again.
  EXPECT_EQ(service_->count("getSlotConfig"), 1U);
  EXPECT_EQ(service_->count("spin"), 1U);
}

TEST_F(DailyBonus, ShowsAnItemsNameAsItStandsAndOffersAGuestTheLogin) {
  Globals->isGuest = true;
  open("1");
  service_->answer("spin", R"({"prizeId": 2, "totalBonus": 7000, "daysInRow": 12})");
  ASSERT_TRUE(clock().windUntil([] { return sees("Total $7,000"); }));
  EXPECT_TRUE(sees("<b>Cup</b> & co") && sees("No Friends Bonus") && canTap("slot.loginBtn"));
  // Twelve days in a row light the seventh day, the last there is.
  EXPECT_THAT(litDays(), ElementsAre(7));
  // A won item refreshes the items and not the coins.
  EXPECT_EQ(service_->count("getVirtualItems"), 1U);
  EXPECT_EQ(service_->count("getCoins"), 0U);
}

TEST_F(DailyBonus, StopsOnAnyOfFortyPrizes) {
  const Dict config = parseJson(CONFIG).as<Dict>();
  for (int id = 3; id <= 40; ++id) {
    // Prizes 3 to 40 join the two of CONFIG, each worth ten times its id, so prize 40 shows $400.
    config["prizes"].as<List<Value>>().add(Dict{{"id", id}, {"amount", 10 * id}});
  }
  open("1", jsonText(config));
  service_->answer("spin", R"({"prizeId": 40, "totalBonus": 600})");
  EXPECT_TRUE(clock().windUntil([] { return sees("$400") && sees("Total $600"); }));
}

TEST_F(DailyBonus, ClosesWhenItCannotLoadAndLoadsAgainNextTime) {
  // Three ways to fail: three refused requests, a configuration without prizes, and silence for
  // just over 15 seconds, which is three tries of five seconds. Each must close the popup and
  // leave it able to load later.
  const std::function<void()> failures[] = {
      [&] {
        for (int i = 0; i < 3; ++i) {
          service_->fail("getSlotConfig");
          clock().wind(5050);
        }
      },
      [&] { service_->answer("getSlotConfig", R"({"prizes": []})"); },
      [&] { clock().wind(15100); }};
  for (const auto& failure : failures) {
    show<SlotPopup>();
    failure();
    EXPECT_FALSE(screenPopups_->isShowing());
  }
  open("0");
  EXPECT_TRUE(canTap("slot.buyBtn"));
}

TEST_F(DailyBonus, RepeatsWhatFailsOrStaysUnansweredButNoSpin) {
  show<SlotPopup>();
  service_->fail("getSlotConfig");
  // The requests go out at 0, 5 and 10 seconds, whether the one before was refused or got no
  // answer.
  clock().wind(10'200);
  ASSERT_EQ(service_->count("getSlotConfig"), 3);
  service_->answer("getSlotConfig", CONFIG);
  ASSERT_TRUE(clock().windUntil([&] { return service_->count("getSpins") == 1; }));
  service_->fail("getSpins");
  clock().wind(5100);
  service_->answer("getSpins", "3");
  EXPECT_TRUE(sees("Spin (2 left)"));
  service_->fail("spin");
  // A spin may have been counted by the server although its reply failed, so it must not be sent
  // twice.
  clock().wind(20'000);
  EXPECT_EQ(service_->count("spin"), 1);
}

TEST_F(DailyBonus, UnlocksAfterASpinThatGoesWrong) {
  open("3");
  // The refused spin is given back, so the button says 3 again.
  service_->fail("spin");
  tap("Spin (3 left)");
  // No prize has the id 99. The total still shows and the spin counts as used.
  service_->answer("spin", R"({"prizeId": 99, "totalBonus": 40})");
  clock().wind(1100);
  EXPECT_TRUE(sees("Total $40"));
  tap("Spin (2 left)");
  // After 15 seconds without a reply the popup unlocks, and the spin is not taken off the count.
  clock().wind(15100);
  EXPECT_TRUE(sees("Spin (2 left)") && canTap("slot.closePopupBtn"));
  // No new spin was started, so this late reply belongs to the one given up, and its win is still
  // shown.
  service_->answer("spin", WON);
  service_->answer("getSpins", "1");
  ASSERT_TRUE(clock().windUntil([] { return sees("Visit tomorrow and get another free spin"); }));
  tap("Spin (1 left)");
  service_->answer("spin", R"({"success": false, "reason": "Closed"})");
  EXPECT_EQ(expectReport(),
            "[Throw] Slot machine Spin handler error, Server replied reason=Closed");
}

TEST_F(DailyBonus, ApproachesTheFirstPrizeFromTheEndOfTheStrip) {
  constexpr std::uint32_t FIRST = 0xFFFF0000;
  constexpr std::uint32_t LAST = 0xFF0000FF;
  constexpr std::int32_t SIDE = Wheel::CELL_PIXELS;
  // The strip holds the first prize, the last, and the first once more. That repeated cell lets
  // the reel slide from the last prize into the first without a jump.
  const auto strip = make<Pixels>(SIDE, 3 * SIDE, FIRST);
  strip->fill({0, SIDE, SIDE, SIDE}, LAST);
  const auto wheel = make<Wheel>(0, Wheel::Strip{strip, strip, 2});
  wheel->jumpTo(0);
  wheel->rollTo(0, 0, {});
  ASSERT_TRUE(clock().windUntil([&] { return wheel->posY() < 0; }));
  const Ref<Pixels> window = wheel->at(0).as<Bitmap>()->pixels();
  // Above position 0 the window must show the end of the last prize at its top and the first prize
  // coming in at its bottom.
  EXPECT_EQ(window->at(50, 0), LAST);
  EXPECT_EQ(window->at(50, SIDE - 1), FIRST);
}

}  // namespace
}  // namespace bg
