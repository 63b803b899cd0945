#pragma once

#include <filesystem>

namespace bg {

/// Where the art and its fonts lie: in `art` beside the program, or in a folder above it.
const std::filesystem::path& artFolder();

}  // namespace bg
