#pragma once

#include "runtime/art/symbol.h"
#include "runtime/text.h"

#include <filesystem>
#include <string_view>
#include <vector>

namespace bg {

/// The game's own art: each file in the folder `art` is a symbol, named after it. Drawings for the
/// kind of device come before those for all. What the game downloads lies there as well, under
/// names like "boards/club".
class Art {
 public:
  /// "phone", unless told otherwise, or "tablet": the folder with the drawings for this device.
  static void setDevice(std::string_view folder);
  /// Another place than the game's own.
  static void setFolder(std::filesystem::path folder);

  /// A new instance of a symbol: `Art::create("yellow_button")`. An Error when there is none.
  static Ref<Clip> create(std::string_view name) { return symbol(name)->create(); }
  static Ref<Symbol> symbol(std::string_view name);
  static bool has(std::string_view name);

  /// The names of all symbols that this device can show.
  static std::vector<Text> names();
  /// Reads drawings anew whose files have changed since; tells whether there are any. What was
  /// created before stays as it is.
  static bool refresh();
};

}  // namespace bg
