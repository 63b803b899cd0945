#pragma once

#include "config/store_item_vo.h"
#include "tournaments/popups/tournament_popup.h"

namespace bg {

/// Tells how many coins are missing for the entry fee, and offers the package that fits best.
/// Without an offer its button opens the coins store.
class TournamentOutOfCoinsPopup final : public TournamentPopup {
 public:
  TournamentOutOfCoinsPopup();
  void init() override;

 private:
  void showGap();
  void showOffer();
  void buy();
  void openStore();

  Ref<StoreItemVO> offer_;
};

}  // namespace bg
