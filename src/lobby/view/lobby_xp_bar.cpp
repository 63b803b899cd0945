/*
 * Writes the player's progress into the XP bar's art and, for the mobile edition, the name and
 * picture once on construction.
 */
#include "lobby/view/lobby_xp_bar.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "config/static_config.h"

#include <algorithm>

namespace bg {

void LobbyXpBar::render(std::int32_t xp, std::int32_t level, std::int32_t nextLevelXp) {
  ui.text("xp_tf", std::to_string(xp) + "/" + std::to_string(nextLevelXp));
  ui.text("xp_level_tf", std::to_string(level));
  // 150 of 600 points fill a quarter. Without a next level the bar is empty, which also avoids
  // dividing by zero.
  const double filled = nextLevelXp > 0 ? static_cast<double>(xp) / nextLevelXp : 0;
  // More points than the level needs must not stretch the mask beyond the bar.
  ui.get("mask_mc")->setScaleX(std::clamp(filled, 0.0, 1.0));
  tooltip()->setTitle(I18n::getVar("$xpLeft$ Experience points to level $nextLevel$",
                                   {{"xpLeft", nextLevelXp - xp}, {"nextLevel", level + 1}}));
}

MobileLobbyXpBar::MobileLobbyXpBar(const Ref<Container>& asset) : LobbyXpBar(asset) {
  const Ref<User> me = StaticConfig->my_user;
  const Ref<TextField> name = ui.text("name_tf", me->name());
  // The whole name is set first, since only then can the field tell whether it fits.
  if (name->overflows()) ui.cutText("name_tf", me->name());
  ui.avatar("avatar", Environment::isPhone() ? 115 : 122, me->avatarUrl());
}

}  // namespace bg
