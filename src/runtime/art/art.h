#pragma once

#include "runtime/art/art_symbol.h"
#include "runtime/core/text.h"

#include <filesystem>
#include <string_view>
#include <vector>

namespace bg {

/// The game's own art. Each SVG file below the folder `art` is a symbol, named after the file
/// whatever folder it lies in; a drawing in the device's folder is preferred. Art that the game
/// downloads is named by its path, like "boards/vegas".
class Art {
 public:
  /// "phone" (the default), "tablet" or "web". The web falls back on the tablet's drawings.
  static void setDevice(std::string_view folder);
  /// Whether that is the name of a device's folder.
  static bool isDevice(std::string_view folder);
  /// Reads art from another folder than the game's own.
  static void setFolder(std::filesystem::path folder);

  /// A new instance of a symbol: `Art::create("yellow_button")`. An Error when there is none.
  static Ref<Clip> create(std::string_view name) { return symbol(name)->create(); }
  static Ref<ArtSymbol> symbol(std::string_view name);

  /// The names of all symbols that this device can show.
  static std::vector<Text> names();
  /// Reloads changed drawings, and returns whether there were any. Existing instances are
  /// unaffected.
  static bool refresh();
};

}  // namespace bg
