/*
 * Fills one text field with the player's level and XP. The level stands in link tags, so the link
 * format set in the constructor styles that number alone.
 */
#include "match/screen/view/xp_game_bar.h"

#include "app/helpers/i18n.h"

namespace bg {

XPGameBar::XPGameBar(const Ref<Container>& art) : XPBar(art) {
  ui.get<TextField>("txt")->setLinkFormat(levelFormat());
}

void XPGameBar::render(std::int32_t xp, std::int32_t level, std::int32_t nextLevelXp) {
  ui.get<TextField>("txt")->setStyledText(
      I18n::getVar("Level <a>$level$</a> ($xp$/$nextLevelXp$)",
                   {{"level", level}, {"xp", xp}, {"nextLevelXp", nextLevelXp}}));
}

}  // namespace bg
