/*
 * Passes the service's answer on as a ValidatorEvent, with its data on success and without any on
 * failure.
 */
#include "popups/entry/free_gifts_validator.h"

#include "app/services/factory.h"
#include "popups/entry/validator_event.h"

namespace bg {

void FreeGiftsValidator::getFreegiftsValidCallback() {
  // Both listeners are added before the request, so that even an immediate answer finds them.
  service()->listen(BGLoaderEvent::FREE_GIFTS_VALID_LOADED, {this, &FreeGiftsValidator::loaded});
  service()->listen(BGLoaderEvent::FREE_GIFTS_VALID_FAILED, {this, &FreeGiftsValidator::failed});
  service()->getFreeGiftsPopupValid();
}

void FreeGiftsValidator::loaded(const BGLoaderEvent& result) {
  dispatch(ValidatorEvent(ValidatorEvent::FREE_GIFTS_LOADED, result.data));
}

void FreeGiftsValidator::failed() {
  dispatch(ValidatorEvent(ValidatorEvent::FREE_GIFTS_FAILED));
}

}  // namespace bg
