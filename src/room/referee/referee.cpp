/*
 * Judges entries of the shared state one after another and records those that count. admit picks
 * the rule by key, and the admit... helpers change the state only when they accept, so a refused
 * entry leaves no trace. The caller must report turnPassed and matchWon between entries, because
 * the rules for rolls, offers, answers and results depend on them.
 */
#include "room/referee/referee.h"

#include "room/referee/match_key.h"

#include <cmath>

namespace bg {

std::optional<std::int32_t> wholeNumber(const Value& value) {
  if (!value.isNumber()) return {};
  const double number = value.as<double>();
  // Written as a negated range so that NaN, which fails both comparisons, is refused too. The cast
  // below is undefined for numbers out of range.
  if (!(number >= INT32_MIN && number <= INT32_MAX) || number != std::trunc(number)) return {};
  return static_cast<std::int32_t>(number);
}

bool Referee::admit(const ServerEntry& entry) {
  using namespace MatchKey;
  if (entry.key.kind() != Value::Kind::Text) return false;
  const Text key = entry.key.as<Text>();
  const bool isSingle = players_.isSinglePlayer;
  // Against the bot one client stores for both sides, so the key and not the sender tells who
  // acts.
  const std::int32_t person = isSingle ? players_.myUserId : entry.storedByUserId;

  if (key == SEED) return admitSeed(entry);
  if (key == ROLL) return admitRoll(entry);
  if (key == MOVE) return isFromPlayerOnTurn(entry) && !offer_;
  if (key == OFFER_DOUBLE) return admitOffer(person, entry.value);
  if (key == OFFER_DOUBLE_BOT) return isSingle && admitOffer(MatchPlayers::BOT, entry.value);
  if (key == DOUBLE) return admitAcceptance(person, entry.value, 1);
  if (key == BEAVER) return admitAcceptance(person, entry.value, 2);
  if (key == DOUBLE_BOT) return isSingle && admitAcceptance(MatchPlayers::BOT, entry.value, 1);
  if (key == REJECT) return admitEnd(offer_ && isFromPlayerOnTurn(entry));
  // Without winLevel_ > 0, an entry of 0 would end a match that nobody has won.
  if (key == WIN_TYPE) return admitEnd(winLevel_ > 0 && wholeNumber(entry.value) == winLevel_);
  if (key == BOT_LOSE) return admitEnd(isSingle && winLevel_ == 0);
  if (key == BET) return isSingle;
  return true;
}

void Referee::turnPassed(std::int32_t playerId) {
  playerOnTurn_ = playerId;
  // offer_ stays, because the turn also passes to the player who must answer it.
  hasRolled_ = false;
}

/// The button offers twice the cube, the developer panel the cube as it stands. A person cannot be
/// asked to answer an offer of 1.
bool Referee::mayOffer(std::int32_t playerId, std::int32_t value) const {
  // With the cube at 2, offers of 4 and 2 are possible; at 1, a person can be offered 2 only, the
  // bot also 1. At 64 doubling would exceed MAX_CUBE.
  const bool isCubeAsItStands = value == cube_ && (cube_ > 1 || players_.isSinglePlayer);
  return players_.mayDouble && isPlaying() && playerId == playerOnTurn_ && !offer_ && !hasRolled_ &&
         cubeOwner_.value_or(playerId) == playerId && value <= MAX_CUBE &&
         (value == 2 * cube_ || isCubeAsItStands);
}

/// A player who could store the seed could choose the dice.
bool Referee::admitSeed(const ServerEntry& entry) {
  const bool isFromPlayer =
      entry.storedByUserId == players_.myUserId || entry.storedByUserId == players_.opUserId;
  if (hasSeed_ || !wholeNumber(entry.value)) return false;
  hasSeed_ = players_.isSinglePlayer || !isFromPlayer;
  return hasSeed_;
}

bool Referee::admitRoll(const ServerEntry& entry) {
  // The exchange comes last, so a refused roll does not use up the turn's only one.
  return isFromPlayerOnTurn(entry) && !offer_ && !std::exchange(hasRolled_, true);
}

bool Referee::admitOffer(std::int32_t playerId, const Value& value) {
  const std::optional<std::int32_t> offered = wholeNumber(value);
  if (!offered || !mayOffer(playerId, *offered)) return false;
  offer_ = offered;
  return true;
}

bool Referee::admitAcceptance(std::int32_t playerId, const Value& value, std::int32_t factor) {
  if (!isPlaying() || !offer_ || playerId != playerOnTurn_) return false;
  // Accepting an offer of 4 gives 4, a beaver 8. Either way the player who answers owns the cube
  // and alone may offer next.
  const std::int32_t cube = *offer_ * factor;
  if (cube > MAX_CUBE || wholeNumber(value) != cube) return false;
  cube_ = cube;
  cubeOwner_ = playerId;
  offer_.reset();
  return true;
}

bool Referee::admitEnd(bool isJustified) {
  // Only the first justified end counts; an unjustified one leaves isOver_ untouched.
  return isJustified && !std::exchange(isOver_, true);
}

bool Referee::isFromPlayerOnTurn(const ServerEntry& entry) const {
  return isPlaying() && (players_.isSinglePlayer || entry.storedByUserId == playerOnTurn_);
}

}  // namespace bg
