/*
 * Keeps two independent states, the page's sale flag and the timed package, and dispatches an
 * event after each change. The package stays set when its time runs out, until
 * deactivateSpecialSale() clears it.
 */
#include "store/sales/sale.h"

#include "app/display/display.h"
#include "app/services/java_script.h"
#include "framework/records/from_json.h"
#include "popups/app_popups.h"
#include "runtime/world/world.h"
#include "store/sales/special_sale_popup.h"

namespace bg {

namespace {

const PerWorld<Logger> saleLog{"Sale", 10};

}  // namespace

std::int64_t SpecialSalePackage::getTimeLeft() const {
  // With t0 at 10000 and totalTime 60000, a clock of 25000 leaves 45000, and one of 75000 gives
  // -5000.
  return totalTime - (World::current().clock().nowWithSleep() - t0);
}

Ref<Sale> Sale::getInstance() {
  static const PerWorld<Sale> sale;
  return &*sale;
}

Sale::Sale() {
  JavaScript::addCallback("setStoreType", {this, &Sale::setStoreType});
  JavaScript::addCallback("deactivateSpecialSale", {this, &Sale::deactivateSpecialSale});
}

void Sale::setMessageManager(const Ref<PopupManager>& msm) {
  msm_ = msm;
}

void Sale::setStoreType(const Value& isSale) {
  isSaleActive_ = fromJson<bool>(isSale);
  dispatch(SaleEvent(SaleEvent::SALE_UPDATE));
}

void Sale::gotSpecialSaleStarted(const Value& data) {
  if (!data.isDict()) return;
  const auto offer = fromJson<SpecialSaleOffer>(data);
  // An offer without time left is ignored, and a package that is already running stays as it is.
  if (offer.secondsLeft() == 0) return;
  saleLog->info("special sale for ", offer.secondsLeft(), " s");
  package_ = {World::current().clock().nowWithSleep(), offer.secondsLeft() * 1000, offer.btnTitle};
  dispatch(SaleEvent(SaleEvent::SPECIAL_SALE_STARTED));
}

void Sale::showSpecialSalePopup() {
  Display::exitFullScreen();
  // msm_ is weak: once that lobby's manager is gone, no popup appears.
  if (const auto msm = msm_.lock()) msm->showPopup(make<SpecialSalePopup>(), {.background = true});
}

void Sale::deactivateSpecialSale() {
  // Cleared before the event, so listeners already see isSpecialSaleActive() as false.
  package_.reset();
  dispatch(SaleEvent(SaleEvent::SPECIAL_SALE_ENDED));
  for (const Ref<PopupManager>& msm : {AppPopups::instance()->msm(), msm_.lock()}) {
    if (msm) msm->closePopup(Tag<SpecialSalePopup>());
  }
}

}  // namespace bg
