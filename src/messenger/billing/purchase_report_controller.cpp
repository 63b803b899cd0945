/*
 * Listens on the app's bus for purchases to report and sends each one, serialized, through the
 * mobile service.
 */
#include "messenger/billing/purchase_report_controller.h"

#include "app/app.h"
#include "app/services/factory.h"
#include "framework/logs/logger.h"
#include "messenger/billing/purchase_data.h"
#include "messenger/mobile_service.h"

namespace bg {

namespace {

const PerWorld<Logger> purchaseReportControllerLog{"PurchaseReportController", 100};

}  // namespace

void PurchaseReportController::postConstruct() {
  App::addEventListener(AppEvent::REPORT_PURCHASE,
                        {this, &PurchaseReportController::onReportPurchase});
}

void PurchaseReportController::onReportPurchase(const AppEvent& event) {
  // The event's data can hold any kind of value, so the purchase is unwrapped in two steps, first
  // as an object and then as IPurchaseData. Whatever fails either step becomes null, is logged and
  // goes no further.
  const auto* object = std::get_if<Ref<Object>>(&event.data.data());
  const Ref<IPurchaseData> purchase = object ? object->as<IPurchaseData>() : nullptr;
  if (!purchase)
    return purchaseReportControllerLog->error("onReportPurchase: invalid data ", event.data);
  purchaseReportControllerLog->info("onReportPurchase: ", purchase->toString());
  service().as<MobileService>()->reportPurchase(purchase->serialize());
}

}  // namespace bg
