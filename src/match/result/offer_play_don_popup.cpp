/*
 * Wires the amount and two buttons: accepting goes to the game screen, declining to the callback
 * from the constructor, and neither handler removes the popup.
 */
#include "match/result/offer_play_don_popup.h"

#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "model/stats.h"

namespace bg {

OfferPlayDONPopup::OfferPlayDONPopup(std::int32_t bet, const Ref<GameScreen>& game,
                                     Callback<> onClose)
    : Popup(assets()->newDONOfferPopup()), bet_(bet), game_(game), onClose_(std::move(onClose)) {}

void OfferPlayDONPopup::init() {
  ui.text("tokens_txt", "$" + StaticGUI::commaNum(bet_));
  ui.button("double_btn", "offerPlayDONPopup.doubleBtn", {this, &OfferPlayDONPopup::accept});
  ui.button("close_btn", "offerPlayDONPopup.closeBtn", {this, [this] { onClose_(); }});
}

void OfferPlayDONPopup::accept() {
  game_.lock()->playDoubleOrNothing();
  // Raised before it is sent, so the first acceptance is reported as "1". `DonRounds` sets the
  // counter back to 0 in its constructor.
  ++Stats->playDONCounter;
  KontAgent::trackEvent("Double or nothing Offer", "Accept", std::to_string(Stats->playDONCounter));
}

}  // namespace bg
