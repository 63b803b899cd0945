/*
 * Turns a number into a colour and names both colours.
 */
#include "rules/position/player_color.h"

#include "rules/runtime_exception.h"

namespace bg {

PlayerColor PlayerColor::fromNumber(std::uint32_t id) {
  // As id is unsigned, a negative number arrives as a huge one and throws.
  if (id >= COLOR_NUM) throw RuntimeException("Invalid color id=" + std::to_string(id));
  return COLORS[id];
}

const EnumType& PlayerColor::enumType() {
  static constexpr std::string_view names[] = {"White", "Black"};
  static constexpr EnumType type{"PlayerColor", names};
  return type;
}

}  // namespace bg
