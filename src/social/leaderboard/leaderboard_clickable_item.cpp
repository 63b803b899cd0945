/*
 * Runs a leaderboard entry whose avatar reveals the player's level and balance. Pointer events go
 * to setActive(), which requests the info at the first activation and later shows the loaded
 * fields at once. The state in info_ runs from MISSING through LOADING to LOADED, and
 * deactivateItem() sets it back.
 */
#include "social/leaderboard/leaderboard_clickable_item.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "framework/records/from_json.h"
#include "social/lists/names.h"

#include <utility>

namespace bg {

namespace {

using Item = LeaderboardClickableItem;

struct UserInfo {
  std::int32_t level = 0;
  double bankroll = 0;
};
FIELDS(UserInfo, level, bankroll)

}  // namespace

Item::LeaderboardClickableItem(const Ref<Container>& art, std::int32_t userId, Kind kind)
    : SpriteWrapper(art), ui(art), kind_(kind), userId_(userId) {
  if (ui.has("ballance_title")) ui.text("ballance_title", I18n::getVar("Balance") + ":");
  showUserInfo(false);

  const Ref<Container> avatar = ui.get("avatar");
  const bool byFinger = Environment::isMobile();
  avatar->setChildrenEnabled(false);
  // On mobile the info shows while the finger is held down. With a mouse, a click shows it and
  // leaving the avatar hides it.
  ui.on(avatar, byFinger ? PointerEvent::DOWN : PointerEvent::CLICK,
        {this, [this] { setActive(true); }});
  ui.on(avatar, byFinger ? PointerEvent::UP : PointerEvent::OUT,
        {this, [this] { setActive(false); }});
}

void Item::showName(const Text& name) {
  constexpr std::size_t NAME_LIMIT = 17;
  ui.cutText("user_name", name.empty() ? Text("Jon Doe") : Names::firstWord(name, NAME_LIMIT));
}

void Item::makeClickable(bool on) {
  isClickable_ = on;
  ui.get("avatar")->setHandCursor(on);
}

void Item::showUserInfo(bool on) {
  isInfoShown_ = on;
  for (const char* field : {"level_num", "ballance_num"}) ui.show(field, on);
  // The info takes the place of other fields: name and tokens on a podium card, number and tokens
  // in the other kind, which also has titles to show.
  if (kind_ == Kind::PODIUM_CARD) {
    for (const char* field : {"user_name", "tokens"}) ui.show(field, !on);
    return;
  }
  for (const char* field : {"user_num", "user_tokens"}) ui.show(field, !on);
  for (const char* field : {"level_title", "ballance_title"}) ui.show(field, on);
}

void Item::deactivateItem() {
  makeClickable(false);
  showUserInfo(false);
  for (const char* field : {"level_num", "ballance_num"}) ui.text(field, "");
  // The next activation will ask again, and an answer still under way is dropped by gotInfo(),
  // which accepts one only while LOADING.
  info_ = Info::MISSING;
  isActive_ = false;
}

/// After a failed request the info stays LOADING, so the entry asks no more until it is
/// deactivated.
void Item::setActive(bool active) {
  // A repeated event of the same kind changes nothing. While the entry is not clickable, isActive_
  // is left untouched.
  if (!isClickable_ || std::exchange(isActive_, active) == active) return;
  showUserInfo(active && info_ == Info::LOADED);
  if (info_ != Info::MISSING) return;
  info_ = Info::LOADING;
  ui.onService(BGLoaderEvent::LEADERBOARD_USER_INFO_LOADED, {this, &Item::gotInfo});
  service()->loadLeaderboardUserInfo(userId_);
}

void Item::gotInfo(const BGLoaderEvent& result) {
  // Entries listen to the same service event, so each must pick out the answer for its own user.
  if (info_ != Info::LOADING || result.request["user_id"] != Value(userId_)) return;
  info_ = Info::LOADED;
  const auto user = fromJson<UserInfo>(result.data);
  const bool isCard = kind_ == Kind::PODIUM_CARD;
  // Level 12 reads "Level: 12" on a card and "12" elsewhere, where a separate title names it.
  ui.text("level_num", (isCard ? I18n::getVar("Level") + ": " : "") + std::to_string(user.level));
  ui.text("ballance_num",
          (isCard ? I18n::getVar("B") + ": $" : "$") + StaticGUI::commaNum(user.bankroll));
  // If the pointer has already left, the info is kept but stays hidden until the next activation.
  showUserInfo(isActive_);
}

}  // namespace bg
