#include "framework/errors/my_error_handler.h"
#include "tests/flows/flow_test.h"

namespace bg {
namespace {

using SignIn = FlowTest;

TEST_F(SignIn, AppsRunSideBySide) {
  TestApp& ann = startApp();
  TestApp& bob = startApp({.device = TABLET});
  ann.tap("stateLogin.loginGuestBtn");
  EXPECT_FALSE(ann.canTap("stateLogin.loginGuestBtn"));
  EXPECT_TRUE(bob.canTap("stateLogin.loginGuestBtn"));
}

TEST_F(SignIn, AFatalErrorIsAnIncidentUntilItIsExpected) {
  TestApp& ann = startApp();
  ann.run([] { MyErrorHandler::throwError("nothing works"); });
  ann.see("Reload");
  EXPECT_THAT(ann.world().incidents(), ::testing::ElementsAre("[Throw] nothing works"));
  ann.expectReport("nothing works");
}

}  // namespace
}  // namespace bg
