/*
 * Gives the lobby its tournament look by overriding the methods that create its parts: background
 * and shelf height on both platforms, and the button and fader on the web.
 */
#include "lobby/view/tournaments_lobby_views.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "runtime/art/art.h"

namespace bg {

Ref<Container> TournamentsMobileLobbyView::createBackground() const {
  return assets()->newTournamentLobbyBck();
}

double TournamentsMobileLobbyView::shelfY() const {
  return assets()->tournamnetLobbyBckShelfY();
}

Ref<Container> TournamentsWebLobbyView::createBackground() const {
  return assets()->newTournamentLobbyBck();
}

double TournamentsWebLobbyView::shelfY() const {
  return assets()->tournamnetLobbyBckShelfY();
}

// Does not ask whether tournaments are enabled, as the base method does, because this button is
// the way back.
Ref<Clip> TournamentsWebLobbyView::createTournamentsButton() const {
  const Ref<Clip> art = Art::create("green_button_wide");
  Controls(art).text("label", I18n::getVar("Back to lobby"));
  return art;
}

Ref<Container> TournamentsWebLobbyView::createFader() const {
  return Art::create("tournament_lobby_fader");
}

}  // namespace bg
