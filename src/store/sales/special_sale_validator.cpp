/*
 * Puts the special sale question to the service and relays the outcome as its own events. A
 * positive answer goes to Sale first, so listeners to SPECIAL_SALE_LOADED run after the sale state
 * has been updated. A negative one is relayed as well, which lets the asker close.
 */
#include "store/sales/special_sale_validator.h"

#include "framework/records/from_json.h"
#include "model/player/drop_potential.h"
#include "model/stats.h"
#include "store/sales/sale.h"

namespace bg {

void SpecialSaleValidator::getSpecialSaleValidCallback() {
  service_->listen(BGLoaderEvent::SPECIAL_SALE_LOADED, {this, &SpecialSaleValidator::loaded});
  service_->listen(BGLoaderEvent::SPECIAL_SALE_FAILED, {this, &SpecialSaleValidator::failed});
  service_->getSpecialSale(Stats->isWinner, DropPotential::isDrop100());
}

void SpecialSaleValidator::loaded(const BGLoaderEvent& answer) {
  if (fromJson<bool>(answer.data["result"]))
    Sale::getInstance()->gotSpecialSaleStarted(answer.data);
  dispatch(ValidatorEvent(ValidatorEvent::SPECIAL_SALE_LOADED, answer.data));
}

void SpecialSaleValidator::failed() {
  dispatch(ValidatorEvent(ValidatorEvent::SPECIAL_SALE_FAILED));
}

void SpecialSaleValidator::dispose() {
  // Must name the same object and method pairs as getSpecialSaleValidCallback(), or the listeners
  // would stay on the service.
  service_->unlisten(BGLoaderEvent::SPECIAL_SALE_LOADED, {this, &SpecialSaleValidator::loaded});
  service_->unlisten(BGLoaderEvent::SPECIAL_SALE_FAILED, {this, &SpecialSaleValidator::failed});
}

}  // namespace bg
