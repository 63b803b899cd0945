#include "tests/flows/flow_test.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace bg {
namespace {

/// What a player does and sees where coins or items could go astray: driver commands from the start
/// of the app. "not TEXT" tells what must not show by then.
struct RightCoinsCase {
  const char* name;
  std::vector<const char*> commands;
  const char* edition = "mobile";
};

class RightCoins : public FlowTest, public ::testing::WithParamInterface<RightCoinsCase> {};

constexpr const char* GUEST = "tap stateLogin.loginGuestBtn";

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
        RightCoinsCase{"BoughtSpinsShowAlthoughTheirCountIsLost",
                       {"tap lobbyTopBar.slotBtn", "see Visit tomorrow and get another free spin",
                        "server faults?api=getSpins&fail=garbage&times=2", "tap slot.buyBtn",
                        "tap AWESOME!", "wait 5000", "see Spin (5 left)", "tap slot.closeBtn",
                        "server daily?spins=7", "tap lobbyTopBar.slotBtn", "see Spin (7 left)"},
                       "web"},
        RightCoinsCase{"TheDailyBonusOpensOnlyWhileItHasASpin",
                       {"server popups?on=slot", GUEST, "tap slot.closeBtn", "server expire",
                        "wait 25000", "until lobbyTopBar.buyBtn", "not slot.closeBtn"}},
        RightCoinsCase{"AMegaBonusThatWasRefusedCanBeCollected",
                       {GUEST, "until megaBonus.collectBtn",
                        "server faults?api=collectMegaBonusStage&fail=garbage&times=1",
                        "tap megaBonus.collectBtn", "wait 3000", "see $5,000",
                        "tap megaBonus.collectBtn", "see $5,100"}},
        RightCoinsCase{"ALoweredSlotsBetStays",
                       {"server account?coins=5000", "server minigames?draws=1,2,3,4,5,6,7,1,2",
                        "tap lobbyView.slotsBtn", "wait 1000", "tap slots.betDownBtn",
                        "see playfield/$6", "tap slots.spinBtn", "wait 8000", "see playfield/$6"},
                       "web"}),
    [](const auto& test) { return std::string(test.param.name); });

TEST_P(RightCoins, GoToTheRightPlayer) {
  order("tips", {{"seen", "all"}});
  TestApp& ann = startApp({.launch = {.edition = GetParam().edition}});
  for (const char* command : GetParam().commands) {
    SCOPED_TRACE(command);
    constexpr std::string_view NOT = "not ";
    const std::string_view words = command;
    if (words.starts_with(NOT)) {
      EXPECT_FALSE(ann.sees(words.substr(NOT.size())));
    } else if (words.starts_with("tap ")) {
      ann.command("until " + std::string(words.substr(4)));
      ann.command("wait 500");  // popups pop in
      ann.command(words);
    } else {
      ann.command(words);
    }
  }
}

}  // namespace
}  // namespace bg
