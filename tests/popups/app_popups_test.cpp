/*
 * Checks the general popups of the app by tapping their buttons and reading which calls reached
 * the shell. Showing goes through the shared AppPopups instance, whose clear() ends whatever is
 * open or waiting.
 */
#include "popups/app_popups.h"

#include "app/popup_queue.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

class PopupsOfTheApp : public ViewTest {
 protected:
  /// Taps a button, which must close its popup, and returns what the shell was asked.
  std::vector<std::string> answer(const char* label) {
    clock().wind(500);
    tap(label);
    EXPECT_FALSE(sees(label));
    // Emptying the record lets the next popup be judged by its own call alone.
    return std::exchange(shell_->calls, {});
  }

  const Ref<AppPopups> popups_ = AppPopups::instance();
};

TEST_F(PopupsOfTheApp, DoWhatTheirButtonsSay) {
  popups_->showConnectionPopup({shell_, &Shell::resetApp});
  EXPECT_THAT(answer("Retry"), ElementsAre("resetApp"));
  popups_->showIdlePopup();
  EXPECT_THAT(answer("Reload"), ElementsAre("reloadApp"));
  popups_->showOopsError(17, true);
  EXPECT_THAT(answer("Reload"), ElementsAre("reloadApp"));
  popups_->showOopsError(17, false);
  EXPECT_TRUE(sees("Oops an error occured.\n(id:17)"));
  EXPECT_THAT(answer("Back"), ElementsAre("backToLobby"));
}

TEST_F(PopupsOfTheApp, EndWithTheSession) {
  standInFor(PopupData::LIKE);
  popups_->showPurchaseCompleteMessage(true);
  popups_->showIdlePopup();
  popups_->msm()->showGeneralPopup({.texts = {{"txt", "message"}}});
  PopupQueue::addMessage({PopupData::LIKE});
  popups_->clear();
  for (const char* text : {"YOU ARE RICH!", "Reload", "message", PopupData::LIKE}) {
    EXPECT_FALSE(sees(text)) << text;
  }
}

}  // namespace
}  // namespace bg
