#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace bg {

/// A new folder that is removed with the test.
class TempFolder {
 public:
  TempFolder() = default;
  ~TempFolder() { std::filesystem::remove_all(path); }
  TempFolder(const TempFolder&) = delete;
  TempFolder& operator=(const TempFolder&) = delete;

  const std::filesystem::path path = [] {
    std::string name = std::filesystem::temp_directory_path() / "backgammon.XXXXXX";
    return std::filesystem::path(::mkdtemp(name.data()));
  }();
};

}  // namespace bg
