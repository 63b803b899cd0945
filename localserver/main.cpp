#include "localserver/local_server.h"
#include "runtime/art_folder.h"
#include "runtime/loop.h"
#include "runtime/network/real_network.h"
#include "runtime/number.h"
#include "runtime/world.h"

#include <iostream>

namespace {

constexpr const char* USAGE = "localserver [--port N] [--files FOLDER]";

bg::LocalServer::Setup parse(int argc, char** argv) {
  bg::LocalServer::Setup setup{.files = bg::artFolder()};
  for (int i = 1; i < argc; i += 2) {
    const std::string option = argv[i];
    const std::string value = i + 1 < argc ? argv[i + 1] : "";
    if (option == "--port" && bg::parseNumber(value)) {
      setup.port = bg::wrapToInt(*bg::parseNumber(value));
    } else if (option == "--files" && !value.empty()) {
      setup.files = value;
    } else {
      throw bg::Error(USAGE);
    }
  }
  return setup;
}

}  // namespace

/// Serves until it is asked to end. The line that begins with "ready" tells its ports.
int main(int argc, char** argv) {
  try {
    const bg::LocalServer::Setup setup = parse(argc, argv);
    bg::SystemClock clock;
    bg::Loop loop(clock);
    bg::RealNetwork network(loop);
    bg::World world({.clock = clock, .network = &network});
    const bg::World::Entered inside(world);
    const auto server = bg::make<bg::LocalServer>(setup);
    std::cout << "ready http=" << server->port() << std::endl;
    loop.run();
    return world.errorCount() == 0 ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 2;
  }
}
