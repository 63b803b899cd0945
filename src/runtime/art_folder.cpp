/*
 * Finds the art folder on the first call and keeps its path.
 */
#include "runtime/art_folder.h"

#include "runtime/beside_program.h"

namespace bg {

const std::filesystem::path& artFolder() {
  static const std::filesystem::path folder = besideProgram("art");
  return folder;
}

}  // namespace bg
