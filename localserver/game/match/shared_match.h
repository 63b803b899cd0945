#pragma once

#include "localserver/game/match/match_books.h"
#include "localserver/game/match/match_clock.h"
#include "localserver/game/match/match_notes.h"
#include "localserver/game/match/match_replay.h"
#include "localserver/game/rooms/channel_group.h"
#include "protocol/game_api.h"
#include "runtime/core/per_world.h"
#include "runtime/data/handles.h"

#include <cstdint>
#include <deque>
#include <map>

namespace bg::local {

/// The seed of every match's dice, for runs that need certain rolls. 0 leaves it to chance.
inline const PerWorld<std::int32_t> orderedSeed{0};

/// One match of the players in a group. It puts their stores into one order. What all must answer
/// identically is applied once; a difference ends the match. Against the bot there is no
/// second client to differ, so the result must be borne out by the replay.
class SharedMatch final : public Object {
 public:
  using Ids = List<std::int32_t>;
  /// Milliseconds in which a callback must be answered once the one before it is; longer than a
  /// lost link may stay lost.
  static constexpr std::int32_t ANSWER_TIME = 60000;
  /// Milliseconds in which it must be answered after it was sent, however many are before it. A
  /// game answers all that waits at once, or with a pause for the replay of one move; so even two
  /// lost links in a row leave it enough time.
  static constexpr std::int32_t LONGEST_WAIT = 2 * ANSWER_TIME;
  /// Of a player, in one turn of either.
  static constexpr std::int32_t MOST_REQUESTS = 200;
  /// Entries of one player that may wait for answers at once. A client stores nothing while 50 of
  /// both players wait, so more of them would keep the opponent from moving.
  static constexpr std::int32_t MOST_UNVERIFIED = 40;

  /// The group outlives it. The messages to the game are numbered from `firstMsgNum` on. The match
  /// string is that of people who meet in a tournament.
  SharedMatch(ChannelGroup& group, const Ref<MatchBooks>& books, const Do_agree_new_match& offer,
              std::int32_t firstMsgNum, const Text& matchString);

  bool isOver() const { return isOver_; }
  bool plays(std::int32_t userId) const { return players_.contains(userId); }
  const Ids& players() const { return players_; }
  std::int32_t opponentOf(std::int32_t userId) const;
  std::int32_t lastMsgNum() const { return lastMsgNum_; }
  bool isForCoins() const { return notes_.bet() > 0 || !stake_.isEmpty(); }

  /// Refuses a player's further requests in a turn that would only keep the opponent's client busy.
  /// Answers do not count.
  void countRequest(std::int32_t userId, const Record& request);
  void store(std::int32_t userId, const API_DoStoreState& request);
  void answered(std::int32_t userId, const API_Transaction& answer);
  /// Whether both players would stake the same coins, and no less than before.
  bool isFair(const Do_agree_on_stakes& offer) const;
  /// Reserves the coins, or announces who lacks them.
  void changeStakes(const Do_agree_on_stakes& agreed);
  /// The player loses: has resigned, is gone or is out of time. NOBODY cancels the match. One that
  /// is won on the replay goes to its winner all the same, unless a game cheats.
  void lose(std::int32_t userId, EnumMatchOver reason);

  // The requests of the players' games.

  void doAllRequestRandomState(const API_DoAllRequestRandomState& request);
  void doAllStoreState(const API_DoAllStoreState& request);
  void doAllSetTurn(const API_DoAllSetTurn& request);
  void doAllSetMove(const API_DoAllSetMove&) {}
  void doAllEndMatch(const API_DoAllEndMatch& request);

 private:
  /// A message that not all players have answered.
  struct Unverified {
    std::int32_t storedByUserId;
    std::int64_t sentOn;
  };

  void start();
  void replay(std::int32_t storedByUserId, const List<UserEntry>& entries);
  void change(std::int32_t storedByUserId, const List<UserEntry>& entries);
  void carryOut();
  bool isIllegalMove(const API_Transaction& answer);
  void watchAnswers(std::int32_t storedByUserId);
  void startAnswerTimer();
  std::int32_t debtor();
  void answerTimeIsOver();
  void announceEnd(const MatchOutcome& outcome);

  ChannelGroup& group_;
  const Ref<MatchBooks> books_;
  const Do_agree_new_match offer_;
  Ids players_;
  const Text id_;
  std::int32_t firstMsgNum_;
  std::int32_t lastMsgNum_;
  bool isOver_ = false;
  std::map<std::int32_t, std::int32_t> requestsInTurn_;
  std::map<std::int32_t, std::deque<API_Transaction>> answers_;
  std::map<std::int32_t, std::int32_t> movers_;  ///< who stored each unanswered move, by message
  std::deque<Unverified> unverified_;
  MyTimeout answerTimer_{"answer"};
  const Ref<MatchClock> clock_;
  MatchNotes notes_;
  const Ref<MatchReplay> replay_;
  Stake stake_ = Stake::empty();  ///< of each player
};
HANDLES(SharedMatch, doAllRequestRandomState, doAllStoreState, doAllSetTurn, doAllSetMove,
        doAllEndMatch)

}  // namespace bg::local
