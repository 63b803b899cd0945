#include "runtime/program.h"

int main(int argc, char** argv) {
  return bg::runProgram(argc, argv, [] {});
}
