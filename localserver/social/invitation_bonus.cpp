/*
 * Pays a player a fixed bonus for a match against an invited friend. expectFriend saves the
 * friend's id and match string with the inviter, and payInvitationBonus later compares the
 * opponent with them.
 */
#include "localserver/social/invitation_bonus.h"

namespace bg::local {

namespace {

constexpr std::int32_t BONUS = 500;

struct InvitedFriends {
  std::int32_t expected = 0;
  Text matchString;
  List<std::int32_t> rewarded;
};
FIELDS(InvitedFriends, expected, matchString, rewarded)

}  // namespace

void expectFriend(const Account& inviter, std::int32_t friendId, const Text& matchString) {
  auto invited = inviter.load<InvitedFriends>();
  // One friend is awaited at a time: a new acceptance replaces the earlier one.
  invited.expected = friendId;
  invited.matchString = matchString;
  inviter.save(invited);
}

void payInvitationBonus(const Account& player, std::int32_t opponentId) {
  auto invited = player.load<InvitedFriends>();
  // The expected id stays set after the payment, so the rewarded list is what stops a rematch from
  // paying again.
  if (invited.expected != opponentId || invited.rewarded.contains(opponentId)) return;
  invited.rewarded.add(opponentId);
  player.save(invited);
  player.credit(BONUS, "invitation bonus");
  player.leaveMessage({{"category", "BonusMessage"},
                       {"type", "InviteFriend"},
                       {"bonus", BONUS},
                       {"matchString", invited.matchString}});
}

}  // namespace bg::local
