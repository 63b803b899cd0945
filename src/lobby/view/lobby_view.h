#pragma once

#include "lobby/carousel/carousel.h"
#include "lobby/view/i_lobby_top_bar.h"
#include "popups/popup_manager.h"

namespace bg {

/// The display of the lobby and of the tournament lobby, around the port's centre: its layers, the
/// carousel, the bars and two popup managers. The screen decides what taps on its controls do.
/// MobileLobbyView and WebLobbyView add what their editions have.
class LobbyView : public Container, public IDisposable {
 public:
  /// Bottom to top.
  struct Layers {
    Ref<Container> asset, levels, faders, margins, arrows, topBar, footer, lbFriends, buttons,
        megaBonus, baseMiniGame, store, tutorial, inviteNotification, popups, javaPopups,
        levelUpPopup;
    // Hidden at first. They darken the screen behind what they hold.
    Ref<Container> lbTop, slot, collectGifts, rateUs;
  };
  /// A button that the view does not have is null.
  struct Buttons {
    Ref<Button> inviteFriends, tournament, highOrLow, blackjack, slots;
    Ref<Button> left, right, fullScreen;  ///< web edition
  };

  /// The view must be on the stage.
  void init();
  /// Lays the view out for a port of that size, with the carousel at its first icon.
  virtual void setSize(std::int32_t width, std::int32_t height);
  /// The same, but a carousel that has been laid out before stays where it is.
  void resize(std::int32_t width, std::int32_t height);
  /// Fits the carousel's range to the number of its icons.
  void updateCarouselRange();
  /// Shows the arrows that can move the carousel, in a view that has arrows.
  virtual void updateCarouselButtons() {}
  /// Called at most once, when the mini-games have loaded.
  virtual void showMiniGameButtons();

  /// Tells the player that the way into a match or a tournament has failed, unless a notice of the
  /// room framework tells why.
  void tellFailure() const;

  /// Whether a popup, a store, a mini-game, a new level or the leaderboard lies over the lobby.
  bool isCovered() const;

  const Layers& layers() const { return layers_; }
  const Buttons& buttons() const { return buttons_; }
  const Ref<ILobbyTopBar>& topBar() const { return topBar_; }
  const Ref<Carousel>& carousel() const { return carousel_; }
  std::int32_t iconWidth() const { return iconWidth_; }
  /// How much larger than their art the icons stand.
  virtual double iconScale() const { return 1; }
  /// The managers of the lobby's popups, and of the room framework's notices.
  const Ref<PopupManager>& msm() const { return msm_; }
  const Ref<PopupManager>& msmJava() const { return msmJava_; }
  /// Null in a view without a footer.
  virtual Ref<Container> megaBonusPanel() const { return nullptr; }

  void dispose() override { ui.dispose(); }

 protected:
  explicit LobbyView(std::int32_t iconWidth) : iconWidth_(iconWidth) {}

  virtual Ref<Container> createBackground() const;
  /// How far down the background's shelf is drawn.
  virtual double shelfY() const;
  virtual Ref<ILobbyTopBar> createTopBar() const = 0;
  /// Adds the edition's own controls.
  virtual void createControls() = 0;

  /// Puts a button on a layer; its taps are left to the caller or the screen.
  Ref<Button> addButton(const Ref<Container>& layer, const Ref<Clip>& art, const Text& id);
  /// The scale at which a tablet's background and bars are as wide as the port.
  static double tabletArtScale();
  /// Whether five icons fit side by side.
  bool isWide() const { return width_ >= 5 * iconWidth_; }

  Controls ui;
  Buttons buttons_;

 private:
  void createLayers();
  double addBackground();

  const std::int32_t iconWidth_;
  std::int32_t width_ = 0;
  Layers layers_;
  Ref<ILobbyTopBar> topBar_;
  Ref<Carousel> carousel_;
  Ref<PopupManager> msm_;
  Ref<PopupManager> msmJava_;
};

}  // namespace bg
