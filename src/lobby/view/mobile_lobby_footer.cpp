/*
 * Builds the mobile footer from art that holds several buttons for one slot, and keeps just the
 * one that applies. Which one depends on whether tournaments are on and on the name the
 * constructor is given, so the lobby and the tournament lobby share this code.
 */
#include "lobby/view/mobile_lobby_footer.h"

#include "app/app.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/tracking.h"
#include "lobby/features/lobby_tournaments.h"
#include "runtime/data/letter_case.h"

namespace bg {

MobileLobbyFooter::MobileLobbyFooter(const char* slotButton, const char* slotButtonId)
    : ui(assets()->newLobbyFooter()) {
  add(ui.art());
  ui.own(make<Button>(ui.get<Clip>("invite_friends_btn"), "lobbyFooter.playWithFriendBtn"))
      ->setLabel(upperCase(I18n::getVar("Play with friends")));
  ui.button("send_gifts_btn", "lobbyFooter.sendGiftsBtn", upperCase(I18n::getVar("Gifts")),
            {this, &MobileLobbyFooter::sendGifts});

  const bool hasTournaments = LobbyTournaments::instance()->isTournamentsEnabled();
  // While tournaments are off, both lobbies show the "coming soon" art, whatever button was asked
  // for.
  const std::string_view kept = hasTournaments ? slotButton : COMING_SOON_BTN_NAME;
  for (const char* name :
       {LOBBY_BTN_NAME, COMING_SOON_BTN_NAME, TOURNAMENT_BTN_NAME, "minigames_btn"}) {
    // Compares the text, not the pointers, as `kept` is a string view. The lobby's footer thus
    // keeps "tournaments_btn" and loses the other three.
    if (name != kept) StaticGUI::safeRemoveChild(ui.find<DisplayObject>(name));
  }
  // The "coming soon" art gets no button, which leaves the member null.
  if (hasTournaments) tournamentsButton_ = ui.own(make<Button>(ui.get<Clip>(kept), slotButtonId));

  bannerPanel_ = ui.own(make<MobileCarouselPanel>(ui.get("carousel_panel")));
  megaBonusPanel()->setVisible(false);
}

void MobileLobbyFooter::sendGifts() {
  App::sendMultipleGifts();
  KontAgent::trackEvent("Invite Friends Button", "Clicks", "", 1);
}

}  // namespace bg
