/*
 * Fills the panel with the level that opens the location and with its price, and hands a purchase
 * over to the hosting page. A click on the buy button leaves full screen, calls the page's script
 * with the location's id, and then reports the click to analytics.
 */
#include "lobby/carousel/unlock_popup.h"

#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"

namespace bg {

UnlockPopup::UnlockPopup(const Ref<Container>& asset, const Ref<Level>& level)
    : SpriteWrapper(asset), level_(level), ui(asset) {
  ui.text("title",
          I18n::getVar("Unlocks at\nlevel $minXPLevel$", {{"minXPLevel", level->minXPLevel}}));
  ui.button("unlock_btn", "unlockPopup.buyBtn", {this, &UnlockPopup::buy});
  ui.text("unlock_btn/price", StaticGUI::commaNum(level->unlockPrice));
  ui.show("unlock_btn", !Environment::isMobile());
}

void UnlockPopup::buy(Event& click) {
  click.stop();  // it is no click on the location
  Display::exitFullScreen();
  JavaScript::call("qdr.backgammon.purchaseLevel", level_->id);
  KontAgent::trackEvent("UnlockLocation", "ClickBuy", level_->name);
}

}  // namespace bg
