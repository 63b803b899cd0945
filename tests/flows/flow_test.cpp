/*
 * Sets up and ends the worlds that a flow test plays in: the server's and one for each app, all on
 * one clock and one network. Failures gather in the worlds and in the server's list of violations,
 * and become test failures when an app is killed or in TearDown.
 */
#include "tests/flows/flow_test.h"

#include "app/screens/screens.h"
#include "localserver/server_log.h"

namespace bg {

namespace {

// In milliseconds; settle adds it to the last arrival.
constexpr std::int64_t POPUP_OPENS = 200;

void failOnIncidents(World& world, const char* whose) {
  for (const std::string& incident : world.incidents()) ADD_FAILURE() << whose << incident;
}

TestApp& signIn(TestApp& app, const Text& button) {
  app.tap(button);
  app.until(isInLobby);
  return app;
}

}  // namespace

FlowTest::FlowTest(std::uint64_t seed) : seed_(seed) {
  network_.setConditions({.shortest = runSize(20, 100), .longest = runSize(150, 600)});
  backend_ = serverWorld_.run([] {
    return make<local::Backend>(local::BackendOptions{.greeting = local::Greeting::None});
  });
}

FlowTest::~FlowTest() {
  // The apps go first, while the server still exists. The server is then released inside its own
  // world.
  apps_.clear();
  serverWorld_.run([this] { backend_ = nullptr; });
}

void FlowTest::TearDown() {
  for (const auto& app : apps_) failOnIncidents(app->world(), "App: ");
  failOnIncidents(serverWorld_, "Server: ");
  for (const Text& violation : takeViolations()) ADD_FAILURE() << violation;
}

TestApp& FlowTest::startApp(const TestApp::Options& options) {
  // Each app gets a seed of its own that depends only on the order of starts: from 1 the first
  // gets 1000004.
  seed_ = seed_ * 1000003 + 1;
  return *apps_.emplace_back(std::make_unique<TestApp>(clock_, network_.join(), seed_, options));
}

TestApp& FlowTest::playerInLobby(const TestApp::Options& options) {
  return signIn(startApp(options), "stateLogin.loginGuestBtn");
}

TestApp& FlowTest::messengerPlayerInLobby(const TestApp::Options& options) {
  return signIn(startApp(options), "stateLogin.loginBtn");
}

void FlowTest::kill(TestApp& app) {
  // Collected before the app is destroyed, as TearDown sees only the apps that are left.
  failOnIncidents(app.world(), "App: ");
  std::erase_if(apps_, [&](const auto& each) { return each.get() == &app; });
}

void FlowTest::restartServer(const std::filesystem::path& accounts) {
  serverWorld_.run([&] {
    // The old server has to be gone before the new one opens the same accounts.
    backend_->rooms->stop();
    backend_ = nullptr;
    backend_ = make<local::Backend>(
        local::BackendOptions{.data = accounts, .greeting = local::Greeting::None});
  });
}

void FlowTest::settle() {
  // If the last message arrives at 5000, this holds from 5201 on.
  const auto isSettled = [this] { return clock_.now() > network_.lastArrival() + POPUP_OPENS; };
  if (!clock_.windUntil(isSettled)) throw Error("Messages never stop");
}

void FlowTest::order(const Text& name, const Dict& fields) {
  onServer([&](local::Backend& server) { server.api->order(name, fields); });
}

std::vector<Text> FlowTest::takeViolations() {
  // Leaves an empty list behind, so a violation is handed out once.
  return serverWorld_.run([] { return std::exchange(local::violations(), {}); });
}

}  // namespace bg
