#include "app/app.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "tests/support/recording_shell.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

/// Records the events that it receives.
class Witness : public Object {
 public:
  void hear(const AppEvent& event) { heard.push_back(event.type()); }
  // Removes and adds itself again while the event is still being dispatched, which must not make
  // the running dispatch call it a second time.
  void hearAgain(const AppEvent& event) {
    hear(event);
    App::removeEventListener(event.type(), {this, &Witness::hearAgain});
    App::addEventListener(event.type(), {this, &Witness::hearAgain});
  }
  std::vector<std::string> heard;
};

class TheApp : public WorldTest {
 protected:
  const Ref<Witness> witness_ = make<Witness>();
  // Declared after witness_, since members are initialised in this order and the listener refers
  // to the witness.
  const App::Listener hear_{witness_, &Witness::hear};
};

TEST_F(TheApp, CallsEachListenerOnce) {
  App::dispatchEvent(AppEvent::CHANGE_STATE);
  EXPECT_FALSE(App::hasEventListener(AppEvent::CHANGE_STATE));
  App::addEventListener(AppEvent::CHANGE_STATE, hear_);
  // Adding an equal listener twice counts once, so one removal is enough to silence it.
  App::addEventListener(AppEvent::CHANGE_STATE, hear_);
  EXPECT_TRUE(App::hasEventListener(AppEvent::CHANGE_STATE, hear_));
  App::dispatchEvent(AppEvent::CHANGE_STATE);
  App::removeEventListener(AppEvent::CHANGE_STATE, hear_);
  App::dispatchEvent(AppEvent::CHANGE_STATE);
  EXPECT_FALSE(App::hasEventListener(AppEvent::CHANGE_STATE, hear_));

  App::addEventListener(AppEvent::CLOSE_RATE_US_STARS, {witness_, &Witness::hearAgain});
  App::dispatchEvent(AppEvent::CLOSE_RATE_US_STARS);
  EXPECT_THAT(witness_->heard, ElementsAre("ChangeState", "CloseRateUsStars"));
}

TEST_F(TheApp, KeepsTheFirstGuidOfASession) {
  App::addEventListener(AppEvent::GOT_GUID, hear_);
  // An empty guid does not count as the first: "one" can still replace it, whereas "two" cannot
  // replace "one". The three calls give two events.
  Globals->setGuid("");
  Globals->setGuid("one");
  Globals->setGuid("two");
  EXPECT_EQ(Globals->guid(), "one");
  EXPECT_EQ(witness_->heard.size(), 2u);
  // A reset opens a new session, in which the guid can be set again.
  Globals->resetApp();
  Globals->setGuid("two");
  EXPECT_EQ(Globals->guid(), "two");
}

TEST_F(TheApp, AnnouncesAReceivedCoupon) {
  App::addEventListener(AppEvent::COUPON_RECIEVED, hear_);
  Globals->setCoupon("7");
  // An empty coupon is not announced, so the two calls give a single event.
  Globals->setCoupon("");
  EXPECT_THAT(witness_->heard, ElementsAre("couponRecieved"));
}

// Takes the place of the popup queue and shows nothing: it notes the types of those popups that
// are added with the purge option, and drops the others unrecorded.
class Popups : public EventDispatcher, public PopupQueue {
 public:
  std::vector<std::string> purging;

 protected:
  void add(const PopupData& popup, const QueueOptions& options) override {
    if (options.purge) purging.push_back(popup.type);
  }
};

TEST_F(TheApp, OpensTheStoreAndTheGiftsAtOnceButAsksAGuestToSignIn) {
  Environment::init("PROD");
  const auto popups = make<Popups>();
  const auto shell = RecordingShell::install();
  // The queue is handed over as a plain pointer, so the local Ref has to keep it alive during the
  // calls below.
  PopupQueue::setInstance(popups.get());
  App::openCoinsStore();
  App::sendMultipleGifts();
  EXPECT_THAT(popups->purging, ElementsAre("coinsStore", "freeGifts"));
  Globals->isGuest = true;
  App::sendMultipleGifts();
  // The count stays at two: for a guest no popup is queued, and the shell is asked for the login
  // instead.
  EXPECT_EQ(popups->purging.size(), 2u);
  EXPECT_THAT(shell->calls, ElementsAre("openLoginPopup"));
}

TEST_F(TheApp, KeepsTheFirstFactoryAndItsServices) {
  const auto first = make<OfflineFactory>();
  Factory::create(first);
  // A later create is ignored, so a test that needs its own factory must create it before another
  // one is in place.
  Factory::create(make<OfflineFactory>());
  EXPECT_EQ(Factory::getInstance(), first);
  EXPECT_EQ(Factory::getInstance()->getService(), Factory::getInstance()->getService());
}

}  // namespace
}  // namespace bg
