/*
 * Runs the local backend as a program of its own: parse turns the command line into options, and
 * main builds the clock, the loop, the network and the world before the backend that works in
 * them. Each is handed to what follows it, so the order of these declarations matters. The exit
 * code is 0 after a run without errors, 1 if the world counted some, and 2 for an exception, bad
 * options included.
 */
#include "localserver/backend.h"
#include "localserver/server_log.h"
#include "runtime/data/number.h"
#include "runtime/network/real_network.h"
#include "runtime/world/loop.h"
#include "runtime/world/world.h"

#include <iostream>
#include <random>

namespace {

constexpr const char* USAGE =
    "localserver [--http PORT] [--tcp PORT] [--files FOLDER] [--data FILE] [--seed N] "
    "[--popups usual|none]";

struct Options : bg::local::BackendOptions {
  std::uint64_t seed = std::random_device()();
};

// Refuses fractions and values outside 0 to 65535, such as 8080.5 or 70000, before narrowing the
// number.
std::int32_t portOf(double number) {
  if (bg::isInteger(number) && number >= 0 && number <= 65535) return bg::wrapToInt(number);
  throw bg::Error("There is no port " + bg::numberText(number));
}

Options parse(int argc, char** argv) {
  Options options;
  for (int i = 1; i < argc; i += 2) {
    const std::string option = argv[i];
    // Options come in pairs. A last one without a value gets an empty text, so a lone --files ends
    // in the usage error.
    const std::string value = i + 1 < argc ? argv[i + 1] : "";
    const auto number = bg::parseNumber(value);
    if (option == "--http" && number) {
      options.httpPort = portOf(*number);
    } else if (option == "--tcp" && number) {
      options.tcpPort = portOf(*number);
    } else if (option == "--files" && !value.empty()) {
      options.files = value;
    } else if (option == "--data" && !value.empty()) {
      options.data = value;
    } else if (option == "--seed" && number) {
      // Going through 32 unsigned bits makes -1 the seed 4294967295 instead of a sign-extended
      // 64-bit number.
      options.seed = static_cast<std::uint32_t>(bg::wrapToInt(*number));
    } else if (option == "--popups" && (value == "usual" || value == "none")) {
      options.greeting = value == "none" ? bg::local::Greeting::None : bg::local::Greeting::Usual;
    } else {
      throw bg::Error(USAGE);
    }
  }
  return options;
}

}  // namespace

/// Serves until it is terminated. The line that starts with "ready" gives its ports; the log goes
/// to standard error.
int main(int argc, char** argv) {
  try {
    const Options options = parse(argc, argv);
    bg::SystemClock clock;
    bg::Loop loop(clock);
    bg::RealNetwork network(loop);
    bg::World world({.clock = clock, .network = &network, .seed = options.seed});
    const bg::World::Entered inside(world);
    *bg::local::logSink = [](const bg::Text& event) { std::cerr << event << std::endl; };
    world.onError([](const bg::Error& error) { std::cerr << error.what() << std::endl; });

    const auto backend = bg::make<bg::local::Backend>(options);
    // std::endl flushes, so a program that reads this through a pipe sees the ports before the
    // loop starts.
    std::cout << "ready http=" << backend->http->port() << " tcp=" << backend->game->port()
              << std::endl;
    loop.run();
    backend->rooms->stop();
    return world.errorCount() == 0 ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 2;
  }
}
