/*
 * Runs the shell from its start to the loading screen with a scripted messenger and a network the
 * tests switch on and off. Tests act as the player does, by tapping buttons by name, and then look
 * at the current screen, the popups and the calls that reached the messenger. Popups need time to
 * come and go, so the clock is often wound by 500 ms before the next tap. What has to be in place
 * at launch, such as a token or a missing connection, is set before start().
 */
#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "app/services/factory.h"
#include "framework/errors/my_error_handler.h"
#include "messenger/mobile_factory.h"
#include "messenger/mobile_storage.h"
#include "popups/app_popups.h"
#include "runtime/data/bytes.h"
#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "runtime/network/network.h"
#include "runtime/sound/sound.h"
#include "shell/bg_mobile.h"
#include "tests/support/pointer.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

constexpr const char* LOGIN = "stateLogin.loginBtn";
constexpr const char* GUEST = "stateLogin.loginGuestBtn";
constexpr const char* RETRY = "Retry";

/// A messenger that answers when the test tells it to.
class Messenger final : public ISocial {
 public:
  // Only counts the request. The test decides about the outcome later by dispatching a
  // SocialEvent.
  void login() override { ++logins; }
  void logout() override { token = nullptr; }
  // Being signed in follows from the token alone, so a test signs the player in by setting it.
  bool isSocialAuthenticated() override { return !token.empty(); }
  Text getAccessToken() override { return token; }

  Text token;
  int logins = 0;
};

class MessengerFactory final : public MobileFactory {
 public:
  Ref<ISocial> getSocial() override { return messenger; }
  const Ref<Messenger> messenger = make<Messenger>();
};

/// The whole game, as far as the loading screen.
class TheGame : public WorldTest {
 protected:
  static void start() { BGMobile::start(); }
  void setOnline(bool online) { world().network().setOnline(online); }
  // Leaves and comes back in one go, without any time passing on the clock.
  void suspend() {
    world().device().suspend();
    world().device().activate();
  }

  // The factory is registered while the fixture is built, so it is in place before a test body can
  // call start(). The messenger is kept to answer requests and count them.
  const Ref<Messenger> messenger_ = [] {
    const auto factory = make<MessengerFactory>();
    Factory::create(factory);
    return factory->messenger;
  }();
};

TEST_F(TheGame, PlaysTheSoundsOfItsClips) {
  start();
  world().stage().dispatch(SoundEvent(SoundEvent::BEGIN, "bg_win_cue"));
  EXPECT_EQ(world().sound().playing().size(), 1u);
}

TEST_F(TheGame, KnowsItsDownloadsAfterItWasClosed) {
  start();
  MobileStorage::getInstance()->init();
  MobileStorage::getInstance()->write("http://a/hat.png", bytesOf("hat"));
  world().device().exit();
  // A second storage plays the part of the next launch: it can know the file only from what the
  // first one left behind, not from its memory.
  const auto atNextStart = make<MobileStorage>();
  atNextStart->init();
  EXPECT_TRUE(atNextStart->has("http://a/hat.png"));
}

TEST_F(TheGame, SignsInWithTheMessenger) {
  start();
  EXPECT_TRUE(canTap(GUEST));
  for (const bool isAsking : {false, true}) {
    for (const char* refusal : {SocialEvent::LOGIN_FAILED, SocialEvent::LOGIN_CANCELED}) {
      tap(LOGIN);
      // Locking the login screen takes the button away until the messenger has answered.
      if (isAsking) App::dispatchEvent(AppEvent::LOCK_LOGIN_SCREEN);
      EXPECT_NE(canTap(LOGIN), isAsking);
      messenger_->dispatch(SocialEvent(refusal));
      // A player who cancelled knows it already, and a failure before the screen was locked is
      // passed over in silence. Only a failure while locked brings a message.
      const bool isTold = isAsking && refusal == SocialEvent::LOGIN_FAILED;
      EXPECT_EQ(canTap("Ok"), isTold) << "only what the player cannot know";
      clock().wind(500);
      if (isTold) tap("Ok");
      clock().wind(500);
      EXPECT_TRUE(canTap(LOGIN));
    }
  }
  tap(LOGIN);
  messenger_->token = "ticket";
  messenger_->dispatch(SocialEvent(SocialEvent::LOGIN_SUCCESS));
  EXPECT_TRUE(Screens::currentStateIs(Screens::LOAD));
  // Two rounds with two refusals each, and the final success: 2 * 2 + 1 = 5.
  EXPECT_EQ(messenger_->logins, 5);
}

TEST_F(TheGame, SignsAKnownPlayerInWithoutATap) {
  messenger_->token = "ticket";
  setOnline(false);
  start();
  // Still offline, so the message stays and the messenger is not asked.
  tap(RETRY);
  EXPECT_TRUE(canTap(RETRY));
  EXPECT_EQ(messenger_->logins, 0);
  setOnline(true);
  clock().wind(500);
  tap(RETRY);
  EXPECT_EQ(messenger_->logins, 1);
  EXPECT_FALSE(canTap(LOGIN));
}

TEST_F(TheGame, RefusesSignInWhileOffline) {
  start();
  setOnline(false);
  const auto closeMessage = [this] {
    AppPopups::instance()->msm()->clear();
    clock().wind(500);
  };
  // Clears what going offline has brought up, so that a Retry button seen below comes from the tap
  // just before it.
  closeMessage();
  for (const char* button : {LOGIN, GUEST}) {
    tap(button);
    EXPECT_TRUE(canTap(RETRY));
    closeMessage();
  }
  setOnline(true);
  tap(GUEST);
  EXPECT_TRUE(Screens::currentStateIs(Screens::LOAD));
  EXPECT_TRUE(Globals->isGuest);
  EXPECT_EQ(messenger_->logins, 0);
}

/// Two messages about the connection take each other's place here; whichever goes last, the player
/// must be able to go on.
TEST_F(TheGame, ShowsItsButtonsWhenTheConnectionIsBack) {
  setOnline(false);
  start();
  // Coming back to the front while offline is what brings the second message about the connection.
  world().device().deactivate();
  world().device().activate();
  EXPECT_FALSE(canTap(GUEST));
  setOnline(true);
  EXPECT_FALSE(canTap(GUEST)) << "a tap may be meant for the message";
  clock().wind(500);
  EXPECT_TRUE(canTap(GUEST));

  setOnline(false);
  suspend();
  EXPECT_TRUE(Screens::currentStateIs(Screens::LOGIN));
  EXPECT_TRUE(canTap(RETRY));
  setOnline(true);
  // The message may have closed by itself when the connection came back, so the tap is optional.
  // Both ways must end with usable buttons.
  if (canTap(RETRY)) tap(RETRY);
  clock().wind(500);
  EXPECT_TRUE(canTap(GUEST));
}

TEST_F(TheGame, BeginsOneNewSessionAtATime) {
  start();
  tap(GUEST);
  Ref<StateBase> screen = Screens::getState();
  // Every call also moves screen on to the present state, so the next call tells only about
  // changes since this one.
  const auto isNew = [&] { return std::exchange(screen, Screens::getState()) != screen; };
  suspend();
  EXPECT_TRUE(isNew());
  EXPECT_TRUE(Screens::currentStateIs(Screens::LOAD));
  // The session begun by suspend() is still loading, so another request to reload must not replace
  // its screen.
  Shell::instance()->reloadApp();
  EXPECT_FALSE(isNew());

  // Both kinds of error lead to a fresh screen; they differ in the button that the popup offers.
  for (const auto& [needsReload, button] : {std::pair(true, "Reload"), {false, "Back"}}) {
    MyErrorHandler::throwError("nothing works", needsReload);
    clock().wind(500);
    tap(button);
    EXPECT_TRUE(isNew());
    EXPECT_FALSE(AppPopups::instance()->oopsPopupManager()->isShowing());
  }
}

TEST_F(TheGame, TakesCouponsFromItsOwnLinks) {
  start();
  int calls = 0;
  App::addEventListener(AppEvent::INVOKE, {messenger_, [&calls] { ++calls; }});
  const Text ours = Globals->ANDROID_COUPON_URL;
  const auto couponOf = [&](const Text& link) {
    // Emptied first, so that a coupon left by the previous link cannot pass for the result of this
    // one.
    Globals->setCoupon("");
    world().device().dispatch(InvokeEvent(InvokeEvent::OPEN_URL, {link}));
    return Globals->coupon();
  };
  // The query is split at & before the escapes are decoded; otherwise %26 would cut the value down
  // to A.
  EXPECT_EQ(couponOf(ours + "?source=mail&coupon=A%26B"), "A&B");
  EXPECT_EQ(couponOf(ours + "?coupon=A?coupon=B"), "A");
  // A foreign address, no query, an empty value, a name without a value, and malformed escapes:
  // none of them may yield a coupon or raise an error.
  const std::vector<Text> others{"https://example.com/get?coupon=A", ours,
                                 ours + "?coupon=", ours + "?coupon", ours + "?%=&&=%zz"};
  for (const Text& link : others) {
    EXPECT_EQ(couponOf(link), "") << link;
  }
  // INVOKE is raised for each opened link, with or without a coupon: 2 + 5.
  EXPECT_EQ(calls, 7);
}

TEST_F(TheGame, BecomesPremiumByAnActiveSubscription) {
  start();
  for (const char* status : {"canceled", "active"}) {
    // Checked at the start of each round, so the second round proves that the canceled entry
    // changed nothing. The field status decides, since fbSubscriptionStatus is active in both.
    EXPECT_FALSE(Globals->isPremium);
    const Dict entry{{"fbSubscriptionStatus", "active"}, {"status", status}};
    service()->dispatch(BGLoaderEvent(BGLoaderEvent::GOT_SUBSCRIPTIONS, List<Value>{entry}));
  }
  EXPECT_TRUE(Globals->isPremium);
}

TEST_F(TheGame, KeepsACouponForTheLobby) {
  start();
  int offers = 0;
  App::addEventListener(AppEvent::ON_COUPON, {messenger_, [&offers] { ++offers; }});
  Screens::add({Screens::LOBBY, "", [] { return make<StateBase>(); }});
  Globals->setCoupon("A");
  // Two coupons before the lobby still make one offer, and a second visit does not repeat it. Once
  // the lobby is showing, a new coupon is offered at once.
  Globals->setCoupon("B");
  Screens::setState(Screens::LOGIN);
  EXPECT_EQ(offers, 0);
  for (int visit = 0; visit < 2; ++visit) Screens::setState(Screens::LOBBY);
  EXPECT_EQ(offers, 1);
  Globals->setCoupon("C");
  EXPECT_EQ(offers, 2);
}

TEST_F(TheGame, WaitsForANonZeroStageSize) {
  // With a width of 0 no screen can be laid out, so neither the start nor a resume creates one.
  // The first real size does, and later sizes keep that same screen.
  world().stage().resize(0, 640);
  start();
  suspend();
  EXPECT_FALSE(Screens::getState());
  world().stage().resize(960, 860);
  const Ref<StateBase> screen = Screens::getState();
  EXPECT_TRUE(canTap(GUEST));
  EXPECT_GE(screen->height(), 860);
  world().stage().resize(640, 960);
  EXPECT_EQ(Screens::getState(), screen);
}

}  // namespace
}  // namespace bg
