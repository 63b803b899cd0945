#pragma once

#include "popups/xp/xp_bar.h"

namespace bg {

/// The player's level and XP as one line of text below the top bar.
class XPGameBar final : public XPBar {
 public:
  explicit XPGameBar(const Ref<Container>& art);

  /// The look of a level's number.
  static TextFormat levelFormat() { return {.size = 12, .bold = true, .colour = 0xFFEF00}; }

 protected:
  void render(std::int32_t xp, std::int32_t level, std::int32_t nextLevelXp) override;
};

}  // namespace bg
