/*
 * Puts a ranked user on a podium card, which is built once around a placeholder and refilled by
 * setUser() for each board; until then it shows a zero figure and carries the player's own id.
 */
#include "social/leaderboard/top_card.h"

#include "app/helpers/static_gui.h"
#include "config/static_config.h"

namespace bg {

TopCard::TopCard(const Ref<Container>& placeholder, double pictureSize)
    : LeaderboardClickableItem(placeholder, StaticConfig->my_user_id, Kind::PODIUM_CARD),
      avatar_(ui.avatar("avatar", pictureSize)) {
  showName("");
  ui.text("tokens", "0");
}

void TopCard::setUser(const LeaderboardUser& user, const Text& sign) {
  showName(user.name);
  avatar_->load(user.name.empty() ? Text("") : user.avatar);
  ui.text("tokens", sign + StaticGUI::commaNum(user.value));
  setUserId(user.userID);
  makeClickable(true);
}

}  // namespace bg
