/*
 * Checks what cookies leave on disk by running the app several times over one temporary folder.
 * Each run builds a World, performs an action and destroys the World, so a later run sees only
 * what reached the files; the user name selects a subfolder that acts as a separate device. Errors
 * from the runs gather in the fixture, and a replaced fsync counts the waits for the disk.
 */
#include "app/services/cookie.h"

#include "app/debug/bg_console.h"
#include "app/edition/environment.h"
#include "runtime/storage/storage.h"
#include "tests/support/temp_folder.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace {
// Only grows, so a test has to compare the counts before and after a write.
int syncs = 0;
}  // namespace

/// Replaces the system's function: counts how often the game waits for the disk.
extern "C" int fsync(int) {
  ++syncs;
  return 0;
}

namespace bg {
namespace {

namespace fs = std::filesystem;

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;
using ::testing::StartsWith;

class Cookies : public ::testing::Test {
 protected:
  /// Starts the app, does something with it and ends it.
  void run(const std::function<void()>& action, const std::string& user = "one") {
    HandClock clock;
    World world({.clock = clock, .files = folder_.path / user});
    world.onError([this](const Error& error) { errors_.push_back(error.message()); });
    world.run(action);
  }

  // Joins the contents of the files below a user's folder, so that a text can be searched for
  // without knowing which file would hold it.
  std::string filesOf(const std::string& user) const {
    std::ostringstream all;
    for (const auto& entry : fs::recursive_directory_iterator(folder_.path / user)) {
      if (entry.is_regular_file()) all << std::ifstream(entry.path()).rdbuf();
    }
    return all.str();
  }

  const TempFolder folder_;
  std::vector<std::string> errors_;
};

TEST_F(Cookies, SurviveAKilledProcess) {
  const auto writeAndDie = [&] {
    run([] {
      Cookie::write(Cookie::CRASH_LOG, List<Value>{Dict{{"id", 0}, {"action", "Play"}}});
      Cookie::write(Cookie::ofPlayer(7, Cookie::MUTE_SFX), true);
      ::raise(SIGKILL);
    });
  };
  // The statement runs in a child process. SIGKILL cannot be caught and no destructor runs, so the
  // data must have left the process before each write returned.
  EXPECT_EXIT(writeAndDie(), ::testing::KilledBySignal(SIGKILL), "");
  run([] {
    EXPECT_EQ(Cookie::read(Cookie::CRASH_LOG)[0]["action"], "Play");
    EXPECT_EQ(Cookie::read(Cookie::ofPlayer(7, Cookie::MUTE_SFX)), true);
    EXPECT_TRUE(Cookie::read(Cookie::ofPlayer(8, Cookie::MUTE_SFX)).isNull());
    // Writing null removes the value.
    Cookie::write(Cookie::CRASH_LOG, nullptr);
    EXPECT_TRUE(Cookie::read(Cookie::CRASH_LOG).isNull());
  });
}

TEST_F(Cookies, EncryptTheToken) {
  run([] {
    // Goes past Cookie to place the token unencrypted in the shared store. The first read still
    // finds it and also moves it, as the search for the plain text afterwards shows.
    World::current().storage().store(Cookie::name).write(Cookie::MIRVO_TOKEN, "token-of-old");
    EXPECT_EQ(Cookie::read(Cookie::MIRVO_TOKEN), "token-of-old");
  });
  EXPECT_THAT(filesOf("one"), Not(HasSubstr("token-of-old")));
  run([] { EXPECT_EQ(Cookie::read(Cookie::MIRVO_TOKEN), "token-of-old"); });

  // Another user has a key of his own and gets hold of the file.
  run([] { Cookie::write(Cookie::MIRVO_TOKEN, "another"); }, "two");
  fs::copy_file(folder_.path / "one/secrets/values", folder_.path / "two/secrets/values",
                fs::copy_options::overwrite_existing);
  // The copied file is intact but was encrypted with the key of "one". The read gives null and
  // reports one error instead of returning garbage.
  run([] { EXPECT_TRUE(Cookie::read(Cookie::MIRVO_TOKEN).isNull()); }, "two");
  EXPECT_THAT(errors_, ElementsAre(HasSubstr("not encrypted with this device's key")));
}

TEST_F(Cookies, WaitForTheDiskUnlessTheyAreTheCrashLog) {
  run([] {
    const auto syncsOf = [](std::string_view key) {
      const int before = syncs;
      Cookie::write(key, "x");
      return syncs - before;
    };
    // The first key is wrapped in Text because the elements of a braced list in a range-for must
    // share one type.
    for (const Text& key : {Text(Cookie::MIRVO_TOKEN), Cookie::ofPlayer(7, Cookie::MUTE_SFX)}) {
      EXPECT_GE(syncsOf(key), 2) << key;  // the file and its folder
    }
    EXPECT_EQ(syncsOf(Cookie::CRASH_LOG), 0);
  });
}

TEST_F(Cookies, ReadTheCrashLogOfAnEarlierVersionAndNoDamagedOne) {
  run([] {
    KeyValueStore shared = World::current().storage().store(Cookie::name);
    shared.write(Cookie::CRASH_LOG, "log-of-old");
    EXPECT_EQ(Cookie::read(Cookie::CRASH_LOG), "log-of-old");
    // Reading moved the value out of the shared store, so it is no longer found there.
    EXPECT_TRUE(shared.read(Cookie::CRASH_LOG).isNull());
  });
  // An empty file, nine zero bytes and JSON that breaks off: each reads as null and reports no
  // error. An ofstream creates no folders, so one/cache must exist from the run above.
  for (const std::string& broken :
       {std::string(), std::string(9, '\0'), std::string("[{\"id\":")}) {
    std::ofstream(folder_.path / "one/cache/crash_log.json") << broken;
    run([] { EXPECT_TRUE(Cookie::read(Cookie::CRASH_LOG).isNull()); });
  }
  EXPECT_THAT(errors_, ElementsAre());
}

// A console view without a display: it keeps the first text of each print and whether show was
// called.
class Console : public BgConsole::View {
 public:
  void print(const Text& text, const Text&, const Text&) override { lines.push_back(text); }
  void show() override { shown = true; }
  void hide() override {}
  void clear() override { lines.clear(); }
  std::vector<std::string> lines;
  bool shown = false;
};

TEST_F(Cookies, ShowDevelopersThatTheCrashLogIsLost) {
  run([] { Cookie::write(Cookie::POLL, 1); });
  // Plain files take the places of the two folders, so nothing can be created below them. The run
  // above comes first because it creates the user's folder.
  for (const char* each : {"one/stores", "one/cache"}) {
    fs::remove_all(folder_.path / each);
    std::ofstream(folder_.path / each) << "no folder";
  }
  run([&] {
    const auto console = make<Console>();
    BgConsole::init(console);
    Environment::init("QA");
    int failed = 0;
    // This failure goes to the given callback alone and leaves the console closed; the failed
    // crash log below is printed instead.
    Cookie::write(Cookie::POLL, 2, {}, {console, [&] { ++failed; }});
    EXPECT_EQ(failed, 1);
    EXPECT_FALSE(console->shown);
    Cookie::write(Cookie::CRASH_LOG, "x");
    EXPECT_THAT(console->lines, ElementsAre("Cookie, Failed to write crash_log", "value=\"x\"",
                                            StartsWith("error=")));
  });
}

}  // namespace
}  // namespace bg
