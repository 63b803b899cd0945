#pragma once

#include "runtime/art/art_symbol.h"

#include <functional>
#include <string_view>

namespace bg {

/// Opens the drawing or bitmap that an `image` refers to, by its relative path.
using OpenBeside = std::function<Ref<ArtSymbol>(std::string_view path)>;

/// Reads an SVG file. Throws an Error that names the file and the problem.
Ref<ArtSymbol> readSymbol(const Bytes& file, std::string_view name, const OpenBeside& open);

}  // namespace bg
