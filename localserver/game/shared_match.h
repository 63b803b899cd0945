#pragma once

#include "framework/timers/my_timeout.h"
#include "localserver/game/channel_group.h"
#include "protocol/game_api.h"
#include "runtime/data/handles.h"

#include <cstdint>
#include <deque>
#include <map>

namespace bg::local {

/// One match of the players in a group. It puts what they store in one order. What all of them must
/// answer alike is carried out once; a difference ends the match.
class SharedMatch final : public Object {
 public:
  using Ids = List<std::int32_t>;
  /// Milliseconds on top of a turn's time, for messages on their way.
  static constexpr std::int32_t GRACE = 10000;

  /// The group outlives it. The messages to the game are numbered from `firstMsgNum` on.
  SharedMatch(ChannelGroup& group, const Do_agree_new_match& offer, std::int32_t firstMsgNum);

  bool isOver() const { return isOver_; }
  bool plays(std::int32_t userId) const { return players_.contains(userId); }
  const Ids& players() const { return players_; }
  std::int32_t lastMsgNum() const { return lastMsgNum_; }

  void store(std::int32_t userId, const API_DoStoreState& request);
  void answered(std::int32_t userId, const API_Transaction& answer);
  /// Reserves the coins, or tells who lacks them.
  void changeStakes(const Do_agree_on_stakes& agreed);
  /// The player loses: has resigned, or is gone.
  void lose(std::int32_t userId, EnumMatchOver reason);

  // What the players' games ask for.

  void doAllRequestRandomState(const API_DoAllRequestRandomState& request);
  void doAllStoreState(const API_DoAllStoreState& request);
  void doAllSetTurn(const API_DoAllSetTurn& request);
  void doAllSetMove(const API_DoAllSetMove&) {}
  void doAllEndMatch(const API_DoAllEndMatch& request);

 private:
  void start();
  void change(std::int32_t storedByUserId, const List<UserEntry>& entries);
  void carryOut();
  void turnTimeIsOver();
  void end(EnumMatchOver reason, const List<PlayerMatchOver>& players);
  Stake tokensOf(std::int32_t userId) const;
  Stake stakeOf(std::int32_t userId) const;

  ChannelGroup& group_;
  const Do_agree_new_match offer_;
  Ids players_;
  std::int32_t firstMsgNum_;
  std::int32_t lastMsgNum_;
  bool isOver_ = false;
  std::map<std::int32_t, std::deque<API_Transaction>> answers_;
  std::map<std::int32_t, Stake> stakes_;

  std::int32_t turnOf_ = 0;  ///< 0 before the first turn
  std::int64_t turnStart_ = 0;
  std::map<std::int32_t, std::int64_t> timePlayed_;
  MyTimeout turnTimer_{"turn"};
};
HANDLES(SharedMatch, doAllRequestRandomState, doAllStoreState, doAllSetTurn, doAllSetMove,
        doAllEndMatch)

}  // namespace bg::local
