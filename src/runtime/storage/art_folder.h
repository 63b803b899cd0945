#pragma once

#include <filesystem>
#include <string_view>

namespace bg {

/// Where the art and its fonts lie: in `art` beside the program, or in a folder above it.
const std::filesystem::path& artFolder();

/// Where a sound of the game's own lies: `soundFile("bg_mouse_click")`.
std::filesystem::path soundFile(std::string_view name);

}  // namespace bg
