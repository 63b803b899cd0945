/*
 * Fills a row's texts when it is built, but leaves its pictures to loadAvatar(), so that rows
 * which are never scrolled into view request no images.
 */
#include "social/leaderboard/leaderboard_scroller_item.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/widgets/image.h"

#include <utility>

namespace bg {

namespace {
constexpr Point ROW_PRIZE_PLACE{305, 38};
}

// The base is initialised before the members, so it reads user.userID before user is moved into
// user_.
LeaderboardScrollerItem::LeaderboardScrollerItem(LeaderboardUser user, const Text& sign,
                                                 std::int32_t prizeId, double pictureSize)
    : LeaderboardClickableItem(assets()->newSegmentedLeaderboardItem(), user.userID, Kind::ROW),
      user_(std::move(user)),
      prizeId_(prizeId),
      avatar_(ui.avatar("avatar", pictureSize)) {
  showName(user_.name);
  ui.text("user_tokens", sign + StaticGUI::commaNum(user_.value));
  ui.text("level_title", I18n::getVar("Level") + ":");

  // The art's first child marks the player's own row; in other rows it stays in place, fully
  // transparent.
  const Ref<DisplayObject> highlight = ui.art()->at(0);
  highlight->setAlpha(isMine() ? 1 : 0);
  const Ref<TextField> place =
      ui.text("user_num", user_.position == 0 ? Text("") : StaticGUI::commaNum(user_.position));
  // Centred by the height of the text, so this has to follow setting it.
  place->setY((ui.art()->height() - place->textHeight()) / 2);
}

bool LeaderboardScrollerItem::isMine() const {
  return user_.userID == Globals->userId;
}

void LeaderboardScrollerItem::loadAvatar() {
  // The flag is set before any loading starts, so repeated calls while scrolling return here.
  if (std::exchange(isAvatarLoaded_, true)) return;
  if (!user_.name.empty()) avatar_->load(user_.avatar);
  if (prizeId_ == NO_PRIZE) return;
  const auto prize =
      make<Image>(LeaderboardPrize::find(prizeId_).medium_image, Image::Options{.center = true});
  prize->moveTo(ROW_PRIZE_PLACE);
  ui.art()->add(prize);
}

}  // namespace bg
