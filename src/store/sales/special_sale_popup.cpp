/*
 * Asks the server for the special sale and, if one runs, offers it with a countdown. init() sends
 * the question, gotAnswer() checks the reply and fixes endsAt_, and showOffer() builds the
 * controls and starts the timer, whose ticks end in removeMyself() at zero. The art appears
 * separately, once its picture has loaded.
 */
#include "store/sales/special_sale_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/time_format.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "framework/records/from_json.h"
#include "runtime/world/timer.h"
#include "runtime/world/world.h"
#include "store/coins/page_purchase.h"
#include "store/sales/special_sale_validator.h"

#include <algorithm>
#include <cmath>

namespace bg {

SpecialSalePopup::SpecialSalePopup() : SalePopup(assets()->newSpecialSalePopup()) {}
// Defined here because the header only forward-declares Timer and ICoinsStore, whose references
// are released with the popup.
SpecialSalePopup::~SpecialSalePopup() = default;

void SpecialSalePopup::init() {
  const auto validator = ui.own(make<SpecialSaleValidator>());
  ui.on(validator, ValidatorEvent::SPECIAL_SALE_LOADED, {this, &SpecialSalePopup::gotAnswer});
  ui.on(validator, ValidatorEvent::SPECIAL_SALE_FAILED, {this, [this] { ui.answer().giveUp(); }});
  ui.answer().begin({this, &Popup::removeMyself});
  // Asked last, so that even an immediate answer finds both listeners and the waiting state in
  // place.
  validator->getSpecialSaleValidCallback();
}

/// The validator also passes on the answers to other popups' questions.
void SpecialSalePopup::gotAnswer(const ValidatorEvent& answer) {
  // A timer means that the offer is already on show; a later answer must not rebuild it or start a
  // second countdown.
  if (timer_) return;
  if (answer.data.isDict()) offer_ = fromJson<SpecialSaleOffer>(answer.data);
  // An answer that is no dictionary leaves offer_ at its defaults, where result is false, so it
  // closes the popup too.
  if (!offer_.result || offer_.secondsLeft() == 0) return removeMyself();
  // Only the difference of the two server times counts, so the player's clock need not agree with
  // the server's. With expiresOn 1000 and serverTime 940, the end lies 60000 ms from now.
  endsAt_ = World::current().clock().nowWithSleep() + offer_.secondsLeft() * 1000;
  if (Environment::isMobile()) coinsStore_ = Factory::getInstance()->getCoinsStore();
  showOffer();
  loadShowcase(offer_.background);
}

void SpecialSalePopup::showOffer() {
  ui.get<TextField>("txt_title")->setText(I18n::getVar(offer_.title));
  ui.text("txt_expires", I18n::getVar(offer_.expiresTitle));
  // Writes the time at once, since the first tick comes a second later.
  showTime();
  ui.button("buy_btn", "specialSalePopup.buyBtn", I18n::getVar(offer_.btnTitle),
            {this, &SpecialSalePopup::buy});
  ui.button("close_btn", "specialSalePopup.closeBtn", {this, &Popup::removeMyself});
  timer_ = make<Timer>(1000);
  ui.on(timer_, Timer::TICK, {this, &SpecialSalePopup::showTime});
  timer_->start();
}

void SpecialSalePopup::showcaseLoaded(const Ref<DisplayObject>& picture) {
  SalePopup::showcaseLoaded(picture);
  // Tracked here and not in init(), so a popup that closes before its picture arrives is not
  // counted as shown.
  track("Show");
}

/// Rounds to seconds, since a tick can come a little early or late.
void SpecialSalePopup::showTime() {
  const auto left = static_cast<double>(endsAt_ - World::current().clock().nowWithSleep());
  // 1600 ms left shows 2 seconds and 1400 ms shows 1. Below 500 ms it becomes 0, which closes the
  // popup; a late tick's negative value is raised to 0 as well.
  const double seconds = std::max(std::round(left / 1000), 0.0);
  ui.text("txt_time", TimeFormat::formatTime(seconds));
  if (seconds == 0) removeMyself();
}

void SpecialSalePopup::buy() {
  Globals->purchaseSource = PurchaseSource::SPECIAL_SALE;
  const auto id = fromJson<Text>(offer_.id);
  if (coinsStore_) {
    coinsStore_->purchaseProduct(id, 1, Dict{{"id", offer_.id}});
  } else {
    purchaseThroughPage({{"item_id", "ss_package" + id},
                         {"source", "Sale Store"},
                         {"item_info", offer_.items},
                         {"store_id", offer_.id},
                         {"click_source", PurchaseSource::SPECIAL_SALE}});
  }
  track("Click");
}

void SpecialSalePopup::track(const char* action) const {
  trackBoth("Special Sale Package Promo", action, fromJson<Text>(offer_.id));
}

void SpecialSalePopup::dispose() {
  // Null when the popup closes before an offer was shown.
  if (timer_) timer_->stop();
  SalePopup::dispose();
}

}  // namespace bg
