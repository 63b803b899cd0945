#pragma once

#include "popups/xp/xp_bar.h"

namespace bg {

/// The XP bar of the lobby's top bar: the points, the level, a fill and a tooltip.
class LobbyXpBar : public XPBar {
 public:
  using XPBar::XPBar;

 protected:
  void render(std::int32_t xp, std::int32_t level, std::int32_t nextLevelXp) override;
};

/// The XP bar of phones and tablets, which also shows the player's name and picture.
class MobileLobbyXpBar final : public LobbyXpBar {
 public:
  explicit MobileLobbyXpBar(const Ref<Container>& asset);
};

}  // namespace bg
