#pragma once

#include "runtime/art/art_symbol.h"

#include <functional>
#include <string_view>

namespace bg {

/// Opens another drawing or picture that an `image` refers to, by the path written there.
using OpenBeside = std::function<Ref<ArtSymbol>(std::string_view path)>;

/// Reads an SVG file. An Error names it and says what is wrong with it.
Ref<ArtSymbol> readSymbol(const Bytes& file, std::string_view name, const OpenBeside& open);

}  // namespace bg
