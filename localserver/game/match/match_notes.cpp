#include "localserver/game/match/match_notes.h"

#include "framework/records/from_json.h"

#include <algorithm>

namespace bg::local {

void MatchNotes::noteAgreed(const UserEntry& entry) {
  if (entry.key == Value("winType"))
    winType_ = std::clamp(fromJson<std::int32_t>(entry.value), 1, 3);
  if (entry.key == Value("boardState")) boardState_ = entry.value;
}

void MatchNotes::noteOwn(std::int32_t userId, const UserEntry& entry) {
  if (entry.key == Value("bet")) bet_ = std::max(fromJson<std::int32_t>(entry.value), 0);
  auto& [matchString, tournamentId] = named_[userId];
  if (entry.key == Value("match_string") && matchString.empty()) {
    matchString = fromJson<Text>(entry.value);
  }
  if (entry.key == Value("tournament_id") && tournamentId.isNull()) tournamentId = entry.value;
}

void MatchNotes::complete(MatchOutcome& outcome) const {
  // A rejected double is a normal finish without a "winType".
  const bool isFinished = outcome.reason == EnumMatchOver::NORMAL_FINISH;
  outcome.winLevel = isFinished ? winType_ : levelOfUnfinishedGame(outcome);
  if (outcome.isAgainstBot()) outcome.stake = bet_;
  // The winner's word comes first: the loser would gain by naming another match.
  for (const std::int32_t userId : {outcome.winnerId, outcome.loserId}) {
    const auto named = named_.find(userId);
    if (named == named_.end() || named->second.matchString.empty()) continue;
    outcome.matchString = named->second.matchString;
    outcome.tournamentId = named->second.tournamentId;
    return;
  }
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
