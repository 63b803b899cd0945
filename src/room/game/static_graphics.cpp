/*
 * Works out a player's stakes from what the server has reserved, and reads the player ids from the
 * running match or from the offer that starts one.
 */
#include "room/game/static_graphics.h"

#include "protocol/requests.h"

namespace bg {

Stake PlayerBet::getTotalReserved() const {
  return total_reserved.isNull() ? Stake::empty() : total_reserved;
}

Stake PlayerBet::stakes_in() const {
  // The stakes are what has left the reserve: 100 reserved with 70 left means 30 at stake.
  return total_reserved.isNull() ? Stake::empty() : total_reserved.subtractStake(reserve_left);
}

bool PlayerBet::hasEnoughReserve(const Stake& deltaPot) const {
  return !reserve_left.isNull() && deltaPot.lessOrEqual(reserve_left);
}

List<std::int32_t> OngoingMatch::getOngoingPlayerIds() const {
  List<std::int32_t> ids = List<std::int32_t>::make();
  for (const Ref<PlayerBet>& bet : ongoingPlayerBets) ids.add(bet->getId());
  return ids;
}

bool OngoingMatch::isStartingGameMsg(const Record& message) {
  return message.is<Do_agree_new_match>() || message.is<Do_agree_load_match>();
}

// Call it after isStartingGameMsg has returned true, because a message that is no new match is
// read as a loaded one.
List<std::int32_t> OngoingMatch::getIdsFromStartingGameMsg(const Record& message) {
  return message.is<Do_agree_new_match>() ? message.as<Do_agree_new_match>().players_user_id
                                          : message.as<Do_agree_load_match>().players_user_id;
}

}  // namespace bg
