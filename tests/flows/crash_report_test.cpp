/*
 * Ends runs of an app in different ways and checks what the next run reports about them. The
 * fixture adds a "/reports" page to the local server, which collects the forms in reports_, and
 * starts each run on the same folder, so that what one run has stored is there for the next. A
 * report about a killed run arrives only after a restart, so restart kills, starts and then lets
 * time pass.
 */
#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "framework/errors/my_error_handler.h"
#include "runtime/device/device.h"
#include "runtime/formats/base64.h"
#include "runtime/formats/json.h"
#include "tests/flows/flow_test.h"
#include "tests/support/temp_folder.h"

#include <zlib.h>

#include <fstream>
#include <sstream>

namespace bg {
namespace {

using ::testing::ContainsRegex;
using ::testing::HasSubstr;

/// A report's log is Base64 of raw DEFLATE.
Text unpackedLog(const Text& field) {
  Bytes packed = base64Bytes(field);
  // The output has to fit into this one buffer of 1 MiB. A longer log would not reach
  // Z_STREAM_END, and the expectation below would fail.
  std::string text(1 << 20, ' ');
  z_stream stream{};
  // Negative window bits tell zlib to expect raw DEFLATE, without the zlib header and checksum.
  inflateInit2_(&stream, -MAX_WBITS, ZLIB_VERSION, sizeof stream);
  stream.next_in = packed.edit().data();
  stream.avail_in = static_cast<uInt>(packed.size());
  stream.next_out = reinterpret_cast<Bytef*>(text.data());
  stream.avail_out = static_cast<uInt>(text.size());
  EXPECT_EQ(inflate(&stream, Z_FINISH), Z_STREAM_END);
  text.resize(stream.total_out);
  inflateEnd(&stream);
  return text;
}

/// One device whose runs end in different ways, and the reports that the server gets from it.
class CrashReport : public FlowTest {
 protected:
  CrashReport() {
    onServer([this](local::Backend& server) {
      // The empty answer completes the app's request once the form has been kept.
      server.http->add("/reports", {&server, [this](const Ref<HttpExchange>& exchange) {
                                      reports_.push_back(exchange->form());
                                      exchange->answer(HttpBody::text(""));
                                    }});
    });
  }
  // Each start gets the same folder, and the address for reports is set before the app runs, so
  // that a report sent during its start already reaches the fixture's page.
  TestApp::Options device() const {
    return {.files = files_.path,
            .beforeStart = [] { AppSettings->ERROR_URL = "http://127.0.0.1:8080/reports"; }};
  }
  // The app passed in is destroyed, so callers go on with the returned one. The 2000 ms give the
  // new run time to send its report.
  TestApp& restart(TestApp& app) {
    kill(app);
    TestApp& next = startApp(device());
    clock().wind(2000);
    return next;
  }
  std::string storedFiles() const {
    std::ostringstream all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(files_.path)) {
      // Empty files are skipped because streaming an empty buffer sets the failbit of the target,
      // and the contents of later files would then be dropped.
      if (entry.is_regular_file() && entry.file_size() > 0)
        all << std::ifstream(entry.path()).rdbuf();
    }
    return all.str();
  }

  const TempFolder files_;
  // One form for each report, in the order of arrival.
  std::vector<Dict> reports_;
};

TEST_F(CrashReport, OnlyARunThatDiesInTheForegroundIsReportedAndOnlyOnce) {
  TestApp* app = &playerInLobby(device());
  // Coming back from suspension puts the run in the foreground again, so the kill that follows
  // counts as a crash.
  app->command("suspend");
  app->command("activate");
  app = &restart(*app);
  ASSERT_EQ(reports_.size(), 1u);
  EXPECT_EQ(reports_[0]["err_message"], "Application crash!");
  EXPECT_FALSE(reports_[0].has("screenshot"));
  const Text diary = unpackedLog(reports_[0]["log"].as<Text>());
  EXPECT_THAT(diary,
              ContainsRegex(R"(^0 \| 2008\.1\.1[01] [0-9:]+ 0 \| ApplicationOpen \| os Android )"));
  for (const char* line :
       {"| UserLogin | guest true, userID 1001\n", "| ApplicationReset | count 1\n",
        "| ANEUsed | id AppsFlyer method sendTracking\n",
        "| StateChange | prev state StateLoad, current state StateLobby\n"}) {
    EXPECT_THAT(diary, HasSubstr(line));
  }

  // This run exits in order. The change of state afterwards writes one more event, which must not
  // make the run look unfinished.
  app->run([] {
    World::current().device().exit();
    Screens::setState(Screens::LOGIN);  // an event after the exit
  });
  app = &restart(*app);
  app->run([] { World::current().device().deactivate(); });
  // Ends the deactivated run and gives the next one the time in which it would report a crash. The
  // count must stay at 1.
  kill(restart(*app));
  EXPECT_EQ(reports_.size(), 1u);
}

TEST_F(CrashReport, NoCredentialIsStoredOrReportedInTheClear) {
  TestApp& app = messengerPlayerInLobby(device());
  const Text token = app.run([] { return social()->getAccessToken(); });
  const Text guid = app.run([] { return Globals->guid(); });
  app.run([] { MyErrorHandler::sendReport("look at the logs", "Test"); });
  app.expectReport("look at the logs");
  clock().wind(1000);
  // Read before the restart, while the folder holds what the first run has written.
  std::string everything = storedFiles();
  kill(restart(app));

  // One report was sent by hand, the other tells of the run that restart killed.
  ASSERT_EQ(reports_.size(), 2u);
  for (const Dict& report : reports_)
    everything += jsonText(report) + unpackedLog(report["log"].as<Text>());
  // These have to be found first. Otherwise the search for the secrets would also succeed on logs
  // that were never gathered or unpacked.
  for (const char* searched : {R"("ApplicationOpen")", "get_profile", "mvLogin"}) {
    EXPECT_NE(everything.find(searched), std::string::npos) << searched;
  }
  for (const Text& secret : {token, guid}) EXPECT_EQ(everything.find(secret), std::string::npos);
}

}  // namespace
}  // namespace bg
