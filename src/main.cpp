#include "gallery.h"
#include "runtime/display/stage.h"
#include "runtime/program.h"
#include "runtime/world.h"

int main(int argc, char** argv) {
  const auto gallery = [] {
    bg::World::current().stage().setTitle("Backgammon");
    bg::showGallery();
  };
  return bg::runProgram(argc, argv, gallery, gallery);
}
