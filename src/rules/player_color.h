#pragma once

#include "runtime/data/enumeration.h"

#include <array>
#include <cstdint>
#include <string>

namespace bg {

/// A side of the board, or null. White moves first, towards higher columns.
class PlayerColor : public Enumeration<PlayerColor> {
 public:
  enum Member : std::int32_t { White, Black };
  using Enumeration::Enumeration;
  constexpr PlayerColor() noexcept = default;
  constexpr PlayerColor(Member member) noexcept { ordinal_ = member; }

  static constexpr std::int32_t COLOR_NUM = 2;
  static constexpr std::array<Member, COLOR_NUM> COLORS{White, Black};

  static PlayerColor fromNumber(std::uint32_t id);
  std::uint32_t toNumber() const { return static_cast<std::uint32_t>(ordinal()); }

  bool isWhite() const { return *this == White; }
  bool isBlack() const { return *this == Black; }
  PlayerColor oppositeColor() const { return at(1 - ordinal()); }

  /// Turns a column into its place in this colour's own numbering, and back: there every colour has
  /// its bar at 1, the points at 2 to 25 in the order in which it passes them, its tray at 27.
  std::int32_t ithPosition(std::int32_t i) const { return isWhite() ? i : 27 - i; }

  std::string shortName() const { return toString().substr(0, 1); }
  std::string toString() const { return std::string(name()); }

  static const EnumType& enumType();
};

}  // namespace bg
