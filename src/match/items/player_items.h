#pragma once

#include "match/items/bless.h"
#include "match/items/gift.h"
#include "match/items/mascot.h"

namespace bg {

/// The item views of one player. The app has two sets, which it reuses from match to match.
struct PlayerItems {
  static const PlayerItems& mine();
  static const PlayerItems& opponents();
  /// The own set for the own id, and the opponent's for any other, the bot's included.
  static const PlayerItems& of(std::int32_t userId);

  explicit PlayerItems(bool isMine);

  /// An Error for a text that is no category.
  Ref<VirtualItem> getItem(const Text& category) const;

  const Ref<Mascot> mascot;
  const Ref<Gift> gift;  ///< the one that this player has sent
  const Ref<Bless> bless;
  const Ref<DiceItem> dice;
  const Ref<Cup> cup;
};

}  // namespace bg
