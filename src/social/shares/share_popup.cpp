/*
 * Builds the popup's two buttons and one row for each pending share. Both buttons clear the
 * pending shares; the main menu button then closes the popup, while the play button hands over to
 * the game screen.
 */
#include "social/shares/share_popup.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/tracking.h"
#include "popups/game_screen.h"
#include "social/shares/share_component.h"

namespace bg {

SharePopup::SharePopup(const Ref<GameScreen>& game, Callback<> onClose)
    : Popup(assets()->newSharePopup()), game_(game), onClose_(std::move(onClose)) {}

void SharePopup::init() {
  ui.button("main_btn", "sharePopup.mainMenuBtn", I18n::getVar("Main Menu"),
            {this, &SharePopup::goToMainMenu});
  if (ui.has("play_btn")) {
    ui.button("play_btn", "sharePopup.playBtn", I18n::getVar("Play New Opponent"),
              {this, &SharePopup::playAgain});
  }
  addRows();
}

void SharePopup::addRows() {
  const double gap = Environment::isPhone() ? 30 : 14;
  // The first row ends one gap above the origin, and a later row starts here. On a phone a first
  // row 100 high goes to y = -30 - 100 = -130, a later one to -15; elsewhere they go to -114 and
  // -14.
  const double secondTop = Environment::isPhone() ? -gap / 2 : -gap;
  bool isFirst = true;
  for (const Ref<Share>& share : Share::getSharesAsArray()) {
    const auto row = ui.own(make<ShareComponent>(share));
    row->moveTo(-row->width() / 2, isFirst ? -gap - row->height() : secondTop);
    add(row);
    isFirst = false;
  }
}

void SharePopup::goToMainMenu() {
  Share::clearShares();
  onClose_();
  removeMyself();
}

/// The popup stays until the search for an opponent replaces it.
void SharePopup::playAgain() {
  Share::clearShares();
  // The popup holds the game only weakly. When the game is gone, the click is still tracked.
  if (const Ref<GameScreen> game = game_.lock()) game->playAgain();
  KontAgent::trackEvent("Click Find New Opponent", "From Share Message");
}

}  // namespace bg
