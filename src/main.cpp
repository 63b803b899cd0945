#include "gallery/gallery.h"
#include "runtime/display/stage.h"
#include "runtime/program.h"
#include "runtime/world/world.h"
#include "shell/bg_mobile.h"

namespace {

/// Starts in a window of the game's name.
std::function<void()> named(void (*start)()) {
  return [start] {
    bg::World::current().stage().setTitle("Backgammon");
    start();
  };
}

}  // namespace

int main(int argc, char** argv) {
  return bg::runProgram(argc, argv, named(bg::BGMobile::start), named(bg::showGallery));
}
