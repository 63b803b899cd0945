/*
 * Offers an idle player the configured package when the page calls "showAFKMessage". The
 * constructor parses the offer, init() fills in texts and buttons and requests the picture, and
 * the art stays hidden until that picture arrives. buy() hands the offer's items back to the page.
 */
#include "store/sales/special_sale_afk_popup.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/widgets/image.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "popups/popup_manager.h"
#include "store/coins/page_purchase.h"

namespace bg {

namespace {

constexpr const char* SOURCE = "AFK Sale Store";

struct AfkItem {
  Text amount;
  Text title;
  Text image;
};
FIELDS(AfkItem, amount, title, image)

}  // namespace

void SpecialSaleAFKPopup::listenToPage(const Ref<PopupManager>& lobbyManager) {
  const auto show = [manager = lobbyManager.get()] {
    // Read at each call, so the popup shows the offer configured at that moment. A call without an
    // offer, or while the manager shows a popup, is dropped and not queued.
    const Value& offer = StaticConfig->config->afk;
    if (offer.isNull() || manager->isShowing()) return;
    manager->showPopup(make<SpecialSaleAFKPopup>(offer), {.background = true});
  };
  JavaScript::addCallback("showAFKMessage", {lobbyManager, show});
}

SpecialSaleAFKPopup::SpecialSaleAFKPopup(const Value& data)
    : SalePopup(assets()->newSpecialSaleAFKPopup()), offer_(fromJson<AfkOffer>(data)) {}

void SpecialSaleAFKPopup::init() {
  showItems();
  ui.button("buy_btn", "specialSaleAFKPopup.buyBtn", I18n::getVar(offer_.btnTitle),
            {this, &SpecialSaleAFKPopup::buy});
  ui.button("close_btn", "specialSaleAFKPopup.closeBtn", {this, &Popup::removeMyself});
  loadShowcase(offer_.background);
}

void SpecialSaleAFKPopup::showItems() {
  // Blanked first, so that a short item list leaves none of the art's own text standing. One item
  // fills titles 1 and 3; title 2 and the picture need a second.
  for (const char* name : {"txt_title1", "txt_title2", "txt_title3"}) ui.text(name, "");
  const auto items = fromJson<List<AfkItem>>(offer_.items);
  if (items.empty()) return;
  ui.text("txt_title1", I18n::getVar("$" + items[0].amount + " " + items[0].title));
  ui.text("txt_title3", I18n::getVar("Only $" + offer_.price));
  if (items.size() < 2) return;
  ui.text("txt_title2", I18n::getVar(items[1].title));
  ui.get("item_place")->add(ui.own(make<Image>(items[1].image, Image::Options{.center = true})));
}

void SpecialSaleAFKPopup::buy() {
  // An id that reads as 12 becomes "ss_package12".
  purchaseThroughPage({{"item_id", "ss_package" + fromJson<Text>(offer_.id)},
                       {"source", SOURCE},
                       {"item_info", offer_.items},
                       {"click_source", SOURCE}});
}

}  // namespace bg
