#include "runtime/art_folder.h"

#include <SDL2/SDL_filesystem.h>
#include <SDL2/SDL_stdinc.h>

#include <memory>

namespace bg {

namespace {

std::filesystem::path find() {
  const std::unique_ptr<char, decltype(&SDL_free)> program(SDL_GetBasePath(), SDL_free);
  std::filesystem::path folder = program ? program.get() : ".";
  while (!exists(folder / "art")) {
    if (folder == folder.parent_path()) return "art";
    folder = folder.parent_path();
  }
  return folder / "art";
}

}  // namespace

const std::filesystem::path& artFolder() {
  static const std::filesystem::path folder = find();
  return folder;
}

}  // namespace bg
