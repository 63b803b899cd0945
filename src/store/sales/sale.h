#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <optional>

namespace bg {

class PopupManager;

class SaleEvent final : public Event {
 public:
  static constexpr const char* SALE_UPDATE = "SaleUpdate";  ///< the page has set the store's flag
  /// A sale has started, or the running one has a new offer.
  static constexpr const char* SPECIAL_SALE_STARTED = "SpecialSaleStarted";
  /// No sale runs any more. Dispatched also when none was running.
  static constexpr const char* SPECIAL_SALE_ENDED = "SpecialSaleEnded";

  using Event::Event;
};

/// A running special sale. Its times are milliseconds of Clock::nowWithSleep().
struct SpecialSalePackage {
  std::int64_t t0 = 0;
  std::int64_t totalTime = 0;
  Text name;  ///< for analytics

  /// Negative once the time is up.
  std::int64_t getTimeLeft() const;
};

/// Whether the coins store is on sale, and the player's timed special sale. Raises SaleEvents.
class Sale final : public EventDispatcher {
 public:
  static void init() { getInstance(); }
  static Ref<Sale> getInstance();

  Sale();
  /// Takes the popup manager of the lobby on screen.
  void setMessageManager(const Ref<PopupManager>& msm);

  /// Whether a sale is on, as the hosting page has set it.
  bool isSaleActive() const { return isSaleActive_; }
  bool isSpecialSaleActive() const { return package_.has_value(); }
  const std::optional<SpecialSalePackage>& getSpecialSalePackage() const { return package_; }

  /// Starts or restarts the special sale from the server's offer, if that has time left.
  void gotSpecialSaleStarted(const Value& data);
  void showSpecialSalePopup();
  /// Ends the special sale and closes its popup.
  void deactivateSpecialSale();

 private:
  void setStoreType(const Value& isSale);

  bool isSaleActive_ = false;
  std::optional<SpecialSalePackage> package_;
  Weak<PopupManager> msm_;
};

}  // namespace bg
