/*
 * Checks how failures turn into posted reports, using an HTTP server on the local machine. The
 * fixture plugs the reporter into MyErrorHandler and points errorUrl at that server, which stores
 * the posted forms. A test causes failures, then calls arrived(), which winds the clock and
 * empties the store.
 */
#include "model/error_reporter.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/formats/base64.h"
#include "runtime/network/server.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class ErrorReports : public WorldTest {
 protected:
  // Members are built before this body runs, so the server already has a port to put into the URL.
  ErrorReports() {
    Globals->errorUrl = "http://127.0.0.1:" + std::to_string(server_->port()) + "/errors";
    MyErrorHandler::plugIn(reporter_);
  }

  /// The reports received since the last call.
  std::vector<Text> arrived() {
    clock().wind(1000);
    std::vector<Text> messages;
    for (const Dict& form : std::exchange(forms_, {})) {
      messages.push_back(form["err_message"].as<Text>());
      last_ = form;
    }
    return messages;
  }

  std::vector<Dict> forms_;
  // Set only by arrived(), so call that before reading a field; it keeps its value when nothing
  // new arrives.
  Dict last_;
  std::vector<std::int32_t> shown_;
  const Ref<EventDispatcher> owner_ = make<EventDispatcher>();
  const Ref<ErrorReporter> reporter_ = make<ErrorReporter>(
      ErrorReporter::ShowError(owner_, [this](std::int32_t id, bool) { shown_.push_back(id); }));
  // Declared last and so destroyed first, while forms_, which its handler fills, still exists.
  const Ref<HttpServer> server_ =
      HttpServer::open({owner_, [this](const Ref<HttpExchange>& exchange) {
                          forms_.push_back(exchange->form());
                          exchange->answer(HttpBody::text(""));
                        }});
};

TEST_F(ErrorReports, CarryAScreenshotOutsideTheMobileEditionAndTheLastTrace) {
  MyErrorHandler::sendReport("odd");
  arrived();
  EXPECT_EQ(last_["stacktrace"], Value(""));
  const Bytes jpeg = base64Bytes(last_["screenshot"].as<Text>());
  EXPECT_EQ(Pixels::read(jpeg, "screenshot")->width(), world().stage().stageWidth());

  Environment::init(Environment::MOBILE_PROD);
  MyErrorHandler::throwError("fatal");
  arrived();
  EXPECT_EQ(last_["stacktrace"], Value("fatal"));
  EXPECT_EQ(last_["screenshot"], Value(""));
}

TEST_F(ErrorReports, GoOutOncePerTypeInASession) {
  const auto breakAll = [this] {
    // The second pass repeats all three types, yet three messages arrive and not six, until
    // reset() starts a new session.
    for (int i = 0; i < 2; ++i) {
      MyErrorHandler::sendReport("odd");
      MyErrorHandler::throwError("fatal");
      world().serve([] { throw Error("uncaught"); });
      EXPECT_EQ(expectError(), "uncaught");
    }
  };
  const auto all = ElementsAre("[Report] odd", "[Throw] fatal", "[Uncaught] uncaught");
  breakAll();
  EXPECT_THAT(arrived(), all);
  reporter_->reset();
  breakAll();
  EXPECT_THAT(arrived(), all);
  EXPECT_EQ(shown_.size(), 2);
}

TEST_F(ErrorReports, TellThePlayerTheirId) {
  Globals->userId = 7;
  MyErrorHandler::throwError(std::string(400, 'x'));
  // The prefix counts towards the length: 8 characters of "[Throw] " and 292 of the 400 make 300.
  EXPECT_THAT(arrived(), ElementsAre("[Throw] " + std::string(292, 'x')));
  EXPECT_THAT(shown_, ElementsAre(std::stoi(last_["bug_id"].as<Text>())));
  EXPECT_EQ(last_["user_id"], "7");

  reporter_->reset();
  MyErrorHandler::shared->DISABLE_ERROR_HANDLER = true;
  MyErrorHandler::throwError("unheard");
  EXPECT_THAT(arrived(), IsEmpty());
  // Even with the handler disabled the callback runs, with -1 in place of an id.
  EXPECT_EQ(shown_.back(), -1);
}

}  // namespace
}  // namespace bg
