#pragma once

#include "config/user.h"

namespace bg {

/// What the server has reserved from a player for the match.
class PlayerBet final : public Object, public IdEqualityI {
 public:
  PlayerBet() = default;
  explicit PlayerBet(const Ref<User>& ongoingPlayer) : player(ongoingPlayer) {}

  std::int32_t getId() const override { return player->getId(); }
  Stake getTotalReserved() const;
  Stake stakes_in() const;
  /// Whether the stakes can grow by that amount.
  bool hasEnoughReserve(const Stake& deltaPot) const;

  Ref<User> player;
  Stake total_reserved;  ///< null until the server has sent it
  Stake reserve_left;    ///< likewise
};
FIELDS(PlayerBet, player, total_reserved, reserve_left)

/// The match that this client takes part in: `StaticGraphics->isGameInProgress()`.
class OngoingMatch final {
 public:
  bool isGameInProgress() const { return !ongoingPlayerBets.empty(); }
  List<std::int32_t> getOngoingPlayerIds() const;

  /// Whether an offer starts a match, and with whom.
  static bool isStartingGameMsg(const Record& message);
  static List<std::int32_t> getIdsFromStartingGameMsg(const Record& message);

  /// The bets of the players who are still playing, in match order.
  List<Ref<PlayerBet>> ongoingPlayerBets = List<Ref<PlayerBet>>::make();
};
inline const PerWorld<OngoingMatch> StaticGraphics;

}  // namespace bg
