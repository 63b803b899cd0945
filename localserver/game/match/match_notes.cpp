#include "localserver/game/match/match_notes.h"

#include "framework/records/from_json.h"

#include <algorithm>

namespace bg::local {

void MatchNotes::noteAgreed(const UserEntry& entry) {
  if (entry.key == Value("winType"))
    winType_ = std::clamp(fromJson<std::int32_t>(entry.value), 1, 3);
  if (entry.key == Value("boardState")) boardState_ = entry.value;
}

void MatchNotes::noteOwn(const UserEntry& entry) {
  if (entry.key == Value("bet")) bet_ = std::max(fromJson<std::int32_t>(entry.value), 0);
  if (entry.key == Value("match_string")) ownMatchString_ = fromJson<Text>(entry.value);
}

void MatchNotes::complete(MatchOutcome& outcome) const {
  // A rejected double is a normal finish without a "winType".
  const bool isFinished = outcome.reason == EnumMatchOver::NORMAL_FINISH;
  outcome.winLevel = isFinished ? winType_ : levelOfUnfinishedGame(outcome);
  if (outcome.isAgainstBot()) outcome.stake = bet_;
  outcome.matchString = outcome.isAgainstBot() ? ownMatchString_ : matchString_;
}

std::int32_t MatchNotes::levelOfUnfinishedGame(const MatchOutcome& outcome) const {
  const auto state = ReportedState::read(boardState_);
  if (!state || outcome.isCancelled()) return 1;
  // The state names the bot by the id of its profile, so colours are found from the person's id.
  const bool redLost = outcome.loserId == BOT ? state->redUserId != outcome.winnerId
                                              : state->redUserId == outcome.loserId;
  const Pieces& winner = redLost ? state->green : state->red;
  const Pieces& loser = redLost ? state->red : state->green;
  return winner.at[Pieces::OFF] == 0 ? 1 : loser.lossLevel();
}

}  // namespace bg::local
