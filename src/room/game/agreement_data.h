#pragma once

#include "protocol/notifications.h"
#include "room/enumerations.h"
#include "room/game/static_graphics.h"

namespace bg {

/// Whether no player is awaited any more.
inline bool isAgreementReached(const Got_agreement_change& change) {
  return change.waitingForUsers && change.waitingForUsers.empty();
}

// The data for the texts about stakes and agreements.

struct BetChanged {
  Got_stakes_changed delta;
  List<Ref<PlayerBet>> ongoing_player_bets;

  Stake potPerPlayer() const { return ongoing_player_bets.first()->stakes_in(); }
};
FIELDS(BetChanged, delta, ongoing_player_bets)

struct AgreementData {
  std::int32_t lastUserId = -1;  ///< -1: nobody
  EnumAgreementAction lastUserAction;
  Record rejectedMessage;
  List<std::int32_t> agreedByUserIds;
  List<std::int32_t> waitingForUserIds;
  Record message;  ///< the offer
  List<Ref<PlayerBet>> ongoingPlayerBets;
  Record matchOverInfo;  ///< a Got_match_over_info
  std::int32_t my_user_id = 0;
};
FIELDS(AgreementData, lastUserId, lastUserAction, rejectedMessage, agreedByUserIds,
       waitingForUserIds, message, ongoingPlayerBets, matchOverInfo, my_user_id)

}  // namespace bg
