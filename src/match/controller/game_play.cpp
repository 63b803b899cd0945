/*
 * Turns moves, board positions and match results into lines of the match log. Each line names the
 * side or the field it is about, so a match can be followed from the text alone.
 */
#include "match/controller/game_play.h"

#include "rules/position/board_state.h"
#include "runtime/formats/json.h"

namespace bg {

void GamePlay::logMove(bool isMine, const List<std::int32_t>& moves) {
  if (moves.empty()) return;
  Text columns = "";
  for (const std::int32_t column : moves) {
    // The comma goes in front of each column but the first, so 12, 8 and 5 give "12,8,5".
    columns += (columns.empty() ? "" : ",") + std::to_string(column);
  }
  log((isMine ? "my move: " : "op move: ") + columns);
}

void GamePlay::logBoardState(const BoardState& state) {
  const List<Value> points(std::vector<Value>(state.points.begin(), state.points.end()));
  log("board= " + jsonText(Dict{
                      {"board", points},
                      {"bar", Dict{{"black", state.blackBar}, {"white", state.whiteBar}}},
                      {"off", Dict{{"black", state.blackOff}, {"white", state.whiteOff}}},
                  }));
}

void GamePlay::logEndMatch(std::int32_t winnerId, std::int32_t loserId, const Text& reason) {
  log("match ended: winner= ", winnerId, ", loser=", loserId, ", reason=", reason);
}

}  // namespace bg
