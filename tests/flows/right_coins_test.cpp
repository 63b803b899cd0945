/*
 * Plays lists of driver commands, each against a freshly started app, to check that coins, spins
 * and items reach the right account when replies fail or come late, or when the player changes
 * accounts or leaves. Each case names its edition and device, and one test body starts the app and
 * passes the commands on in order. It treats two kinds in its own way: a tap first waits for its
 * target, and a "not" becomes a check that a text is absent. The rest go to the driver as written.
 */
#include "tests/flows/flow_test.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace bg {
namespace {

/// What a player does and sees where coins or items could go astray: driver commands from the start
/// of the app. "not TEXT" tells what must not show by then.
struct RightCoinsCase {
  // Also becomes the last part of the test's name, so it must be unique and hold only letters,
  // digits and underscores.
  const char* name;
  // Run strictly in order, and the order carries meaning: a fault must be ordered before the step
  // whose request it is to hit. One with "times=1" spends itself on a single request, while one
  // without a limit stays until a bare "server faults" ends it. The case of the next account's
  // items relies on that: the list fails first, then comes once the faults are lifted.
  std::vector<const char*> commands;
  // The defaults let a case give just its name and commands. The values are given by position, so
  // a case that wants another device must write its edition too, as the one with TABLET does.
  const char* edition = "mobile";
  TestDevice device = PHONE;
};

// Each case is a test of its own with its own fixture, so no account, fault or purchase passes
// from one case to the next.
class RightCoins : public FlowTest, public ::testing::WithParamInterface<RightCoinsCase> {};

// Signs the player in as a guest. Every mobile case has it and no web case does. Server orders
// placed before it are already in force when the account signs in, such as a balance of 100 coins
// or a catalogue that gets lost.
constexpr const char* GUEST = "tap stateLogin.loginGuestBtn";

// The amounts follow from a start of 5,000 coins and a package of 38,500: one purchase shows
// $43,500, two show $82,000. A purchase of 12,000 that could not be settled at first joins a later
// one: 43,500 + 12,000 = 55,500, then + 38,500 = 94,000. Item 1 costs 500, so it leaves $4,500, or
// $43,000 with a package. When the page's purchase fails on three lost replies, the next tap
// settles that same purchase, so the sum is $82,000 and not $120,500.
INSTANTIATE_TEST_SUITE_P(
    All, RightCoins,
    ::testing::Values(
        RightCoinsCase{
            "TheNextAccountHearsNothingOfAPaymentThatIsNotItsOwn",
            {GUEST, "tap lobbyTopBar.buyBtn", "server faults?api=reportPurchase&fail=lost&times=1",
             "tap coinsStore.buyBtn", "tap CLOSE", "tap coinsStore.closeBtn", "wait 1000",
             "tap lobbyTopBar.settingsBtn", "wait 1000", "tap login_btn", "see Player 1002",
             "wait 5000", "see $5,000", "not YOU ARE RICH!", "not PAYMENT UNSUCCESSFUL",
             "tap lobbyTopBar.buyBtn", "tap coinsStore.buyBtn", "see YOU ARE RICH!",
             "see $43,500"}},
        RightCoinsCase{
            "APurchaseThatCannotBeSettledBlocksNoOther",
            {GUEST, "until lobbyTopBar.buyBtn", "billing own coins_12000",
             "server faults?api=reportPurchase&fail=garbage&times=2", "tap lobbyTopBar.buyBtn",
             "tap CLOSE", "tap coinsStore.buyBtn", "see YOU ARE RICH!", "see $43,500",
             "tap AWESOME!", "wait 5000", "not PAYMENT UNSUCCESSFUL", "tap coinsStore.buyBtn",
             "see YOU ARE RICH!", "see $55,500", "tap AWESOME!", "see $94,000"}},
        RightCoinsCase{
            "APurchaseThatWasNotConsumedIsToldOnce",
            {GUEST, "tap lobbyTopBar.buyBtn", "wait 1000", "billing fail consume",
             "tap coinsStore.buyBtn", "tap AWESOME!", "billing hold", "tap coinsStore.buyBtn",
             "wait 5000", "not YOU ARE RICH!", "billing pay", "see YOU ARE RICH!", "see $82,000"}},
        RightCoinsCase{
            "ThePagesPurchaseIsPaidOnceWhenItsReplyIsLost",
            {"tap lobbyTopBar.buyBtn", "server faults?api=pagePurchase&fail=lost&times=1",
             "tap coinsStore.buyBtn", "tap AWESOME!", "see $43,500",
             "server faults?api=pagePurchase&fail=lost&times=3", "tap coinsStore.buyBtn",
             "tap CLOSE", "tap coinsStore.buyBtn", "tap AWESOME!", "wait 5000", "see $82,000"},
            "web"},
        RightCoinsCase{
            "ThePagesPurchaseShowsAlthoughAnOlderBalanceComesLater",
            {"tap lobbyTopBar.storeBtn", "wait 1000",
             "server faults?api=getCoins&delay=8000&times=1", "tap item_1/item.buyWithCoinsBtn",
             "see item_1/Owned", "tap lobbyTopBar.buyBtn", "tap coinsStore.buyBtn", "tap AWESOME!",
             "wait 10000", "see $43,000"},
            "web"},
        RightCoinsCase{"BoughtSpinsShowAlthoughTheirCountIsLost",
                       {"tap lobbyTopBar.slotBtn", "wait 15000",
                        "see Visit tomorrow and get another free spin",
                        "server faults?api=getSpins&fail=garbage&times=2", "tap slot.buyBtn",
                        "tap AWESOME!", "wait 5000", "see Spin (5 left)", "tap slot.closeBtn",
                        "server daily?spins=7", "tap lobbyTopBar.slotBtn", "see Spin (7 left)"},
                       "web"},
        RightCoinsCase{"ALateCountOffersNoSpinTwice",
                       {"until lobbyTopBar.slotBtn", "server daily?spins=2",
                        "tap lobbyTopBar.slotBtn", "see Spin (2 left)", "tap slot.closeBtn",
                        "server faults?api=getSpins&delay=3000&times=1", "tap lobbyTopBar.slotBtn",
                        "tap slot.spinBtn", "wait 5000", "see Spin (1 left)"},
                       "web"},
        RightCoinsCase{
            "TheDailyBonusOpensOnlyWhileItHasASpin",
            {"server popups?on=slot", GUEST, "wait 15000", "tap slot.closeBtn", "server expire",
             "wait 25000", "until lobbyTopBar.buyBtn", "not slot.closeBtn"}},
        RightCoinsCase{"TheItemsComeAfterALostCatalogue",
                       {"server faults?api=getVirtualItems&fail=lost&times=1", GUEST,
                        "tap lobbyTopBar.storeBtn", "see item_1/$500"}},
        RightCoinsCase{"TheItemsComeAfterALostList",
                       {"server faults?api=getItemsStore&fail=lost&times=2", GUEST, "wait 5000",
                        "tap lobbyTopBar.storeBtn", "wait 5000", "tap store.closeBtn", "wait 1000",
                        "tap lobbyTopBar.storeBtn", "see item_1/$500"}},
        RightCoinsCase{
            "TheNextAccountDoesNotSeeTheItemsOfTheLast",
            {"server item?itemId=1", GUEST, "tap lobbyTopBar.storeBtn", "see item_1/Owned",
             "tap store.closeBtn", "wait 1000", "server faults?api=getItemsStore&fail=garbage",
             "tap lobbyTopBar.settingsBtn", "wait 1000", "tap login_btn", "see Player 1002",
             "tap lobbyTopBar.storeBtn", "wait 1000", "not item_1/Owned", "tap store.closeBtn",
             "server faults", "wait 1000", "tap lobbyTopBar.storeBtn", "see item_1/$500"}},
        RightCoinsCase{
            "AFailedItemPurchaseIsToldAndBlocksNoOther",
            {GUEST, "tap lobbyTopBar.storeBtn", "wait 1000",
             "server faults?api=purchaseItem&fail=garbage&times=1",
             "tap item_1/item.buyWithCoinsBtn", "see PAYMENT UNSUCCESSFUL", "tap CLOSE",
             "wait 1000", "tap item_2/item.buyWithCoinsBtn", "see item_2/Owned", "see $4,200"}},
        RightCoinsCase{"AnItemWhoseBuyerLosesTheNetworkShowsWhenItIsBack",
                       {GUEST, "tap lobbyTopBar.storeBtn", "wait 1000",
                        "server faults?api=purchaseItem&delay=5000&times=1",
                        "tap item_1/item.buyWithCoinsBtn", "wait 1000", "network off", "wait 3000",
                        "network on", "see item_1/Owned", "see $4,500"}},
        RightCoinsCase{"ASecondClickBuysNoItemForDollarsTwice",
                       {"server account?level=3", "page-reload", "tap lobbyTopBar.storeBtn",
                        "wait 800", "tap store.rightBtn", "tap item_3/$4.99", "wait 100",
                        "tap-if item_3/$4.99", "wait 100", "tap-if item_3/$4.99", "wait 100",
                        "tap-if item_3/$4.99", "wait 100", "tap-if item_3/$4.99",
                        "see item_3/Use (unlimited)", "wait 2000", "not PAYMENT UNSUCCESSFUL"},
                       "web"},
        RightCoinsCase{"AnItemIsNotPromisedWithoutTheCoins",
                       {"server popups?on=announcements", "server account?coins=100",
                        "server announcement?type=get-it-now&id=1&picture=dice", "page-reload",
                        "wait 10000", "tap Get it now", "see item_1/$500", "not It's yours!"},
                       "web"},
        RightCoinsCase{
            "AnItemIsNotPromisedBelowItsLevel",
            {"server popups?on=announcements", "server account?coins=50000",
             "server announcement?type=get-it-now&id=5&picture=dice", "page-reload", "wait 10000",
             "tap Get it now", "see Unlock level 3", "not It's yours!", "wait 2000", "see $50,000"},
            "web"},
        RightCoinsCase{
            "AnItemIsSoldBeforeTheListHasCome",
            {"server popups?on=announcements",
             "server announcement?type=buy-it-now&id=8&picture=dice",
             "server faults?api=getVirtualItems&delay=20000", "page-reload", "tap Buy it now",
             "page-called qdr.backgammon.store.purchaseItemFb", "server faults"},
            "web"},
        RightCoinsCase{
            "AMatchLeftToTheBotIsPaidForBeforeTheNext",
            {"server account?coins=100&wins=3&losses=2", GUEST, "tap location_1", "see StateSingle",
             "wait 3000", "suspend", "activate", "until lobbyTopBar.buyBtn", "wait 1000", "see $0",
             "tap location_1", "see You ran out of coins"}},
        RightCoinsCase{
            "AGuestWhoSignsInForWantOfCoinsBuysThemForTheNewAccount",
            {"server account?coins=100&wins=3&losses=2", GUEST, "tap location_1", "turn",
             "server timeout", "tap endGamePopup.playAgainBtn", "see You ran out of coins",
             "wait 1000", "click 500 250", "tap loginPopup.loginBtn", "see Player 1002",
             "tap lobbyTopBar.buyBtn", "tap coinsStore.buyBtn", "see $43,500"}},
        RightCoinsCase{
            "AGuestWhoseSignInEndsInTheStoreBuysNoneThere",
            {"server account?coins=100&wins=3&losses=2", GUEST, "tap location_1", "turn",
             "server timeout", "tap endGamePopup.playAgainBtn", "see You ran out of coins",
             "server faults?api=get_profile&delay=9000&times=1", "wait 1000", "click 500 250",
             "tap loginPopup.loginBtn", "tap loginPopup.closeBtn", "tap zeroCoinsPopup.buyBtn",
             "see coinsStore.buyBtn", "wait 5000", "see Player 1002", "not coinsStore.buyBtn"}},
        RightCoinsCase{"AGuestWhoHasSignedInDuringTheMatchIsOfferedNoneAfterIt",
                       {"server account?coins=100&wins=3&losses=2", GUEST, "tap location_1", "turn",
                        "tap input_field", "tap loginPopup.loginBtn",
                        "see You can chat once back in the lobby", "wait 3000", "see StateSingle",
                        "server timeout", "tap endGamePopup.playAgainBtn", "see Player 1002"},
                       "mobile",
                       TABLET},
        RightCoinsCase{"AMegaBonusThatWasRefusedCanBeCollected",
                       {GUEST, "until megaBonus.collectBtn",
                        "server faults?api=collectMegaBonusStage&fail=garbage&times=1",
                        "tap megaBonus.collectBtn", "wait 3000", "see $5,000",
                        "tap megaBonus.collectBtn", "see $5,100"}},
        RightCoinsCase{"ALoweredSlotsBetStays",
                       {"server account?coins=5000", "server minigames?draws=1,2,3,4,5,6,7,1,2",
                        "tap lobbyView.slotsBtn", "wait 1000", "tap slots.betDownBtn",
                        "see playfield/$6", "tap slots.spinBtn", "wait 8000", "see playfield/$6"},
                       "web"},
        RightCoinsCase{"AutoSpinsLeaveAMatchItsStake",
                       {"until lobbyTopBar.buyBtn", "server account?wins=3&coins=560&level=5",
                        "page-reload", "server minigames?draws=1,2,3,4,5,6,3,1,2,1,2,3,4,5,6,3,1,2",
                        "tap lobbyView.slotsBtn", "wait 1000", "tap slots.autoSpinBtn",
                        "tap location_3", "wait 10000", "see StateSingle", "see $500"},
                       "web"},
        RightCoinsCase{
            "TheMiniGamesComeWithTheNextLobby",
            {"until lobbyTopBar.buyBtn", "server faults?api=HoLGetConfig&fail=garbage&times=1",
             "page-reload", "until lobbyTopBar.buyBtn", "wait 3000", "not lobbyView.slotsBtn",
             "key F2", "wait 3000", "key F3", "until lobbyView.slotsBtn"},
            "web"}),
    [](const auto& test) { return std::string(test.param.name); });

// The one body for all cases. A failed "not" is noted and the case goes on, so a single run can
// report several of them.
TEST_P(RightCoins, GoToTheRightPlayer) {
  // Ordered before the app starts, so that it already holds when the first session begins.
  order("tips", {{"seen", "all"}});
  // Starts the app without signing in, so a mobile case begins at the login screen and has to take
  // GUEST's step itself.
  TestApp& ann = startApp({.device = GetParam().device, .launch = {.edition = GetParam().edition}});
  for (const char* command : GetParam().commands) {
    // Names the command in the message of a failure, which would otherwise point to the same few
    // lines for every case.
    SCOPED_TRACE(command);
    // The space belongs to the prefix, so cutting off its four characters leaves the bare text:
    // "not YOU ARE RICH!" looks for "YOU ARE RICH!".
    constexpr std::string_view NOT = "not ";
    const std::string_view words = command;
    if (words.starts_with(NOT)) {
      // Looks once, at this moment, and does not wait. A text that would come a second later
      // passes unnoticed, so a case must first let enough time go by, with a "wait" or by waiting
      // for something else to show.
      EXPECT_FALSE(ann.sees(words.substr(NOT.size())));
    } else if (words.starts_with("tap ")) {
      // Waits until the target can be reached, so cases need no "wait" for a screen that is still
      // loading. The four characters cut off are "tap ". The space also keeps "tap-if" out of this
      // branch: the case of the second click needs its taps 100 milliseconds apart, and the pause
      // below would spread them out.
      ann.command("until " + std::string(words.substr(4)));
      // Every tap thus takes at least half a second of the app's time, which counts towards delays
      // ordered earlier in the case.
      ann.command("wait 500");  // popups pop in
      ann.command(words);
    } else {
      // Everything else goes through unchanged, from "wait" and "see" to the orders for the
      // server, the billing and the network.
      ann.command(words);
    }
  }
}

}  // namespace
}  // namespace bg
