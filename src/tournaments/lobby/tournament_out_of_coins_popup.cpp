/*
 * Shows how far the balance falls short of the entry fee and sells the way out. init() looks for
 * an offer once and keeps it in offer_, which decides the layout and what the button does: with an
 * offer the row of coins and bonuses appears and the button buys it, without one the button leads
 * to the store. The popup reads currentLocation, so a location must be chosen before it opens.
 */
#include "tournaments/lobby/tournament_out_of_coins_popup.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/services/purchase_source.h"
#include "app/widgets/image.h"
#include "framework/records/from_json.h"
#include "model/player/my_wallet.h"
#include "runtime/art/art.h"
#include "store/coins/page_purchase.h"
#include "store/coins/store_ids_enum.h"
#include "tournaments/flow/tournaments_controller.h"

namespace bg {

namespace {

constexpr double ICON_SIZE = 150;
constexpr double ROW_SPACE = 16;
/// Without an offer the text stands midway between the coins and the button.
constexpr double NO_OFFER_DROP = 110;

/// Puts them side by side around x = 0, wherever their registration points are.
void centreRow(const std::vector<Ref<DisplayObject>>& row) {
  // Starting at minus one space cancels the space counted after the last part. Widths of 100 and
  // 150 give -16 + 116 + 166 = 266, so the row begins at -133 and the second part runs from -17 to
  // 133.
  double width = -ROW_SPACE;
  for (const auto& part : row) width += part->width() + ROW_SPACE;
  double left = -width / 2;
  for (const auto& part : row) {
    // Moves the part by the distance from its present left edge to the wanted one. A part at x =
    // 10 whose edge is at -65 goes to -58, which puts the edge at -133.
    part->setX(part->x() + left - part->bounds().x);
    left += part->width() + ROW_SPACE;
  }
}

}  // namespace

TournamentOutOfCoinsPopup::TournamentOutOfCoinsPopup()
    : TournamentPopup(assets()->tournamentOutOfCoinsPopup()) {}

void TournamentOutOfCoinsPopup::init() {
  offer_ = tournaments->findBestPurchaseOffer();
  showGap();
  ui.button("close_btn", "Button", {this, &Popup::removeMyself});
  if (offer_) {
    showOffer();
    ui.button("buy_btn", "Button", "$" + numberText(offer_->price),
              {this, &TournamentOutOfCoinsPopup::buy});
  } else {
    // The parts that describe an offer are hidden, and the remaining text moves down into their
    // place.
    for (const char* part : {"offer_plate", "txt2_txt", "coin_mc", "txt3_txt"}) ui.hide(part);
    const auto gap = ui.get<DisplayObject>("txt1_txt");
    gap->setY(gap->y() + NO_OFFER_DROP);
    ui.button("buy_btn", "Button", I18n::getVar("Get coins"),
              {this, &TournamentOutOfCoinsPopup::openStore});
  }
}

void TournamentOutOfCoinsPopup::showGap() {
  const std::string opening = "You are missing ";
  // A fee of 5000 and a balance of 3200 give 1800.
  const Text gap = StaticGUI::commaNum(tournaments->currentLocation->entryFee -
                                       MyWallet::instance()->currentBalance());
  // The larger format covers the number alone: it starts at 16, the length of the opening, and
  // ends where the digits do.
  ui.text("txt1_txt", opening + gap + " coins")
      ->setFormat({.size = 45, .colour = 0xFEF7C3}, opening.size(), opening.size() + gap.size());
}

void TournamentOutOfCoinsPopup::showOffer() {
  const auto coin = ui.get<DisplayObject>("coin_mc");
  std::vector<Ref<DisplayObject>> row{ui.get<DisplayObject>("txt2_txt"), coin,
                                      ui.text("txt3_txt", StaticGUI::commaNum(offer_->amount))};
  for (const Value& url : offer_->bonusIcons) {
    const auto icon = ui.own(
        make<Image>(fromJson<Text>(url),
                    Image::Options{.center = true, .width = ICON_SIZE, .height = ICON_SIZE}));
    // centreRow() measures the row within this same call, so the icon gets its full area now, from
    // -75 to 75 around its centre, whatever its picture does.
    icon->setArea(Rect{-ICON_SIZE / 2, -ICON_SIZE / 2, ICON_SIZE, ICON_SIZE});
    // A plus goes before each icon, so two bonuses add four parts to the row.
    for (const Ref<Container>& part :
         {Ref<Container>(Art::create("tournament_plus")), Ref<Container>(icon)}) {
      part->setY(coin->y());
      asset()->add(part);
      row.push_back(part);
    }
  }
  // Must follow the loop, since the width of the whole row decides where the first part begins.
  centreRow(row);
}

// Uses offer_ unchecked, as init() binds it to the button only when there is an offer. The source
// is stored before either way of buying starts.
void TournamentOutOfCoinsPopup::buy() {
  const char* source = PurchaseSource::TOURNAMENT_OUT_OF_COINS;
  Globals->purchaseSource = source;
  if (Environment::isMobile()) {
    const Ref<ICoinsStore> store = Factory::getInstance()->getCoinsStore();
    return store->purchaseProduct(offer_->mobileStoreID, 1,
                                  Dict{{"id", StoreIDsEnum::MISSING_COINS}});
  }
  purchaseThroughPage(Dict{{"item_id", "item_" + offer_->stringID()},
                           {"source", source},
                           {"click_source", source},
                           {"store_id", StoreIDsEnum::MISSING_COINS},
                           {"product", offer_->category}});
}

void TournamentOutOfCoinsPopup::openStore() {
  Globals->purchaseSource = PurchaseSource::TOURNAMENT_OUT_OF_COINS;
  removeMyself();
  App::openCoinsStore();
}

}  // namespace bg
