#pragma once

#include "app/services/bg_loader_event.h"
#include "app/widgets/controls.h"
#include "runtime/inject/inject.h"
#include "store/coins/coins_store_data.h"

namespace bg {

/// The answers to CoinsStoreController::loadStore(): AppEvents on the shared dispatcher.
namespace StoreEvents {
inline constexpr const char* OPEN_STORE = "store_events_open_store";  ///< data: the CoinsStoreData
inline constexpr const char* CLOSE_STORE = "store_events_close_store";
}  // namespace StoreEvents

/// Fetches the coins store's offer, and keeps it until the server says that it has changed.
class CoinsStoreController final : public Object, public Injected {
 public:
  void postConstruct() override;

  /// Answers with one of the StoreEvents; before it returns, when the kept offer is fresh.
  void loadStore(bool localPrices);
  /// A new session may be another player's, so the next load asks the server.
  void resetApp();

  const Ref<CoinsStoreData>& data() const { return data_; }
  bool storeMustBeUpdated() const { return storeMustBeUpdated_; }
  bool localPricesEnabled() const { return localPricesEnabled_; }

 private:
  void storeLoaded(const BGLoaderEvent& reply);
  void loadLocalPrices();
  void openFresh();
  void open();
  void close();

  Inject<EventDispatcher> dispatcher_;
  Controls load_;  // the subscriptions of the running load
  Ref<CoinsStoreData> data_;
  bool storeMustBeUpdated_ = true;
  bool localPricesEnabled_ = false;
};

}  // namespace bg
