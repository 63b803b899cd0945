#pragma once

#include "app/widgets/scroller.h"

/// The look that the chat's history and the list of taunts share.
namespace bg::ChatList {

inline constexpr const char* FONT = "Rubik";
inline constexpr double FONT_SIZE = 16;
inline constexpr double DEFAULT_WIDTH = 200;  ///< of a row
inline constexpr double TRACK_WIDTH = 10;
inline constexpr std::uint32_t CREAM = 0xF6F1D4;
inline constexpr std::uint32_t WHITE = 0xFFFFFF;

/// An empty list in that area, with the scroll track inside its right edge.
Ref<Scroller> newScroller(const Rect& area);
/// Rows alternate between cream and white.
std::uint32_t nextRowColour(const Scroller& list);

}  // namespace bg::ChatList
