#pragma once

#include "runtime/data/record.h"
#include "store/sales/sale_popup.h"

namespace bg {

/// The configuration's offer for idle players.
struct AfkOffer {
  Value id;
  Text price;
  Text btnTitle;
  Text background;
  Value items;  ///< the coins, then the item; the hosting page gets them as they are
};
FIELDS(AfkOffer, id, price, btnTitle, background, items)

/// The web edition's offer for a player who has been idle: coins and an item for one price.
class SpecialSaleAFKPopup final : public SalePopup {
 public:
  /// Answers the page callback "showAFKMessage" on that manager, unless it shows something else.
  static void listenToPage(const Ref<PopupManager>& lobbyManager);

  explicit SpecialSaleAFKPopup(const Value& data);
  void init() override;

 private:
  void showItems();
  void buy();

  const AfkOffer offer_;
};

}  // namespace bg
