/*
 * Searches for a name from the program's folder upwards.
 */
#include "runtime/storage/beside_program.h"

#include <SDL2/SDL_filesystem.h>
#include <SDL2/SDL_stdinc.h>

#include <memory>

namespace bg {

std::filesystem::path besideProgram(std::string_view name) {
  const std::unique_ptr<char, decltype(&SDL_free)> program(SDL_GetBasePath(), SDL_free);
  std::filesystem::path folder = program ? program.get() : ".";
  while (!exists(folder / name)) {
    // Only a root or an empty path is its own parent; the bare name then means the working
    // directory.
    if (folder == folder.parent_path()) return name;
    folder = folder.parent_path();
  }
  return folder / name;
}

}  // namespace bg
