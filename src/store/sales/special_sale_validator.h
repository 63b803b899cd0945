#pragma once

#include "app/i_disposable.h"
#include "app/services/factory.h"
#include "popups/entry/validator_event.h"

namespace bg {

/// Asks the server whether a special sale runs, and starts it if so.
class SpecialSaleValidator final : public EventDispatcher, public IDisposable {
 public:
  /// Raises ValidatorEvent::SPECIAL_SALE_LOADED, whatever the answer, or SPECIAL_SALE_FAILED.
  void getSpecialSaleValidCallback();
  void dispose() override;

 private:
  void loaded(const BGLoaderEvent& answer);
  void failed();

  const Ref<IService> service_ = service();
};

}  // namespace bg
