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

  /// Converts a column to this colour's own numbering, and back. There the bar is 1, the points are
  /// 2 to 25 in playing order, and the tray is 27.
  std::int32_t ithPosition(std::int32_t i) const { return isWhite() ? i : 27 - i; }

  std::string shortName() const { return toString().substr(0, 1); }
  std::string toString() const { return std::string(name()); }

  static const EnumType& enumType();
};

}  // namespace bg
