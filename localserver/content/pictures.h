#pragma once

#include "runtime/data/list.h"

#include <cstdint>
#include <string_view>

namespace bg::local {

struct PictureOptions {
  std::int32_t width = 0;       ///< in pixels; 0: that of the drawing's viewBox
  std::string_view styleSheet;  ///< CSS that recolours the drawing
};

/// A self-contained SVG drawing as a PNG file. An Error tells what is wrong with the drawing.
Bytes drawPng(const Bytes& svg, const PictureOptions& options = {});

}  // namespace bg::local
