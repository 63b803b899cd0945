#include "runtime/display/stage.h"
#include "runtime/program.h"
#include "runtime/world.h"

int main(int argc, char** argv) {
  return bg::runProgram(argc, argv, [] { bg::World::current().stage().setTitle("Backgammon"); });
}
