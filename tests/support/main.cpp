#include "runtime/storage/beside_program.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <system_error>

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  // Tests read files by their paths in the project, but an IDE starts them in the program's folder.
  std::error_code none;
  std::filesystem::current_path(bg::besideProgram("settings.json").parent_path(), none);
  return RUN_ALL_TESTS();
}
