/*
 * Locates the art folder on first use, keeps the path for later calls, and builds sound paths
 * below it.
 */
#include "runtime/storage/art_folder.h"

#include "runtime/core/error.h"
#include "runtime/storage/beside_program.h"

namespace bg {

const std::filesystem::path& artFolder() {
  static const std::filesystem::path folder = [] {
    std::filesystem::path found = besideProgram("art");
    // Throwing leaves the static uninitialized, so a later call searches again.
    if (!is_directory(found)) throw Error("The game's folder \"art\" is missing");
    return found;
  }();
  return folder;
}

std::filesystem::path soundFile(std::string_view name) {
  return artFolder() / "sounds" / (std::string(name) + ".ogg");
}

}  // namespace bg
