#pragma once

#include <filesystem>
#include <string_view>

namespace bg {

/// A file or folder that comes with the game: beside the program, or in a folder above it.
std::filesystem::path besideProgram(std::string_view name);

}  // namespace bg
