#pragma once

#include "lobby/view/mobile_lobby_view.h"
#include "lobby/view/web_lobby_view.h"

namespace bg {

/// The tournament lobby on phones and tablets. It needs a background that this edition's art does
/// not have while its tournaments are off.
class TournamentsMobileLobbyView final : public MobileLobbyView {
  Ref<Container> createBackground() const override;
  double shelfY() const override;
  Ref<MobileLobbyFooter> createFooter() const override { return make<TournamentsLobbyFooter>(); }
};

/// The tournament lobby in a web page. Its tournament button leads back to the lobby.
class TournamentsWebLobbyView final : public WebLobbyView {
  Ref<Container> createBackground() const override;
  double shelfY() const override;
  Ref<Clip> createTournamentsButton() const override;
  Ref<Container> createFader() const override;
};

}  // namespace bg
