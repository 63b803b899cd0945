#pragma once

#include "lobby/view/lobby_view.h"
#include "lobby/view/mobile_lobby_footer.h"

namespace bg {

/// The lobby on phones and tablets: a carousel to swipe, and a footer.
class MobileLobbyView : public LobbyView {
 public:
  MobileLobbyView();

  void setSize(std::int32_t width, std::int32_t height) override;
  const Ref<MobileLobbyFooter>& footer() const { return footer_; }
  Ref<Container> megaBonusPanel() const override { return footer_->megaBonusPanel(); }

 protected:
  virtual Ref<MobileLobbyFooter> createFooter() const { return make<MobileLobbyFooter>(); }

 private:
  static double barScale();

  Ref<ILobbyTopBar> createTopBar() const override;
  void createControls() override;
  double iconScale() const override;

  Ref<MobileLobbyFooter> footer_;
};

}  // namespace bg
