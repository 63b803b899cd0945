/*
 * Shows notices about the connection, the sign-in, a warning and full screen, taps their controls,
 * and checks what reaches the shell, the social service, the device and the analytics. Connection
 * notices enter through JavaMessagesHandler with an id and a message, and are closed by that id;
 * the others are shown directly. The shell's calls add up over a test, so an expected list covers
 * the whole of it.
 */
#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "popups/app_popups.h"
#include "popups/game_screen.h"
#include "popups/notices/full_screen_popup.h"
#include "popups/notices/hacker_warning_popup.h"
#include "popups/notices/java_messages_handler.h"
#include "popups/notices/login_popup.h"
#include "room/client/events.h"
#include "runtime/device/device.h"
#include "runtime/display/text/text_event.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using Notices = ViewTest;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

// A bare state with the GameScreen interface, registered below as the MULTI screen so that the
// same cases can run a second time inside a match.
struct Match final : StateBase, GameScreen {
  void exitGame() override {}
};

TEST_F(Notices, AConnectionNoticeHasTheButtonsOfItsMessage) {
  // The last column takes the place of reload while a match is on. ConnectionLost is the one row
  // where the two differ: it offers a reload outside a match and none within.
  const struct {
    EnumMessage message;
    bool close, reload, reloadInMatch;
  } cases[] = {{EnumMessage::CouldNotConnect, false, true, true},
               {EnumMessage::ConnectionClosed, false, true, true},
               {EnumMessage::ConnectionLost, false, true, false},
               {EnumMessage::NetworkIsSlow, true, false, false},
               {EnumMessage::OpponentNetworkIsSlow, true, false, false},
               {EnumMessage::WrongMD5, false, false, false}};
  Screens::add({Screens::MULTI, Screens::GAME, [] { return make<Match>(); }});
  // The round outside a match has to come first, because the state set for the second round is not
  // undone.
  for (const bool isInMatch : {false, true}) {
    if (isInMatch) Screens::setState(Screens::MULTI);
    for (const auto& [message, close, reload, reloadInMatch] : cases) {
      JavaMessagesHandler::gotDisplayMessage(screenPopups_, {1, message});
      EXPECT_EQ(canTap("javaPopup.closeBtn"), close) << message.name();
      EXPECT_EQ(canTap("javaPopup.reloadBtn"), isInMatch ? reloadInMatch : reload)
          << message.name();
    }
  }
  // The MULTI state of the last round still holds, so this taps the reload button that the message
  // has during a match.
  JavaMessagesHandler::gotDisplayMessage(screenPopups_, {1, EnumMessage::ConnectionClosed});
  tap("Reload");
  EXPECT_THAT(shell_->calls, ElementsAre("reloadApp"));
}

TEST_F(Notices, AConnectionNoticeClosesOnlyByItsOwnId) {
  JavaMessagesHandler::gotDisplayMessage(screenPopups_, {1, EnumMessage::NetworkIsSlow});
  JavaMessagesHandler::gotDisplayMessage(screenPopups_, {2, EnumMessage::RoomClosed});
  // Closing id 2 must leave the text of id 1 in sight; the manager is empty after the close of id
  // 1.
  JavaMessagesHandler::gotCloseDisplayMessage(screenPopups_, {2});
  EXPECT_TRUE(sees("Network connection is slow, please wait."));
  JavaMessagesHandler::gotCloseDisplayMessage(screenPopups_, {1});
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(Notices, AConnectionNoticeHidesWhileTheAppSaysThatItIsOffline) {
  const Ref<AppPopups> app = AppPopups::instance();
  const Callback<> retry{shell_, &Shell::resetApp};
  app->showConnectionPopup(retry);
  JavaMessagesHandler::gotDisplayMessage(screenPopups_, {1, EnumMessage::ConnectionLost});
  EXPECT_FALSE(sees("Attention"));
  // Retry takes the app's popup away and the notice is back without a new message, so it had been
  // hidden and not dropped.
  tap("Retry");
  EXPECT_TRUE(sees("Attention"));
  app->showConnectionPopup(retry);
  EXPECT_FALSE(sees("Attention"));
}

TEST_F(Notices, ASignInResetsTheAppOnceEvenAfterItsPopupClosed) {
  Globals->isGuest = true;
  // Two popups each start a sign-in and close before its outcome. Two success events follow, and
  // the four possible pairs must still come to a single resetApp.
  for (int i = 0; i < 2; ++i) {
    show<LoginPopup>();
    tap("loginPopup.loginBtn");
    tap("loginPopup.closeBtn");
  }
  EXPECT_THAT(shell_->calls, IsEmpty());
  for (int i = 0; i < 2; ++i) social()->dispatch(SocialEvent(SocialEvent::LOGIN_SUCCESS));
  EXPECT_FALSE(Globals->isGuest);
  EXPECT_THAT(shell_->calls, ElementsAre("resetApp"));
}

// Counts the sign-ins and reports no outcome of its own, so the test decides when one fails or is
// cancelled.
struct CountingSocial final : ISocial {
  void login() override { ++logins; }
  int logins = 0;
};

TEST_F(Notices, AFailedOrCancelledSignInCanBeTriedAgain) {
  Globals->isGuest = true;
  const auto counting = make<CountingSocial>();
  factory_->social = counting;
  show<LoginPopup>();
  for (const char* outcome : {SocialEvent::LOGIN_FAILED, SocialEvent::LOGIN_CANCELED}) {
    tap("loginPopup.loginBtn");
    // While a sign-in is pending the button takes no tap, and either outcome gives it back. Two
    // taps in the loop and one after it make the 3 logins.
    EXPECT_FALSE(canTap("loginPopup.loginBtn"));
    social()->dispatch(SocialEvent(outcome));
  }
  tap("loginPopup.loginBtn");
  EXPECT_EQ(counting->logins, 3);
}

TEST_F(Notices, TheWarningsLinkWritesToSupport) {
  show<HackerWarningPopup>()->getField("txt_message")->dispatch(TextEvent(TextEvent::LINK));
  EXPECT_THAT(world().device().opened(),
              ElementsAre("mailto:" + Globals->SUPPORT_MAIL + "?subject=&body="));
  tap("Button");
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(Notices, TheFullScreenPromptGoesOnEitherWay) {
  int matches = 0;
  // A tap beside the popup and a tap on its button both run the callback, hence 2 matches at the
  // end; the analytics tell them apart, as the button adds a Click entry.
  const auto prompt = [&] {
    screenPopups_->showPopup(make<FullScreenPopup>(Callback<>(shell_, [&] { ++matches; })),
                             {.background = true, .closeOnClickBackground = true});
  };
  prompt();
  tapAt({5, 5});
  EXPECT_THAT(takeAnalytics(), ElementsAre("Full screen prompt/Display"));
  prompt();
  tap("PLAY FULLSCREEN");
  EXPECT_THAT(takeAnalytics(),
              ElementsAre("Full screen prompt/Display", "Full screen prompt/Click"));
  EXPECT_EQ(matches, 2);
  EXPECT_FALSE(screenPopups_->isShowing());
}

}  // namespace
}  // namespace bg
