#pragma once

#include <array>
#include <cstdint>
#include <optional>

namespace bg {
class Value;
}

namespace bg::local {

/// One player's pieces by their distance to that player's tray: 0 is borne off, 1 to 24 are the
/// points, 25 is the bar.
struct Pieces {
  static constexpr int COUNT = 15;
  static constexpr int OFF = 0;
  static constexpr int HOME = 6;  ///< the farthest point of the home board
  static constexpr int BAR = 25;

  std::array<std::int8_t, BAR + 1> at{};

  /// The same point as the opponent counts it.
  static constexpr int facing(int point) { return BAR - point; }
  /// The place of the hindmost piece; OFF when all are borne off.
  int farthest() const;
  int pips() const;
  /// What a loss costs with these pieces: 1 single, 2 gammon, 3 backgammon.
  int lossLevel() const;

  friend auto operator<=>(const Pieces&, const Pieces&) = default;
};

/// A board as one player sees it. Small enough to copy for every move that the bot tries.
struct BoardView {
  Pieces own;
  Pieces other;

  BoardView flipped() const { return {other, own}; }
  /// Whether a piece can still be hit.
  bool hasContact() const { return own.farthest() + other.farthest() > Pieces::BAR; }

  friend auto operator<=>(const BoardView&, const BoardView&) = default;
};

/// The board state that clients store in a match and send to the bot service. Red is White.
struct ReportedState {
  std::int32_t redUserId = 0;
  bool isRedOnTurn = true;
  std::array<int, 2> dice{};  ///< 0 when nobody can roll
  Pieces red;
  Pieces green;

  /// Reads a position that a client reports; nothing for an impossible one.
  static std::optional<ReportedState> read(const Value& json);
  BoardView viewOfMover() const {
    return isRedOnTurn ? BoardView{red, green} : BoardView{green, red};
  }
};

}  // namespace bg::local
