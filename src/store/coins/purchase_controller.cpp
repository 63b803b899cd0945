/*
 * Follows a purchase through the app's events. The begin event shades the app and starts the
 * clock; success, cancel and failure all meet in ended(), which lifts the shade and reports the
 * outcome with its duration. The store id arrives in an event of its own and is kept for those
 * reports.
 */
#include "store/coins/purchase_controller.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/utils.h"
#include "app/services/tracking.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

// Pairs the start of each range of seconds with the label that is tracked for it.
constexpr Utils::Bucket SECONDS[] = {{0, "0-5"},    {5, "5-10"},   {10, "10-15"},
                                     {15, "15-20"}, {20, "20-25"}, {25, "25+"}};

}  // namespace

void PurchaseController::create() {
  // The dereference below creates the instance, whose constructor subscribes. Purchases that begin
  // before create() is called are therefore not shaded or timed.
  static const PerWorld<PurchaseController> controller;
  *controller;
}

PurchaseController::PurchaseController() {
  subscriptions_.onApp(AppEvent::PURCHASE_BEGIN, {this, &PurchaseController::began});
  subscriptions_.onApp(AppEvent::PURCHASE_SUCCESS, {this, [this] { ended("Success"); }});
  subscriptions_.onApp(AppEvent::PURCHASE_CANCEL, {this, [this] { ended("Cancel"); }});
  subscriptions_.onApp(AppEvent::PURCHASE_FAIL, {this, [this] { ended("Failed"); }});
  subscriptions_.onApp(AppEvent::COINS_STORE_DATA_LOADED, {this, &PurchaseController::gotStoreId});
}

void PurchaseController::began() {
  App::showModal(true);
  sinceBegin_.setTime();
}

void PurchaseController::ended(const char* outcome) {
  App::hideModal();
  const auto seconds = static_cast<double>(sinceBegin_.secondsPassed());
  // Tracked with or without a session; only the service's event below depends on the guid.
  KontAgent::trackEvent("Purchase", outcome, Utils::getCloserValueAndLabel(seconds, SECONDS).label);
  if (Globals->guid().empty()) return;  // no session would take it
  service()->trackEvent("deposite", outcome, Globals->purchaseSource, storeId_);
}

void PurchaseController::gotStoreId(const AppEvent& event) {
  // Data that reads as false keeps the former id. Until an event brings one, reports carry 0.
  if (fromJson<bool>(event.data)) storeId_ = fromJson<std::int32_t>(event.data);
}

}  // namespace bg
