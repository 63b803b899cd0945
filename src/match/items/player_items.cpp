/*
 * Holds the two sets of item views and finds the right set by user id and the right view by
 * category. Callers get references to the same sets each time, so what one caller loads into a
 * view is what the next one sees there.
 */
#include "match/items/player_items.h"

#include "config/static_config.h"

namespace bg {

const PlayerItems& PlayerItems::mine() {
  static const PerWorld<PlayerItems> items{true};
  return *items;
}

const PlayerItems& PlayerItems::opponents() {
  static const PerWorld<PlayerItems> items{false};
  return *items;
}

const PlayerItems& PlayerItems::of(std::int32_t userId) {
  return userId == StaticConfig->my_user_id ? mine() : opponents();
}

// DiceItem and Cup are both plain VirtualItem, so the category passed here is all that tells them
// apart.
PlayerItems::PlayerItems(bool isMine)
    : mascot(make<Mascot>(isMine)),
      gift(make<Gift>(isMine)),
      bless(make<Bless>(isMine)),
      dice(make<DiceItem>(ItemCategory::DICE, isMine)),
      cup(make<Cup>(ItemCategory::CUPS, isMine)) {}

Ref<VirtualItem> PlayerItems::getItem(const Text& category) const {
  if (category == ItemCategory::MASCOTS) return mascot;
  if (category == ItemCategory::GIFTS) return gift;
  if (category == ItemCategory::BLESSINGS) return bless;
  if (category == ItemCategory::DICE) return dice;
  if (category == ItemCategory::CUPS) return cup;
  throw Error("no such item category! category=" + category);
}

}  // namespace bg
