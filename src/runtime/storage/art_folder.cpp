#include "runtime/storage/art_folder.h"

#include "runtime/storage/beside_program.h"

namespace bg {

const std::filesystem::path& artFolder() {
  static const std::filesystem::path folder = besideProgram("art");
  return folder;
}

std::filesystem::path soundFile(std::string_view name) {
  return artFolder() / "sounds" / (std::string(name) + ".ogg");
}

}  // namespace bg
