#pragma once

#include "runtime/data/value.h"

#include <map>

namespace bg::local {

/// Counts of pieces by their distance to the own tray; 25 is the bar. The rest are borne off.
using Layout = std::map<int, int>;
inline const Layout OPENING{{24, 2}, {13, 5}, {8, 3}, {6, 5}};

/// A board state as clients send it, with red on turn.
inline Dict boardState(Layout red, Layout green, std::int32_t redUserId = 0) {
  const auto borneOff = [](const Layout& layout) {
    int left = 15;
    for (const auto& [place, count] : layout) left -= count;
    return left;
  };
  auto points = List<Value>::make();
  for (int point = 1; point <= 24; ++point) points.add(red[25 - point] - green[point]);
  return {{"red_user_id", redUserId},
          {"whosOn", "red"},
          {"red_dice", 1},
          {"green_dice", 3},
          {"bar_red", red[25]},
          {"bar_green", green[25]},
          {"off_red", borneOff(red)},
          {"off_green", borneOff(green)},
          {"points", points}};
}

}  // namespace bg::local
