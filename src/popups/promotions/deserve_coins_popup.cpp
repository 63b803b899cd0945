/*
 * Fills up to three pack slots from the configuration and hands a purchase over to the hosting
 * page. A tap on a pack, or on the button inside it, ends in buy(), which calls the page, tracks
 * the click and removes the popup without waiting for the outcome.
 */
#include "popups/promotions/deserve_coins_popup.h"

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/java_script.h"
#include "app/services/tracking.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "model/player/my_xp.h"

namespace bg {

namespace {

// The number of slots, named chips1 to chips3. Further configured packs are ignored.
constexpr std::size_t PACKS = 3;
constexpr const char* PROMOTION = "Coins promotion after X matches";

struct DeservedPack {
  // The item id that buy() passes to the page.
  Text name;
  double amount = 0;
  Text price;
};
FIELDS(DeservedPack, name, amount, price)

}  // namespace

DeserveCoinsPopup::DeserveCoinsPopup() : Popup(assets()->newDeserveCoinsPopup()) {}

void DeserveCoinsPopup::init() {
  const auto packs = fromJson<List<DeservedPack>>(StaticConfig->config->deserve);
  for (std::size_t number = 1; number <= PACKS; ++number) {
    const std::string chips = "chips" + std::to_string(number);
    // Slots count from 1 and the list from 0. With two packs, chips3 is hidden.
    if (number > packs.size()) {
      ui.hide(chips);
      continue;
    }
    const DeservedPack& pack = packs[number - 1];
    ui.text(chips + "/amount", "$" + StaticGUI::commaNum(pack.amount));
    // A tap on the button bubbles up to its pack.
    ui.button(chips + "/buy_btn", "deserveCoinsPopup.buyBtn",
              I18n::getVar("buy for $") + pack.price, {this, [] {}});
    // The id is copied into the listener because the list of packs ends with init().
    ui.on(ui.get(chips), PointerEvent::CLICK,
          {this, [this, itemId = pack.name, number] { buy(itemId, number); }});
  }
  ui.button("close_btn", "deserveCoinsPopup.closeBtn", {this, &DeserveCoinsPopup::close});
  KontAgent::trackEvent(PROMOTION, "Show");
}

void DeserveCoinsPopup::buy(const Text& itemId, std::size_t packNumber) {
  JavaScript::call(
      "qdr.bg.user.facebook.purchase",
      Dict{{"item_id", itemId}, {"source", "Promo Store"}, {"click_source", "Deserve coins"}});
  KontAgent::trackEvent(PROMOTION, "Click", "Pack" + std::to_string(packNumber));
  KontAgent::trackEvent("Cashier", "Buy tokens",
                        "Level" + std::to_string(MyXp::instance()->level()));
  removeMyself();
}

void DeserveCoinsPopup::close() {
  KontAgent::trackEvent(PROMOTION, "Click", "Close");
  removeMyself();
}

}  // namespace bg
