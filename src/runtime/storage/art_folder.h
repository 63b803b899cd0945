#pragma once

#include <filesystem>
#include <string_view>

namespace bg {

/// The folder of the art and fonts: `art` beside the program or in a folder above it.
const std::filesystem::path& artFolder();

/// The path of a built-in sound: `soundFile("bg_mouse_click")`.
std::filesystem::path soundFile(std::string_view name);

}  // namespace bg
