/*
 * Runs one match between the clients of a group. Stored entries go to the notes and the replay,
 * then to all clients as a numbered message. The answers queue up per player; once every queue
 * holds one, the front answers are compared, and the requests in them are carried out if they are
 * alike. These may store more, pass the turn, change stakes or end the match. The clock limits
 * turns, while a second timer limits the wait for the oldest open message. The match ends in
 * lose(), which stops both and settles with the books.
 */
#include "localserver/game/match/shared_match.h"

#include "app/helpers/utils.h"
#include "config/document/xml_params.h"
#include "framework/records/qdrjson.h"
#include "localserver/server_log.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

/// The writer's id of entries that all clients requested.
constexpr std::int32_t ALL = -1;
/// The stake and its threefold win still fit 32 bits.
constexpr std::int32_t LARGEST_STAKE = INT32_MAX / 4;

/// The coins of a stake, which holds one kind of item at most.
std::int32_t coinsIn(const Stake& stake) {
  return stake.isEmpty() ? 0 : stake.stakeElements.first().quantity;
}

/// A client answers each callback, and each offer that replaces another.
bool isAnswer(const Record& request) {
  // An agreement wraps its message, so the wrapped one decides whether this is an answer.
  const bool isAgreement = request.is<Do_agree_on>();
  const Record& message = isAgreement ? request.as<Do_agree_on>().msg : request;
  return message.is<API_Transaction>() || message.is<Do_clear_agreement>();
}

}  // namespace

// The player list is copied because start() may shuffle it. The match id, the clock and the replay
// are built from the members and the offer, so players_ must be declared before id_ and replay_:
// members are initialized in the order of their declaration.
SharedMatch::SharedMatch(ChannelGroup& group, const Ref<MatchBooks>& books,
                         const Do_agree_new_match& offer, std::int32_t firstMsgNum,
                         const Text& matchString)
    : group_(group),
      books_(books),
      offer_(offer),
      players_(offer.players_user_id.copy()),
      id_(books->newMatchId(players_)),
      firstMsgNum_(firstMsgNum),
      lastMsgNum_(firstMsgNum),
      clock_(make<MatchClock>(std::int64_t{offer.seconds_per_match} * 1000,
                              MatchClock::TimeIsOver(this, &SharedMatch::lose))),
      notes_(matchString),
      replay_(make<MatchReplay>(players_, offer.seconds_per_match > 0,
                                MatchReplay::Rolled(books, &MatchBooks::noteRoll))) {
  start();
}

void SharedMatch::start() {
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
  // The start message has a number like any other, and the games must answer it too.
  watchAnswers(ALL);
}

void SharedMatch::countRequest(std::int32_t userId, const Record& request) {
  // Answers are owed to the server and so cost nothing. A match against the bot has no opponent to
  // disturb and is not counted.
  if (players_.size() == 1 || isAnswer(request)) return;
  demand(++requestsInTurn_[userId] <= MOST_REQUESTS, "A player makes few requests in a turn");
  if (!request.is<API_DoStoreState>()) return;
  // Counted before the new entry joins the queue, hence the strict comparison: a player never has
  // more than MOST_UNVERIFIED entries open by this path.
  demand(std::ranges::count(unverified_, userId, &Unverified::storedByUserId) < MOST_UNVERIFIED,
         "Few entries of a player wait for answers");
}

// The shared state.

void SharedMatch::store(std::int32_t userId, const API_DoStoreState& request) {
  demand(!request.revealEntries, "Nobody reveals entries");
  demand(std::ranges::none_of(request.userEntries,
                              [](const UserEntry& entry) { return entry.key.isNull(); }),
         "An entry has a key");
  // The replay would follow what the other player's game cannot read.
  demand(std::ranges::none_of(request.userEntries, &UserEntry::isSecret),
         "Players have no secrets in the shared state");
  for (const UserEntry& entry : request.userEntries) notes_.noteOwn(entry);
  // The replay comes before the broadcast, so that the books know a person's dice before a client
  // can show them and report a side bet on them.
  replay(userId, request.userEntries);
  change(userId, request.userEntries);
  const bool isMove =
      !request.userEntries.empty() && request.userEntries.first().key == Value("move");
  // Must follow change(), which has just given the entry its message number. isIllegalMove() looks
  // the mover up by that number.
  if (isMove) movers_[lastMsgNum_] = userId;
}

void SharedMatch::replay(std::int32_t storedByUserId, const List<UserEntry>& entries) {
  if (!entries.empty())
    replay_->stored({entries.first().key, entries.first().value, storedByUserId});
}

/// What all games store as a secret, such as the calls to the bot's service, is shown to no player.
void SharedMatch::change(std::int32_t storedByUserId, const List<UserEntry>& entries) {
  List<ServerEntry> stored = List<ServerEntry>::make();
  for (const UserEntry& entry : entries) {
    stored.add({entry.key, entry.isSecret ? Value() : entry.value, storedByUserId,
                entry.isSecret ? Ids{storedByUserId} : Ids(),
                static_cast<std::int32_t>(World::now())});
  }
  // Even an empty list of entries takes a number and waits for an answer.
  ++lastMsgNum_;
  watchAnswers(storedByUserId);
  group_.tellAll(API_GotStateChanged{lastMsgNum_, stored});
}

void SharedMatch::answered(std::int32_t userId, const API_Transaction& answer) {
  // An answer to a message from before this match began has no place in its queues.
  if (answer.callback.as<API_DoFinishedCallback>().msgNum < firstMsgNum_) return;
  // The first player may move before the other one has answered.
  for (const Record& request : answer.messages) {
    if (request.is<API_DoAllSetTurn>()) replay_->turnNamed(request.as<API_DoAllSetTurn>().userId);
  }
  answers_[userId].push_back(answer);
  // Queues are matched by position, so one player may be several answers ahead. A match against
  // the bot has a single queue, and each answer is carried out at once.
  const auto hasAnswered = [this](std::int32_t player) { return !answers_[player].empty(); };
  while (!isOver_ && std::all_of(players_.begin(), players_.end(), hasAnswered)) carryOut();
  if (!isOver_) clock_->setDebtor(debtor());
}

void SharedMatch::carryOut() {
  // A copy, because the loop below removes the original from its queue.
  const API_Transaction answer = answers_[players_.first()].front();
  bool isAlike = true;
  for (const std::int32_t player : players_) {
    // The whole transaction is compared, callback included, so an answer to another message counts
    // as a difference as well. A lone player is compared with itself and always agrees.
    isAlike = isAlike && Value(answers_[player].front()) == Value(answer);
    answers_[player].pop_front();
  }
  if (!isAlike) {
    reportViolation("The players' games differ in their answer to " +
                    QDRJSON::stringify(answer.callback));
    return lose(NOBODY, EnumMatchOver::FOUND_HACKER);
  }
  if (isIllegalMove(answer)) return lose(clock_->turnOf(), EnumMatchOver::FOUND_HACKER);
  group_.tellAll(Got_state_change_verified{answer.callback.as<API_DoFinishedCallback>().msgNum});
  // The message leaves the queue before its requests run, since they may add new messages. The
  // timer then turns to the next oldest one.
  if (!unverified_.empty()) unverified_.pop_front();
  startAnswerTimer();
  for (const Record& request : answer.messages) {
    // An earlier request of the same answer may have ended the match; the rest is void then.
    if (isOver_) return;
    demand(deliver(*this, request), "No game asks for " + Text(request.type().name));
  }
}

/// A move of the player on turn after which neither game passes the turn. The opponent waits for
/// the end of the match then, and must not lose by leaving.
bool SharedMatch::isIllegalMove(const API_Transaction& answer) {
  // Takes the number out of the map, so a move is judged once and answered moves do not pile up.
  const auto mover = movers_.extract(answer.callback.as<API_DoFinishedCallback>().msgNum);
  return mover && mover.mapped() == clock_->turnOf() && answer.messages.empty();
}

void SharedMatch::doAllRequestRandomState(const API_DoAllRequestRandomState& request) {
  // Drawn even when an ordered seed replaces it, so the random source advances equally in both
  // cases. An ordered seed of 0 means that none is set.
  const std::int32_t drawn = World::current().random().below(INT32_MAX);
  const std::int32_t number = *orderedSeed != 0 ? *orderedSeed : drawn;
  replay_->drew({request.key, number, ALL});
  change(ALL, {{request.key, number, request.isSecret}});
}

void SharedMatch::doAllStoreState(const API_DoAllStoreState& request) {
  for (const UserEntry& entry : request.userEntries) notes_.noteAgreed(entry);
  replay(ALL, request.userEntries);
  change(ALL, request.userEntries);
}

// Turns and time.

void SharedMatch::doAllSetTurn(const API_DoAllSetTurn& request) {
  const std::int32_t next = request.userId;
  // With one person the opponent is BOT, so the bot can get the turn only in its own matches.
  demand(plays(next) || next == opponentOf(players_.first()), "The turn goes to a player");
  requestsInTurn_.clear();
  // The first turn has no predecessor whose end could be announced.
  if (const std::int32_t last = clock_->turnOf(); last != NOBODY) {
    group_.tellAll(Got_match_end_turn_of{last, clock_->secondsPlayed(last), next});
  }
  const std::int64_t usualTime = std::int64_t{offer_.seconds_per_move} * 1000;
  // A negative time selects the usual one: with 30 seconds per move, -1 gives 30000 milliseconds.
  // A time of 0 is passed on and means no limit.
  clock_->startTurn(next, request.milliSecondsInTurn < 0 ? usualTime : request.milliSecondsInTurn);
  group_.tellAll(Got_match_start_turn_of{next, 0, clock_->secondsPlayed(next),
                                         offer_.seconds_per_move, offer_.seconds_per_match});
}

/// Called for each new message that the games must answer.
void SharedMatch::watchAnswers(std::int32_t storedByUserId) {
  unverified_.push_back({storedByUserId, World::now()});
  // With older messages open, the timer already runs for the oldest and must not be restarted by
  // newer ones.
  if (unverified_.size() == 1) startAnswerTimer();
  clock_->setDebtor(debtor());
}

void SharedMatch::startAnswerTimer() {
  answerTimer_.clear();
  if (unverified_.empty()) return;
  // Each message that becomes the oldest gets up to ANSWER_TIME, but no more than what remains of
  // LONGEST_WAIT since it was sent. If nothing remains, the timer still gets 1 millisecond.
  const std::int64_t left = unverified_.front().sentOn + LONGEST_WAIT - World::now();
  answerTimer_.start({this, &SharedMatch::answerTimeIsOver},
                     static_cast<std::int32_t>(std::clamp<std::int64_t>(left, 1, ANSWER_TIME)));
}

/// The one player who has not answered the oldest open message; NOBODY when none or both have not.
std::int32_t SharedMatch::debtor() {
  if (unverified_.empty()) return NOBODY;
  // An answer stays queued until all players have given theirs, so an empty queue means that the
  // oldest message is unanswered.
  const auto owes = [this](std::int32_t player) { return answers_[player].empty(); };
  if (std::count_if(players_.begin(), players_.end(), owes) != 1) return NOBODY;
  return *std::find_if(players_.begin(), players_.end(), owes);
}

void SharedMatch::answerTimeIsOver() {
  const std::int32_t late = debtor();
  // If nobody in particular is late, the loser is NOBODY, which cancels the match.
  lose(late, late == NOBODY ? EnumMatchOver::HACKER_IN_QUEUE_TIMEOUT : EnumMatchOver::MOVE_TIMEOUT);
}

// Stakes, and the end.

std::int32_t SharedMatch::opponentOf(std::int32_t userId) const {
  // NOBODY maps to itself, so that a match without a loser has no winner either. With player 7
  // alone, the opponent of 7 is BOT and the opponent of BOT is 7.
  if (userId == NOBODY) return NOBODY;
  for (const std::int32_t player : players_) {
    if (player != userId) return player;
  }
  return BOT;
}

// Both people must be named once and stake the same. A stake may stay or grow: after 100 coins,
// 200 is fair and 50 is not. The sizes are tested before the elements are read, and one kind of
// item at most is allowed because coinsIn() looks at the first element alone.
bool SharedMatch::isFair(const Do_agree_on_stakes& offer) const {
  const List<StakeChange>& changes = offer.newStakes;
  if (players_.size() != 2 || changes.size() != 2) return false;
  const Stake& stake = changes[0].newStake;
  return plays(changes[0].playerId) && changes[1].playerId == opponentOf(changes[0].playerId) &&
         !stake.isNull() && stake.isAllPositive() && stake.getIds().size() <= 1 &&
         coinsIn(stake) >= coinsIn(stake_) && coinsIn(stake) <= LARGEST_STAKE &&
         Value(stake) == Value(changes[1].newStake);
}

void SharedMatch::changeStakes(const Do_agree_on_stakes& agreed) {
  const Stake stake = agreed.newStakes.first().newStake;
  const Stake raise = stake.subtractStake(stake_);
  // All players are checked before anything is reserved, so a raise holds for both or for none.
  // From 100 to 200 coins, each needs tokens for the raise of 100. If one lacks them, all are told
  // what is missing and the old stake remains.
  for (const std::int32_t player : players_) {
    XML_params profile;
    profile.updateFromPairs(group_.profileOf(player));
    if (raise.lessOrEqual(profile.tokens)) continue;
    return group_.tellAll(Got_reserved_stakes{player, stake_, Stake::empty(), raise});
  }
  for (const std::int32_t player : players_) {
    // The books take the whole new stake, 200 in this example, not the raise.
    books_->reserve(id_, player, coinsIn(stake));
    group_.tellAll(Got_reserved_stakes{player, stake, Stake::empty(), {}});
  }
  stake_ = stake;
  group_.tellAll(Got_stakes_changed{agreed.newStakes, stake.addStake(stake)});
}

void SharedMatch::doAllEndMatch(const API_DoAllEndMatch& request) {
  demand(request.finishedPlayers.size() == players_.size() &&
             plays(request.finishedPlayers.first().playerId),
         "A match ends for all its players");
  const PlayerMatchOver& first = request.finishedPlayers.first();
  // The first entry is enough to tell the loser: a share of the pot means that this player has
  // won.
  const std::int32_t loser = first.potPercentage > 0 ? opponentOf(first.playerId) : first.playerId;
  // Two people check each other by giving like answers, but a lone client is checked against the
  // replay. If player 7 claims the pot, the loser is BOT and the replay must name 7 as winner. An
  // undecided replay matches no claim.
  if (players_.size() == 1 && replay_->winnerId() != opponentOf(loser)) {
    reportViolation("Player " + std::to_string(first.playerId) +
                    " claims a result that the entries do not bear out");
    return lose(first.playerId, EnumMatchOver::FOUND_HACKER);
  }
  lose(loser, EnumMatchOver::NORMAL_FINISH);
}

void SharedMatch::lose(std::int32_t userId, EnumMatchOver reason) {
  // Who leaves, resigns or is out of time after the last move, before both games have answered it,
  // changes nothing any more.
  if (replay_->winnerId() != NOBODY && reason != EnumMatchOver::FOUND_HACKER) {
    userId = opponentOf(replay_->winnerId());
    reason = EnumMatchOver::NORMAL_FINISH;
  }
  // Set early, since the loops in answered() and carryOut() stop on it.
  isOver_ = true;
  clock_->stop();
  answerTimer_.clear();
  MatchOutcome outcome{.matchId = id_,
                       .players = players_,
                       .winnerId = opponentOf(userId),
                       .loserId = userId,
                       .reason = reason,
                       .stake = coinsIn(stake_)};
  notes_.complete(outcome);
  // Must follow complete(), whose level and stake it may overwrite.
  replay_->correct(outcome);
  announceEnd(outcome);
  // People who have not agreed on a stake did not play for anything. Tournaments have no stakes.
  const bool isForNothing =
      !outcome.isAgainstBot() && stake_.isEmpty() && outcome.matchString.empty();
  // Changed only after announceEnd(), so the clients still see who won while the books treat the
  // match as cancelled.
  if (isForNothing) outcome.winnerId = outcome.loserId = NOBODY;
  for (const auto& [player, result] : books_->settle(outcome)) {
    group_.tell(player, Got_web_message{result});
  }
}

// With a stake of 100 the pot is 200: the winner gets 200 and the loser nothing, while a cancelled
// match gives each player 100 back.
void SharedMatch::announceEnd(const MatchOutcome& outcome) {
  const Stake pot = stake_.addStake(stake_);
  List<ContainerMatchOver> finished = List<ContainerMatchOver>::make();
  for (const std::int32_t player : players_) {
    const bool hasWon = player == outcome.winnerId;
    const Stake payout = hasWon ? pot : Stake::empty();
    finished.add({.playerId = player,
                  .reason = outcome.reason,
                  .totalReserved = stake_,
                  .reserveLeft = Stake::empty(),
                  .outStake = outcome.isCancelled() ? stake_ : payout,
                  .potPercentage = hasWon ? 100 : 0,
                  .endScore = hasWon ? 100 : 0});
  }
  group_.tellAll(Got_match_over_info{.msgNum = ++lastMsgNum_,
                                     .match_id = firstMsgNum_,
                                     .saved_players = List<Value>::make(),
                                     .ongoingPlayerIds = Ids::make(),
                                     .turn_of_user_id = clock_->turnOf(),
                                     .finishedPlayers = finished,
                                     .current_pot = pot});
}

}  // namespace bg::local
