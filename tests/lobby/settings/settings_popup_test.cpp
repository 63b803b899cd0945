/*
 * Works the switches and buttons of the settings popup and checks what they leave in the sound
 * manager, the cookies, the shell and the device. The fixture installs a social service that only
 * counts logins and reports no result by itself, so a test dispatches the outcome when it wants
 * it.
 */
#include "lobby/settings/settings_popup.h"

#include "app/edition/globals.h"
#include "app/services/cookie.h"
#include "app/services/social_event.h"
#include "app/sounds/sound_manager.h"
#include "model/player/sound_settings.h"
#include "runtime/device/device.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

class SlowSocial final : public ISocial {
 public:
  void login() override { ++logins; }
  int logins = 0;
};

class Settings : public ViewTest {
 protected:
  Settings() {
    factory_->social = social_;
    loadSession();
  }
  // The 400 ms let the knob finish its slide before the next step.
  void flip(const Text& name) {
    tap(name);
    clock().wind(400);
  }

  const Ref<SlowSocial> social_ = make<SlowSocial>();
};

TEST_F(Settings, RemembersTheSwitchesForThisPlayer) {
  show<SettingsPopup>();
  flip("sound_btn");
  flip("notifications_btn");
  EXPECT_TRUE(SoundManager::instance()->isMuteTracks());
  EXPECT_FALSE(SoundManager::instance()->isMuteSfxs());
  // Keys begin with the player's id, here 1001. The two cookies have opposite senses: a switch
  // turned off stores true for muting and false for notifications.
  EXPECT_EQ(Cookie::read("1001_muteTracks"), Value(true));
  EXPECT_EQ(Cookie::read("1001_enablePushNotifications"), Value(false));
  // Undone in memory only, so the muting seen after restore has to come from the cookie.
  SoundManager::instance()->muteSoundTracks(false);
  SoundSettings::restore();  // as the next session does
  EXPECT_TRUE(SoundManager::instance()->isMuteTracks());

  // A new popup starts from the saved state, so the same taps now turn both back on.
  show<SettingsPopup>();
  flip("sound_btn");
  flip("notifications_btn");
  EXPECT_FALSE(SoundManager::instance()->isMuteTracks());
  EXPECT_EQ(Cookie::read("1001_enablePushNotifications"), Value(true));

  tap("soundfx_btn");
  tap("notifications_btn");
  tap("close_btn");  // before the knobs have arrived
  clock().wind(400);
  EXPECT_TRUE(SoundManager::instance()->isMuteSfxs());
  EXPECT_EQ(Cookie::read("1001_enablePushNotifications"), Value(false));
}

TEST_F(Settings, AGuestCanTryAgainAfterAFailedLogin) {
  Globals->isGuest = true;
  show<SettingsPopup>();
  flip("login_btn");
  social_->dispatch(SocialEvent(SocialEvent::LOGIN_FAILED));
  EXPECT_TRUE(shell_->calls.empty());

  // The failed attempt must leave the button usable: a second login is sent, and its success
  // resets the app once.
  flip("login_btn");
  EXPECT_EQ(social_->logins, 2);
  social_->dispatch(SocialEvent(SocialEvent::LOGIN_SUCCESS));
  EXPECT_FALSE(Globals->isGuest);
  EXPECT_THAT(shell_->calls, ElementsAre("resetApp"));
}

TEST_F(Settings, LoggingOutResetsTheAppAsAGuest) {
  show<SettingsPopup>();
  EXPECT_TRUE(sees("Log Out"));
  flip("login_btn");
  EXPECT_TRUE(Globals->isGuest);
  EXPECT_THAT(shell_->calls, ElementsAre("resetApp"));
}

TEST_F(Settings, OffersTheContactAddressOnceItIsKnown) {
  show<SettingsPopup>();
  EXPECT_FALSE(sees("Contact Us"));
  service_->answer("getUserUmt", R"({"url": "http://127.0.0.1/help"})");
  tap("Contact Us");
  EXPECT_THAT(world().device().opened(), ElementsAre("http://127.0.0.1/help"));
}

}  // namespace
}  // namespace bg
