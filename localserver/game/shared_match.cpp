/*
 * Referees one match without knowing the game's rules. Every player's game answers each numbered
 * message with a transaction; answered() queues these per player, and carryOut() compares one from
 * each and executes the requests in it once. These requests store state, pass the turn or end the
 * match, and most results go to the whole group. A difference, a timeout or lose() also leads to
 * end(), after which no more answers are carried out.
 */
#include "localserver/game/shared_match.h"

#include "app/helpers/utils.h"
#include "config/xml_params.h"
#include "framework/records/qdrjson.h"
#include "localserver/server_log.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

/// Who stored what all clients ask for.
constexpr std::int32_t ALL = -1;
/// Who loses when the players' games differ.
constexpr std::int32_t NOBODY = 0;

std::int64_t now() {
  return World::current().clock().now();
}

std::int32_t seconds(std::int64_t milliseconds) {
  return static_cast<std::int32_t>(milliseconds / 1000);
}

/// The entries as one user may see them.
List<ServerEntry> entriesFor(std::int32_t userId, const List<ServerEntry>& entries) {
  // The copy leaves the original whole for the next player.
  List<ServerEntry> seen = entries.copy();
  for (ServerEntry& entry : seen.edit()) {
    // Only the value is blanked: the player still learns that the key has changed. An unset list
    // means that everyone may see it.
    if (entry.visibleToUserIds && !entry.visibleToUserIds.contains(userId)) entry.value = {};
  }
  return seen;
}

}  // namespace

SharedMatch::SharedMatch(ChannelGroup& group, const Do_agree_new_match& offer,
                         std::int32_t firstMsgNum)
    : group_(group),
      offer_(offer),
      players_(offer.players_user_id.copy()),
      firstMsgNum_(firstMsgNum),
      lastMsgNum_(firstMsgNum) {
  start();
}

void SharedMatch::start() {
  // Shuffled before the profiles are gathered, so that both lists in the message have the same
  // order.
  if (offer_.shuffle_player_ids) Utils::shuffle(players_);
  List<Got_stored_user_data> profiles = List<Got_stored_user_data>::make();
  for (const std::int32_t userId : players_) profiles.add({userId, group_.profileOf(userId)});
  group_.tellAll(Got_new_match{.match_id = firstMsgNum_,
                               .seconds_per_move = offer_.seconds_per_move,
                               .seconds_per_match = offer_.seconds_per_match,
                               .oldBoardGameName = offer_.oldBoardGameName,
                               .allPlayers = profiles,
                               .startedMsg = API_GotMatchStarted{lastMsgNum_, players_, Ids::make(),
                                                                 List<ServerEntry>::make()}});
}

// The shared state.

void SharedMatch::store(std::int32_t userId, const API_DoStoreState& request) {
  demand(!request.revealEntries, "Nobody reveals entries");
  change(userId, request.userEntries);
}

void SharedMatch::change(std::int32_t storedByUserId, const List<UserEntry>& entries) {
  List<ServerEntry> stored = List<ServerEntry>::make();
  bool hasSecrets = false;
  for (const UserEntry& entry : entries) {
    hasSecrets = hasSecrets || entry.isSecret;
    stored.add({entry.key, entry.value, storedByUserId,
                entry.isSecret ? Ids{storedByUserId} : Ids(), static_cast<std::int32_t>(now())});
  }
  // One change takes one number, also where the players get different versions of it.
  ++lastMsgNum_;
  if (!hasSecrets) return group_.tellAll(API_GotStateChanged{lastMsgNum_, stored});
  for (const std::int32_t userId : players_) {
    group_.tell(userId, API_GotStateChanged{lastMsgNum_, entriesFor(userId, stored)});
  }
}

void SharedMatch::answered(std::int32_t userId, const API_Transaction& answer) {
  // Answers to messages from before this match are ignored.
  if (answer.callback.as<API_DoFinishedCallback>().msgNum < firstMsgNum_) return;
  // One player may be ahead of another. If the first has answered three messages and the second
  // one, a single round is carried out and two answers wait.
  answers_[userId].push_back(answer);
  const auto hasAnswered = [this](std::int32_t player) { return !answers_[player].empty(); };
  while (!isOver_ && std::all_of(players_.begin(), players_.end(), hasAnswered)) carryOut();
}

void SharedMatch::carryOut() {
  // A copy, because the loop removes the original from its queue.
  const API_Transaction answer = answers_[players_.first()].front();
  bool isAlike = true;
  for (const std::int32_t player : players_) {
    // The whole transaction is compared, including the message it answers, so a player who skipped
    // a message also differs.
    isAlike = isAlike && Value(answers_[player].front()) == Value(answer);
    answers_[player].pop_front();
  }
  if (!isAlike) {
    reportViolation("The players' games differ in their answer to " +
                    QDRJSON::stringify(answer.callback));
    return lose(NOBODY, EnumMatchOver::FOUND_HACKER);
  }
  group_.tellAll(Got_state_change_verified{answer.callback.as<API_DoFinishedCallback>().msgNum});
  for (const Record& request : answer.messages) {
    // A request may have ended the match; those after it no longer count.
    if (isOver_) return;
    demand(deliver(*this, request), "No game asks for " + Text(request.type().name));
  }
}

void SharedMatch::doAllRequestRandomState(const API_DoAllRequestRandomState& request) {
  // The number is drawn here, so that no player's game can choose it.
  change(ALL, {{request.key, World::current().random().below(INT32_MAX), request.isSecret}});
}

void SharedMatch::doAllStoreState(const API_DoAllStoreState& request) {
  change(ALL, request.userEntries);
}

// Turns.

void SharedMatch::doAllSetTurn(const API_DoAllSetTurn& request) {
  if (turnOf_ != 0) {
    // The ending turn is booked before the new one is read, which also holds when the same player
    // moves again.
    timePlayed_[turnOf_] += now() - turnStart_;
    group_.tellAll(Got_match_end_turn_of{turnOf_, seconds(timePlayed_[turnOf_]), request.userId});
  }
  turnOf_ = request.userId;
  turnStart_ = now();
  const std::int64_t played = timePlayed_[turnOf_];
  group_.tellAll(Got_match_start_turn_of{turnOf_, 0, seconds(played), offer_.seconds_per_move,
                                         offer_.seconds_per_match});

  // The previous player's timer must not run out on the new one.
  turnTimer_.clear();
  // A negative time asks for the offer's time per move, and 0 sets no limit of its own. What is
  // left of the match caps it: with 30 s per move, 300 s per match and 280 s played, 20 s remain,
  // and the timer runs for 30 s with GRACE.
  std::int64_t time = request.milliSecondsInTurn;
  if (time < 0) time = std::int64_t{offer_.seconds_per_move} * 1000;
  if (offer_.seconds_per_match > 0) {
    const std::int64_t left = std::int64_t{offer_.seconds_per_match} * 1000 - played;
    time = time > 0 ? std::min(time, left) : left;
  }
  if (time <= 0 || !plays(turnOf_)) return;
  turnTimer_.start({this, &SharedMatch::turnTimeIsOver}, static_cast<std::int32_t>(time) + GRACE);
}

void SharedMatch::turnTimeIsOver() {
  const std::int64_t played = timePlayed_[turnOf_] + now() - turnStart_;
  // The timer does not say which limit it stood for, so the time played decides. With 280 s played
  // before a turn of 30 s, 310 s exceed a match limit of 300 s; with 100 s played it was the move.
  const bool isMatchTime =
      offer_.seconds_per_match > 0 && played >= std::int64_t{offer_.seconds_per_match} * 1000;
  lose(turnOf_, isMatchTime ? EnumMatchOver::MATCH_TIMEOUT : EnumMatchOver::MOVE_TIMEOUT);
}

// Stakes, and the end.

Stake SharedMatch::tokensOf(std::int32_t userId) const {
  XML_params params;
  params.updateFromPairs(group_.profileOf(userId));
  return params.tokens;
}

Stake SharedMatch::stakeOf(std::int32_t userId) const {
  const auto reserved = stakes_.find(userId);
  // Who has reserved nothing has an empty stake.
  return reserved == stakes_.end() ? Stake::empty() : reserved->second;
}

void SharedMatch::changeStakes(const Do_agree_on_stakes& agreed) {
  // All players are checked before anything is reserved, so one who lacks coins leaves every stake
  // as it was. The first such player is reported, with the amount missing beyond the present
  // stake.
  for (const StakeChange& change : agreed.newStakes) {
    if (change.newStake.lessOrEqual(tokensOf(change.playerId))) continue;
    const Stake before = stakeOf(change.playerId);
    return group_.tellAll(Got_reserved_stakes{change.playerId, before, Stake::empty(),
                                              change.newStake.subtractStake(before)});
  }
  Stake pot = Stake::empty();
  for (const StakeChange& change : agreed.newStakes) {
    // The new stake replaces the old one and is not added to it.
    stakes_[change.playerId] = change.newStake;
    pot = pot.addStake(change.newStake);
    group_.tellAll(Got_reserved_stakes{change.playerId, change.newStake, Stake::empty(), {}});
  }
  group_.tellAll(Got_stakes_changed{agreed.newStakes, pot});
}

void SharedMatch::doAllEndMatch(const API_DoAllEndMatch& request) {
  end(EnumMatchOver::NORMAL_FINISH, request.finishedPlayers);
}

void SharedMatch::lose(std::int32_t userId, EnumMatchOver reason) {
  List<PlayerMatchOver> players = List<PlayerMatchOver>::make();
  for (const std::int32_t player : players_) {
    // The loser gets 0 and everyone else 100, both as score and as share of the pot. NOBODY
    // matches no player, so all get 100.
    const std::int32_t score = player == userId ? 0 : 100;
    players.add({player, score, score});
  }
  end(reason, players);
}

void SharedMatch::end(EnumMatchOver reason, const List<PlayerMatchOver>& players) {
  // Set first, as the loops in answered() and carryOut() stop on it.
  isOver_ = true;
  turnTimer_.clear();
  Stake pot = Stake::empty();
  for (const auto& [player, stake] : stakes_) pot = pot.addStake(stake);
  List<ContainerMatchOver> finished = List<ContainerMatchOver>::make();
  for (const PlayerMatchOver& player : players) {
    const Stake won = player.potPercentage > 0 ? pot : Stake::empty();
    // When the games differed, each player gets the own stake back instead of a win.
    finished.add(
        {.playerId = player.playerId,
         .reason = reason,
         .totalReserved = stakeOf(player.playerId),
         .reserveLeft = Stake::empty(),
         .outStake = reason == EnumMatchOver::FOUND_HACKER ? stakeOf(player.playerId) : won,
         .potPercentage = player.potPercentage,
         .endScore = player.score});
  }
  group_.tellAll(Got_match_over_info{.msgNum = ++lastMsgNum_,
                                     .match_id = firstMsgNum_,
                                     .saved_players = List<Value>::make(),
                                     .ongoingPlayerIds = Ids::make(),
                                     .turn_of_user_id = turnOf_,
                                     .finishedPlayers = finished,
                                     .current_pot = pot});
}

}  // namespace bg::local
