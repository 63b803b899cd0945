#pragma once

#include "lobby/view/lobby_view.h"

namespace bg {

/// The lobby in a web page: carousel arrows, the mini-games, and buttons for sound and full screen.
class WebLobbyView : public LobbyView {
 public:
  WebLobbyView();

  void setSize(std::int32_t width, std::int32_t height) override;
  void updateCarouselButtons() override;
  void showMiniGameButtons() override;

 protected:
  /// The art of the tournament button; null for none.
  virtual Ref<Clip> createTournamentsButton() const;
  /// The art that fades the icons out at the left edge of the play area.
  virtual Ref<Container> createFader() const;

 private:
  Ref<ILobbyTopBar> createTopBar() const override;
  void createControls() override;
  void createSettingButtons();
  std::vector<Ref<DisplayObject>> settingButtons() const;
  void createFaders();
  void fullScreenClicked();
  void raiseFriendsBar(double pageBottom);
  void drawMargins(double width, double height);

  const Ref<Container> row_ = make<Container>();  // the buttons between the shelf and the friends
  Ref<ToggleButton> sfxBtn_;
  Ref<ToggleButton> soundtrackBtn_;
};

}  // namespace bg
