#pragma once

#include "runtime/inject/components.h"
#include "store/coins/coins_store_data.h"
#include "store/coins/showcase_popup.h"

namespace bg {

class ICoinsStore;

/// Lets the player choose a coin package and pay for it. It stays open beneath the purchase.
class CoinsStorePopup final : public ShowcasePopup, public Injected {
 public:
  /// The one popup, which is built anew for each showing.
  static Ref<CoinsStorePopup> getInstance();

  CoinsStorePopup();
  void postConstruct() override;

  /// The controller has the offer.
  void storeLoaded();
  void storeLoadingFailed() { close(); }
  /// Raises AppEvent::COINS_STORE_CLOSED.
  void close();

  const Ref<Container>& container() const { return container_; }
  void dispose() override;

 private:
  void showcaseLoaded(const Ref<DisplayObject>& picture) override;
  void loadingFailed() override { close(); }
  void coverPort();
  void addPackage(const CoinsStoreItemVO& item, Point place);
  void addButtons(Point closePlace, Point buyPlace);
  void buyClicked();
  void closeClicked();

  const Ref<Container> container_ = make<Container>();
  Ref<ICoinsStore> coinsStore_;
  Ref<CoinsStoreData> store_;
  Text chosenId_;
};

}  // namespace bg
