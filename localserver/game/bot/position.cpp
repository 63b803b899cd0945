/*
 * Turns a client's JSON board into piece counts for both players, and works out distances and
 * losses from such counts. Reading needs 24 points, a known side to move, counts from 0 to 15 and
 * a total of 15 for each player; whatever fails gives an empty result.
 */
#include "localserver/game/bot/position.h"

#include "framework/records/from_json.h"

#include <algorithm>
#include <numeric>

namespace bg::local {

namespace {

constexpr int POINTS = 24;

struct StateFields {
  std::int32_t red_user_id = 0;
  Text whosOn;
  std::int32_t red_dice = 0;
  std::int32_t green_dice = 0;
  std::int32_t bar_red = 0;
  std::int32_t bar_green = 0;
  std::int32_t off_red = 0;
  std::int32_t off_green = 0;
  List<std::int32_t> points;  ///< from White's 24 point down; White's count minus Black's
};
FIELDS(StateFields, red_user_id, whosOn, red_dice, green_dice, bar_red, bar_green, off_red,
       off_green, points)

/// False when the count is out of range.
bool put(Pieces& pieces, int place, std::int64_t count) {
  // The wide count is what gets checked: 256 would be stored as 0, but the result is false and the
  // caller drops the state.
  pieces.at[place] = static_cast<std::int8_t>(count);
  return count >= 0 && count <= Pieces::COUNT;
}

bool isComplete(const Pieces& pieces) {
  return std::accumulate(pieces.at.begin(), pieces.at.end(), 0) == Pieces::COUNT;
}

}  // namespace

int Pieces::farthest() const {
  int place = BAR;
  while (place > OFF && at[place] == 0) --place;
  return place;
}

int Pieces::pips() const {
  int sum = 0;
  // Two pieces on point 6 and one on the bar make 2 * 6 + 25 = 37.
  for (int place = 1; place <= BAR; ++place) sum += place * at[place];
  return sum;
}

int Pieces::lossLevel() const {
  if (at[OFF] > 0) return 1;
  // The limit is 25 - 6 = 19, so a piece on the points 19 to 24 or on the bar makes 3.
  return farthest() >= facing(HOME) ? 3 : 2;
}

std::optional<ReportedState> ReportedState::read(const Value& json) {
  if (!json.isDict()) return {};
  const auto fields = fromJson<StateFields>(json);
  if (fields.points.size() != POINTS) return {};
  if (fields.whosOn != "red" && fields.whosOn != "green") return {};

  ReportedState state{.redUserId = fields.red_user_id,
                      .isRedOnTurn = fields.whosOn == "red",
                      .dice = {fields.red_dice, fields.green_dice}};
  bool fits = put(state.red, Pieces::BAR, fields.bar_red) &&
              put(state.red, Pieces::OFF, fields.off_red) &&
              put(state.green, Pieces::BAR, fields.bar_green) &&
              put(state.green, Pieces::OFF, fields.off_green);
  for (int point = 1; fits && point <= POINTS; ++point) {
    // Index 0 is White's 24 point and Black's 1 point: a 2 there puts two red pieces at place 24,
    // a -2 two green ones at place 1. In 64 bits even the lowest 32-bit number can be negated.
    const std::int64_t count = fields.points[point - 1];
    fits =
        count > 0 ? put(state.red, Pieces::facing(point), count) : put(state.green, point, -count);
  }
  if (!fits || !isComplete(state.red) || !isComplete(state.green)) return {};
  return state;
}

}  // namespace bg::local
