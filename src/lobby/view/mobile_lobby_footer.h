#pragma once

#include "lobby/banners/mobile_carousel_panel.h"

namespace bg {

/// The strip along the mobile lobby's bottom edge: friends, gifts, the banners, the mega bonus and
/// the tournaments slot.
class MobileLobbyFooter : public Container, public IDisposable {
 public:
  static constexpr const char* LOBBY_BTN_NAME = "lobby_btn";
  static constexpr const char* COMING_SOON_BTN_NAME = "coming_soon_btn";
  static constexpr const char* TOURNAMENT_BTN_NAME = "tournaments_btn";

  MobileLobbyFooter() : MobileLobbyFooter(TOURNAMENT_BTN_NAME, "lobbyFooter.tournamentsBtn") {}

  /// The screen handles its taps.
  Ref<Button> inviteFriendsBtn() const { return ui.get<Button>("invite_friends_btn"); }
  Ref<Button> sendGiftsBtn() const { return ui.get<Button>("send_gifts_btn"); }
  /// Null while tournaments are off. The screen handles its taps.
  const Ref<Button>& tournamentsButton() const { return tournamentsButton_; }
  /// Hidden until the mega bonus fills it.
  Ref<Container> megaBonusPanel() const { return ui.get("megabonus_panel"); }

  void dispose() override { ui.dispose(); }

 protected:
  /// Takes the art name and the automation id of the button in the tournaments slot.
  MobileLobbyFooter(const char* slotButton, const char* slotButtonId);

 private:
  void sendGifts();

  Controls ui;
  Ref<Button> tournamentsButton_;
  Ref<MobileCarouselPanel> bannerPanel_;
};

/// The footer of the tournament lobby, whose tournaments slot leads back to the lobby.
class TournamentsLobbyFooter final : public MobileLobbyFooter {
 public:
  TournamentsLobbyFooter() : MobileLobbyFooter(LOBBY_BTN_NAME, "lobbyFooter.lobbyBtn") {}
};

}  // namespace bg
