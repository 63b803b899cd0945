/*
 * Runs one app in a world of its own and steers it by the driver's text commands. A command is
 * handed over inside that world, then the shared clock is wound until the answer is there, so
 * other apps and the server move on meanwhile. Waiting, tapping and looking build on this, and a
 * failure throws with the app's display tree in the message.
 */
#include "tests/flows/test_app.h"

#include "app/screens/screens.h"
#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "runtime/driver/driver.h"
#include "tests/support/pointer.h"

#include <optional>
#include <stdexcept>

namespace bg {

namespace {

// One hour in milliseconds of the wound clock, so that long wait commands fit well within it.
constexpr std::int64_t LONGEST_COMMAND = 3'600'000;

ScreenSize screenOf(const TestApp::Options& options) {
  if (options.launch.edition != "mobile") return options.launch.screen();
  return {options.device.width, options.device.height, options.device.dpi};
}

}  // namespace

bool isInLobby() {
  return Screens::currentStateIs(Screens::LOBBY);
}

TestApp::TestApp(HandClock& clock, Network& network, std::uint64_t seed, const Options& options)
    : clock_(clock),
      world_({.clock = clock,
              .network = &network,
              .files = options.files,
              .seed = seed,
              .width = screenOf(options).width,
              .height = screenOf(options).height,
              .dpi = screenOf(options).dpi}) {
  world_.onError([](const Error&) {});  // the test fails for the incident
  // Has to come after the world exists and before the app starts, for example to take the network
  // away from its first request.
  if (options.beforeStart) run(options.beforeStart);
  world_.serve([&] { options.launch.start(); });
}

std::string TestApp::command(const Text& line) {
  std::optional<std::string> answer;
  const auto owner = make<EventDispatcher>();
  run([&] { Driver::current().take(line, {owner, [&](const Text& given) { answer = given; }}); });
  if (!clock_.windUntil([&] { return answer.has_value(); }, LONGEST_COMMAND)) {
    fail(line + ": no answer");
  }
  // The last line holds the status and what precedes it is the output: "a\nok" gives 2, so "ok" is
  // checked and "a\n" returned. Without a line break rfind gives npos, and adding 1 wraps it to 0,
  // so the whole answer is the status.
  const std::size_t lastLine = answer->rfind('\n') + 1;
  if (answer->substr(lastLine) != "ok") fail(line + ": " + *answer);
  return answer->substr(0, lastLine);
}

void TestApp::tap(const Text& control) {
  command("until " + control);
  command("tap " + control);
}

void TestApp::see(const Text& nameOrText) {
  command("see " + nameOrText);
}

void TestApp::until(const std::function<bool()>& condition, std::int64_t milliseconds) {
  // The condition enters the app's world anew at each check, because the clock is wound outside
  // it.
  if (!clock_.windUntil([&] { return run(condition); }, milliseconds)) {
    fail("The condition never held");
  }
}

bool TestApp::sees(const Text& nameOrText) {
  // The bg:: picks the free function; without it the member would call itself.
  return run([&] { return bg::sees(nameOrText); });
}

bool TestApp::canTap(const Text& control) {
  return run([&] { return bg::canTap(control); });
}

void TestApp::fail(const std::string& problem) {
  throw std::runtime_error(problem + "\n" + run([this] { return listTree(world_.stage()); }));
}

}  // namespace bg
