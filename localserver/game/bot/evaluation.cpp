#include "localserver/game/bot/evaluation.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace bg::local {

namespace {

// All weights are in pips.

/// The value of holding a point, by its number.
constexpr std::array<double, Pieces::BAR> POINT_VALUES{0, 1, 3, 5, 8, 10, 10, 7, 5, 4, 3, 2, 1,
                                                       2, 0, 0, 0, 0, 4,  2,  6, 5, 3, 2, 1};
/// The value of so many points in a row in front of an opposing piece.
constexpr std::array<double, 7> PRIME_VALUES{0, 0, 1, 4, 10, 20, 36};
/// The cost of standing on the bar against so many closed home points.
constexpr std::array<double, 7> BAR_COSTS{3, 4, 6, 10, 16, 28, 50};
constexpr double TRAILING_PIECE_COST = 2;  ///< of each piece that has not left the opposing home
constexpr double BURIED_PIECE_COST = 2;    ///< of each spare piece on the three lowest points
constexpr double BORNE_OFF_VALUE = 3;
constexpr double HALF_A_ROLL = 4;
/// The lead at which the odds in a contact position are e to 1; fitted to self-play.
constexpr double LEAD_SCALE = 36;

/// A set of places, one bit each.
using Places = std::uint32_t;

Places placesWith(const Pieces& pieces, int atLeast) {
  Places places = 0;
  for (int place = 1; place <= Pieces::BAR; ++place) {
    if (pieces.at[place] >= atLeast) places |= 1u << place;
  }
  return places;
}

int closedHomePoints(const Pieces& pieces) {
  return std::popcount(placesWith(pieces, 2) & 0b1111110);
}

/// Calls with each different roll and its probability.
void forEachRoll(const auto& visit) {
  for (int big = 1; big <= 6; ++big) {
    for (int small = 1; small <= big; ++small) visit(big, small, (big == small ? 1 : 2) / 36.0);
  }
}

/// Where a player's pieces can land, in that player's numbering.
struct Reach {
  Places pieces = 0;
  Places open = 0;
  int onBar = 0;

  Places with(std::initializer_list<int> dice) const {
    constexpr Places bar = 1u << Pieces::BAR;
    Places from = pieces;
    Places landed = 0;
    int waiting = onBar;
    for (const int die : dice) {
      const Places to = ((waiting > 0 ? bar : from & ~bar) >> die) & open;
      if (waiting > 0 && to != 0) --waiting;
      from |= to;
      landed |= to;
    }
    return landed;
  }
};

/// What the opponent's next roll is expected to cost in hit blots.
double blotRisk(const BoardView& board) {
  Reach reach{.pieces = placesWith(board.other, 1), .onBar = board.other.at[Pieces::BAR]};
  Places blots = 0;
  for (int point = 1; point < Pieces::BAR; ++point) {
    const int count = board.own.at[Pieces::facing(point)];
    if (count < 2) reach.open |= 1u << point;
    if (count == 1) blots |= 1u << point;
  }
  if (blots == 0) return 0;
  const double barCost = BAR_COSTS[closedHomePoints(board.other)] + HALF_A_ROLL;
  double risk = 0;
  forEachRoll([&](int big, int small, double probability) {
    const Places hit = blots & (big == small ? reach.with({big, big, big, big})
                                             : reach.with({big, small}) | reach.with({small, big}));
    // The point's number, as the opponent counts, is the pips that the blot loses.
    if (hit != 0) risk += probability * (std::bit_width(hit) - 1 + barCost);
  });
  return risk;
}

/// The value of the own points and the cost of badly placed pieces.
double structure(const BoardView& board) {
  const Pieces& own = board.own;
  const int hindmostOpponent = Pieces::facing(board.other.farthest());
  double value = BORNE_OFF_VALUE * own.at[Pieces::OFF];
  int run = 0;
  int prime = 0;
  for (int point = 1; point < Pieces::BAR; ++point) {
    const int count = own.at[point];
    const bool blocks = point > hindmostOpponent;
    if (count >= 2 && (blocks || point <= Pieces::HOME)) value += POINT_VALUES[point];
    run = count >= 2 && blocks ? run + 1 : 0;
    prime = std::clamp(run, prime, 6);
    if (point <= 3) value -= BURIED_PIECE_COST * (count >= 2 ? count - 2 : count);
    if (point >= Pieces::facing(Pieces::HOME)) value -= TRAILING_PIECE_COST * count;
  }
  const double barCost = TRAILING_PIECE_COST + BAR_COSTS[closedHomePoints(board.other)];
  return value + PRIME_VALUES[prime] - own.at[Pieces::BAR] * barCost;
}

/// The pip count with what bearing off wastes: on low points, and on the way into the home board.
double racePips(const Pieces& pieces) {
  constexpr std::array<double, Pieces::HOME + 1> WASTE{0, 2.6, 1.8, 1.2, 0.8, 0.6, 0.5};
  double pips = pieces.pips();
  for (int place = 1; place <= Pieces::BAR; ++place) {
    const int crossings = (place - 1) / Pieces::HOME;
    pips += pieces.at[place] * (place <= Pieces::HOME ? WASTE[place] : 0.5 + 0.5 * crossings);
  }
  return pips;
}

/// The logarithm of the winning odds of the player who has just moved.
double logOdds(const BoardView& board) {
  if (board.own.at[Pieces::OFF] == Pieces::COUNT) return INFINITY;
  if (board.hasContact()) {
    const double lead = board.other.pips() - board.own.pips() - HALF_A_ROLL;
    return (lead + structure(board) - structure(board.flipped()) - blotRisk(board)) / LEAD_SCALE;
  }
  // The spread of a race grows with the root of its length.
  const double own = racePips(board.own);
  const double other = racePips(board.other);
  return 2.4 * (other - own - HALF_A_ROLL) / std::sqrt(own + other);
}

struct RatedPlay {
  Play play;
  double logOdds = -INFINITY;
};

RatedPlay choose(const BoardView& board, std::array<int, 2> dice) {
  RatedPlay best;
  for (const Play& play : legalPlays(board, dice)) {
    const double odds = logOdds(play.after);
    if (odds > best.logOdds) best = {play, odds};
  }
  return best;
}

}  // namespace

Play bestPlay(const BoardView& board, std::array<int, 2> dice) {
  return choose(board, dice).play;
}

double winningChance(const BoardView& board) {
  double chance = 0;
  forEachRoll([&](int big, int small, double probability) {
    chance += probability / (1 + std::exp(-choose(board, {big, small}).logOdds));
  });
  return std::min(chance, 1.0);
}

}  // namespace bg::local
