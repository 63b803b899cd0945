/*
 * Runs a local server in a world of its own and sends it HTTP requests from the test's world. Both
 * worlds share the clock and the network, so winding the clock moves client and server alike. The
 * tests cover files, added services and error reports.
 */
#include "localserver/local_server.h"

#include "localserver/server_log.h"
#include "tests/runtime/network/echo.h"
#include "tests/support/temp_folder.h"
#include "tests/support/world_test.h"

#include <filesystem>
#include <fstream>

namespace bg {
namespace {

class LocalServerTest : public WorldTest {
 protected:
  LocalServerTest() {
    std::filesystem::create_directories(folder_.path / "served" / "a b");
    // The streams are temporaries, so each file is written and closed before the server starts.
    // The secret lies beside the served folder, not in it.
    std::ofstream(folder_.path / "served" / "a b" / "board.svg") << "<svg/>";
    std::ofstream(folder_.path / "secret.txt") << "secret";
    server_ = serverWorld_.run([this] {
      return make<local::LocalServer>(local::LocalServer::Setup{.files = folder_.path / "served"});
    });
  }

  HttpAnswer get(const std::string& path) {
    const auto call = HttpRequest{"http://127.0.0.1:8080" + path}.send();
    // The request is answered only as time passes, so the clock is wound until the call ends.
    clock().windUntil([&] { return !call->running(); });
    return call->answer();
  }

  // Destroyed in reverse order: the server reference goes first, then its world, and the folder
  // last.
  const TempFolder folder_;
  World serverWorld_{{clock(), &network().join()}};
  Ref<local::LocalServer> server_;
};

TEST_F(LocalServerTest, ServesTheFilesOfItsFolderOnly) {
  const HttpAnswer found = get("/a%20b/board.svg?v=2");
  EXPECT_EQ(found.status, 200);
  EXPECT_EQ(found.text(), "<svg/>");
  EXPECT_EQ(found.headers.find("Content-Type"), "image/svg+xml");
  // A missing file, folders, ways to a parent folder, an absolute path and an embedded zero byte
  // all get the same 404.
  for (const char* path : {"/none.svg", "/", "/a%20b", "/../secret.txt", "/%2e%2e/secret.txt",
                           "/a%20b/..%2f../secret.txt", "//etc/hostname", "/secret.txt%00.svg"}) {
    EXPECT_EQ(get(path).status, 404) << path;
  }
}

TEST_F(LocalServerTest, GivesEachPathToItsService) {
  const auto echo = make<Echo>();
  server_->add("/graph", {echo, &Echo::asked});
  // The service receives the whole path, prefix included.
  EXPECT_EQ(get("/graph/me").text(), "GET /graph/me    ");
  EXPECT_EQ(get("/a%20b/board.svg").text(), "<svg/>");
}

TEST_F(LocalServerTest, TellsOfTheErrorsThatClientsReport) {
  std::vector<Text> notes;
  serverWorld_.run([&] { *local::logSink = [&](const Text& event) { notes.push_back(event); }; });
  HttpRequest report{"http://127.0.0.1:8080/Services/ErrorHandler.ashx"};
  report.body = HttpBody::form({{"bug_id", 17}, {"err_message", "[Throw] broken"}});
  const auto call = report.send();
  clock().windUntil([&] { return !call->running(); });
  EXPECT_EQ(call->answer().status, 200);
  EXPECT_EQ(notes, std::vector<Text>{"error report 17: [Throw] broken"});
}

}  // namespace
}  // namespace bg
