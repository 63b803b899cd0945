/*
 * Plays a match again from its entries, to learn who won and at what level. The seed loads the
 * board, the first named turn opens play, and from then on the referee filters the entries that
 * move, pass the turn or end the match. Each legal move either wins or begins the next turn, whose
 * dice are reported if a person rolls them. Once the replay is over, further entries change
 * nothing.
 */
#include "localserver/game/match/match_replay.h"

#include "room/referee/match_key.h"
#include "room/referee/turn_trial.h"

#include <cstdlib>

namespace bg::local {

static_assert(BOT == MatchPlayers::BOT);

MatchReplay::MatchReplay(const List<std::int32_t>& players, bool hasMatchClock,
                         const Rolled& rolled)
    : hasMatchClock_(hasMatchClock),
      rolled_(rolled),
      players_{.myUserId = players.first(),
               .opUserId = players.size() == 1 ? BOT : players.last(),
               .isSinglePlayer = players.size() == 1,
               .mayDouble = !hasMatchClock},
      referee_(players_),
      board_(
          make<BackGammonBoard>(OpeningType::Original, [this] { return opensLikeAFirstMatch_; })) {}

void MatchReplay::drew(const ServerEntry& entry) {
  if (entry.key != Value(MatchKey::SEED) || !referee_.admit(entry)) return;
  phase_ = Phase::AwaitsFirstTurn;
  board_->load(entry.value.as<std::int32_t>());
  board_->newMove();
  // The one who rolls first is not known yet, so both are tried.
  for (const std::int32_t id : {players_.myUserId, players_.opUserId}) {
    if (id != BOT) rolled_(id, roll());
  }
}

void MatchReplay::turnNamed(std::int32_t playerId) {
  if (phase_ != Phase::AwaitsFirstTurn) return;
  const bool plays = playerId == players_.myUserId || playerId == players_.opUserId;
  phase_ = plays ? Phase::Playing : Phase::Over;
  players_.firstPlayerId = playerId;
  referee_.turnPassed(playerId);
  // The phase must be set before this, or stored() would queue the entries again. If the named
  // player is not in this match, the phase is Over and the queued entries are dropped.
  for (const ServerEntry& entry : std::exchange(early_, {})) stored(entry);
}

void MatchReplay::stored(const ServerEntry& entry) {
  using namespace MatchKey;
  if (phase_ == Phase::AwaitsFirstTurn) return early_.push_back(entry);
  if (phase_ != Phase::Playing || !referee_.admit(entry)) return;
  const auto key = entry.key.as<Text>();
  // Read once, before turnPassed() below changes who is on turn.
  const std::int32_t waiting = players_.other(referee_.playerOnTurn());
  if (key == MOVE) return play(entry.value);
  if (key == REJECT) return end(waiting);
  if (key == BOT_LOSE) {
    isWonOnTime_ = true;
    // Without a match clock the replay ends with no winner, and correct() then leaves the outcome
    // as it is.
    return end(hasMatchClock_ ? players_.myUserId : NOBODY);
  }
  for (const char* passesTurn : {OFFER_DOUBLE, OFFER_DOUBLE_BOT, DOUBLE, DOUBLE_BOT, BEAVER}) {
    if (key == passesTurn) referee_.turnPassed(waiting);
  }
}

void MatchReplay::play(const Value& move) {
  auto columns = TurnTrial::legalTurnIn(*board_, move);
  if (!columns && players_.isSinglePlayer && board_->currMoveNum() == 0) {
    // Only the client knows whether it took this for the player's first match, which opens with a
    // fixed roll. The later dice are the same either way.
    opensLikeAFirstMatch_ = true;
    columns = TurnTrial::legalTurnIn(*board_, move);
  }
  if (!columns) return end(NOBODY);
  for (const std::int32_t column : *columns) board_->chooseCell(board_->getCell2(column));
  board_->finishedMove();

  const GameResult result = board_->getGameResult();
  // The price carries a sign, and only its size is the win level: -2 gives level 2.
  if (result.isWin())
    return end(players_.idOf(result.winningColor()), std::abs(result.white_price));
  beginTurn();
}

void MatchReplay::beginTurn() {
  board_->newMove();
  const std::int32_t mover = players_.idOf(board_->getCurrColor());
  referee_.turnPassed(mover);
  if (mover != BOT) rolled_(mover, roll());
}

Roll MatchReplay::roll() const {
  const Dices dices = board_->currBgMove()->dices;
  return {dices.biggerDice, dices.smallerDice, board_->canMoveFromBar(board_->getCurrColor())};
}

void MatchReplay::end(std::int32_t winnerId, std::int32_t winLevel) {
  phase_ = Phase::Over;
  winnerId_ = winnerId;
  winLevel_ = winLevel;
}

void MatchReplay::correct(MatchOutcome& outcome) const {
  // After a resignation, a timeout or an undecided replay, the level that came with the outcome
  // stays.
  if (winnerId_ == NOBODY || outcome.reason != EnumMatchOver::NORMAL_FINISH) return;
  outcome.winLevel = winLevel_;
  // The bot's clock runs on the client. Only tournament matches have one, and they have no stake.
  if (isWonOnTime_) outcome.stake = 0;
}

}  // namespace bg::local
