#pragma once

#include "runtime/data/list.h"

#include <string_view>

namespace bg::local {

/// A self-contained SVG drawing as a PNG file, at the size of its viewBox. The style sheet, in CSS,
/// may recolour it. An Error tells what is wrong with the drawing.
Bytes drawPng(const Bytes& svg, std::string_view styleSheet = {});

}  // namespace bg::local
