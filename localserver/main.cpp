#include "localserver/game/room_server.h"
#include "localserver/judge.h"
#include "localserver/local_server.h"
#include "runtime/art_folder.h"
#include "runtime/loop.h"
#include "runtime/network/real_network.h"
#include "runtime/number.h"
#include "runtime/world.h"

#include <iostream>

namespace {

constexpr const char* USAGE = "localserver [--http PORT] [--tcp PORT] [--files FOLDER]";

struct Options {
  bg::LocalServer::Setup http{.files = bg::artFolder()};
  std::int32_t tcp = 8081;
};

Options parse(int argc, char** argv) {
  Options options;
  for (int i = 1; i < argc; i += 2) {
    const std::string option = argv[i];
    const std::string value = i + 1 < argc ? argv[i + 1] : "";
    const auto number = bg::parseNumber(value);
    if (option == "--http" && number) {
      options.http.port = bg::wrapToInt(*number);
    } else if (option == "--tcp" && number) {
      options.tcp = bg::wrapToInt(*number);
    } else if (option == "--files" && !value.empty()) {
      options.http.files = value;
    } else {
      throw bg::Error(USAGE);
    }
  }
  return options;
}

}  // namespace

/// Serves until it is asked to end. The line that begins with "ready" tells its ports; what happens
/// goes to standard error.
int main(int argc, char** argv) {
  try {
    const Options options = parse(argc, argv);
    bg::SystemClock clock;
    bg::Loop loop(clock);
    bg::RealNetwork network(loop);
    bg::World world({.clock = clock, .network = &network});
    const bg::World::Entered inside(world);
    *bg::noteReader = [](const bg::Text& event) { std::cerr << event << std::endl; };
    world.onError([](const bg::Error& error) { std::cerr << error.what() << std::endl; });

    const auto http = bg::make<bg::LocalServer>(options.http);
    const auto game = bg::make<bg::GameServer>(options.tcp);
    game->addTo(*http);
    const auto rooms = bg::make<bg::RoomServer>(game);
    std::cout << "ready http=" << http->port() << " tcp=" << game->port() << std::endl;
    loop.run();
    return world.errorCount() == 0 ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 2;
  }
}
