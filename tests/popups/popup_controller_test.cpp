/*
 * Checks in which order queued popups show and which requests are dropped. Requests come in
 * through PopupQueue::addMessage, app events or calls from the page; a maker registered for the
 * type builds the popup, and the manager shows it. When it closes, the queue brings up the next,
 * which playAll uses to list the types one by one. For a match the queue is saved, and later
 * loaded and played again, and several tests run through those calls in that order.
 */
#include "popups/popup_controller.h"

#include "app/edition/globals.h"
#include "app/screens/state_machine.h"
#include "app/widgets/button.h"
#include "runtime/art/art.h"
#include "runtime/display/pointer_event.h"
#include "tests/popups/popups_test.h"
#include "tests/support/scripted_page.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

/// The popups of most types can be made here.
class TheQueue : public PopupsTest {
 protected:
  // Each maker returns a notice that carries its type as its name. A type that gets no maker, here
  // or in a test, yields no popup.
  TheQueue() {
    JavaScript::setPage(make<ScriptedPage>());
    PopupController::create(manager_);
    for (const char* type : {PopupData::COINS_STORE, PopupData::COLLECT_GIFTS, PopupData::COUPON,
                             PopupData::SLOT_MACHINE, PopupData::LIKE}) {
      PopupQueue::setMaker(type, [this](const PopupData& data) { return notice(data.type); });
    }
  }

  static void ask(const PopupData& popup) { PopupQueue::addMessage(popup); }
  static PopupController& queue() { return *PopupController::getInstance(); }
  // Null means that nothing shows, whereas a popup given to the manager without a type reads as
  // "", which is how the expected lists name it.
  Text showing() {
    const Ref<Popup> current = manager_->getCurrentPopup();
    return current ? current->type : nullptr;
  }
  /// Closes all that shows, one after the other.
  std::vector<Text> playAll() {
    std::vector<Text> shown;
    // Closing a popup can bring up the next at once, so isShowing() is asked again after each
    // clear() and the loop ends when nothing has followed.
    for (; manager_->isShowing(); manager_->clear()) shown.push_back(showing());
    return shown;
  }
};

TEST_F(TheQueue, ShowsOnePopupAfterTheOther) {
  manager_->showPopup(notice("of somebody else"));
  ask({"nobody makes this"});
  ask({PopupData::SLOT_MACHINE});
  ask({PopupData::COLLECT_GIFTS});
  ask({PopupData::SLOT_MACHINE});
  ask({PopupData::LIKE, {}, {}, true});
  PopupQueue::addMessage({.message = notice("ready")}, {.isHighPriority = true});
  ask({.message = notice("one too many")});
  // Of the seven requests three come through. Dropped are the type without a maker, the second
  // slotMachine, the LIKE entry with its last field set and the second ready-made message. The
  // high-priority message passes the two that wait, but not the popup already showing.
  EXPECT_THAT(playAll(), ElementsAre("", "wrappper", "slotMachine", "collectGifts"));
}

TEST_F(TheQueue, PurgesForAnUrgentPopup) {
  ask({PopupData::SLOT_MACHINE});
  ask({PopupData::COLLECT_GIFTS});
  // With no screen state set, the purge removes both the slotMachine that shows and the
  // collectGifts that waits.
  PopupQueue::addMessage({PopupData::COINS_STORE, Dict{{"purchaseSource", "Top Bar"}}},
                         {.purge = true});
  EXPECT_EQ(Globals->purchaseSource, "Top Bar");
  EXPECT_THAT(playAll(), ElementsAre("coinsStore"));

  ask({PopupData::SLOT_MACHINE});
  ask({PopupData::COLLECT_GIFTS});
  // Unlike the purge above, this call replaces just the popup that shows: slotMachine goes, and
  // collectGifts still follows.
  JavaScript::callApp("showStoreMessage");
  EXPECT_EQ(Globals->purchaseSource, "Top Bar");
  EXPECT_THAT(playAll(), ElementsAre("coinsStore", "collectGifts"));
}

TEST_F(TheQueue, GoesOnAfterAnUrgentPopupInTheLobby) {
  StateMachine::create(port_);
  Screens::add({Screens::LOBBY, "", [] { return make<StateBase>(); }});
  Screens::setState(Screens::LOBBY);
  PopupQueue::setMaker(PopupData::FREE_GIFTS, [this](const PopupData&) {
    const Ref<Notice> gifts = notice("nobody to send to");
    // The notice closes within its own init, so the queue has to go on without a close from
    // outside. A raw pointer is captured because a Ref held by the notice's own callback would
    // keep it alive for good.
    gifts->whenShown = [gifts = gifts.get()] { gifts->removeMyself(); };
    return gifts;
  });
  // In the lobby a purge interrupts the queue without emptying it. A slotMachine that was showing
  // returns after the urgent popup, but a coinsStore that was showing does not. When the urgent
  // popup is itself a coinsStore, the one that waits is not shown a second time, and one that
  // closes at once leaves the queue as it was.
  const struct {
    std::vector<Text> queue;
    PopupData urgent;
    std::vector<Text> shown;
  } cases[] = {
      {{"slotMachine", "coinsStore", "collectGifts"},
       {.message = notice("offline")},
       {"wrappper", "slotMachine", "coinsStore", "collectGifts"}},
      {{"coinsStore", "slotMachine"}, {.message = notice("offline")}, {"wrappper", "slotMachine"}},
      {{"slotMachine", "coinsStore"}, {PopupData::COINS_STORE}, {"coinsStore", "slotMachine"}},
      {{"slotMachine", "collectGifts"}, {PopupData::FREE_GIFTS}, {"slotMachine", "collectGifts"}}};
  for (const auto& [queue, urgent, shown] : cases) {
    for (const Text& type : queue) ask({type});
    PopupQueue::addMessage(urgent, {.purge = true});
    EXPECT_EQ(playAll(), shown);
  }
}

TEST_F(TheQueue, WaitsForTheLobbyWhenAnUrgentPopupShowsOnTheLoadingScreen) {
  StateMachine::create(port_);
  Screens::add({Screens::LOAD, "", [] { return make<StateBase>(); }});
  Screens::setState(Screens::LOAD);
  PopupsModel::getInstance()->add({PopupData::SLOT_MACHINE}, /*isFirst=*/true);
  PopupQueue::addMessage({.message = notice("offline")}, {.purge = true});
  EXPECT_THAT(playAll(), ElementsAre("wrappper"));
  // On the loading screen nothing follows the urgent popup; the entry stays in the model until the
  // queue is told to play.
  queue().playQueue();
  EXPECT_THAT(playAll(), ElementsAre("slotMachine"));
}

TEST_F(TheQueue, LosesNothingWhenItsPopupIsReplaced) {
  ask({PopupData::SLOT_MACHINE});
  ask({PopupData::COLLECT_GIFTS});
  manager_->showPopup(notice("of somebody else"));
  EXPECT_THAT(playAll(), ElementsAre("", "collectGifts"));

  ask({PopupData::SLOT_MACHINE});
  // This request arrives in the middle of a replacement, after the old popup has closed and before
  // the new one shows. It must wait behind the new one and not slip in between.
  whenClosed_ = [&] { ask({PopupData::COLLECT_GIFTS}); };
  manager_->showPopup(notice("of somebody else"));
  whenClosed_ = nullptr;
  EXPECT_THAT(playAll(), ElementsAre("", "collectGifts"));
}

TEST_F(TheQueue, GoesOnWhenAPopupClosesItselfAtOnce) {
  PopupQueue::setMaker(PopupData::SPECIAL_SALE, [this](const PopupData&) {
    const Ref<Notice> sale = notice("no sale");
    sale->whenShown = [sale = sale.get()] { sale->removeMyself(); };
    return sale;
  });
  // Keeps the sale waiting, so that it later comes up, and closes itself, from within the close of
  // this popup.
  manager_->showPopup(notice("first"));
  ask({PopupData::SPECIAL_SALE});
  ask({PopupData::COLLECT_GIFTS});
  EXPECT_THAT(playAll(), ElementsAre("", "collectGifts"));
}

TEST_F(TheQueue, ShowsEachCoupon) {
  for (int i = 0; i < 2; ++i) {
    // The second round checks that a coupon which has been shown and closed can come up again.
    App::dispatchEvent(AppEvent::ON_COUPON);
    const Ref<Popup> shown = manager_->getCurrentPopup();
    App::dispatchEvent(AppEvent::ON_COUPON);
    EXPECT_EQ(manager_->getCurrentPopup(), shown) << "the coupon that shows is not replaced";
    EXPECT_THAT(playAll(), ElementsAre("coupon"));
  }
  ask({PopupData::SLOT_MACHINE});
  ask({PopupData::COLLECT_GIFTS});
  App::dispatchEvent(AppEvent::ON_COUPON);
  EXPECT_THAT(playAll(), ElementsAre("slotMachine", "collectGifts", "coupon"));

  // With nothing waiting behind slotMachine the coupon comes up at once and slotMachine returns
  // after it. Above, where collectGifts was waiting, the coupon went to the end.
  ask({PopupData::SLOT_MACHINE});
  App::dispatchEvent(AppEvent::ON_COUPON);
  EXPECT_THAT(playAll(), ElementsAre("coupon", "slotMachine"));
}

TEST_F(TheQueue, ShowsAnotherCouponInPlaceOfTheOneThatShows) {
  App::dispatchEvent(AppEvent::ON_COUPON);
  ask({PopupData::SLOT_MACHINE});
  const Ref<Popup> first = manager_->getCurrentPopup();
  // A different coupon makes the same event replace the popup instead of being ignored. The old
  // one is not queued again, so "coupon" is listed once.
  Globals->setCoupon("another");
  App::dispatchEvent(AppEvent::ON_COUPON);
  EXPECT_NE(manager_->getCurrentPopup(), first);
  EXPECT_THAT(playAll(), ElementsAre("coupon", "slotMachine"));
}

TEST_F(TheQueue, WaitsForTheEndOfAMatch) {
  ask({PopupData::SLOT_MACHINE});
  ask({PopupData::COLLECT_GIFTS});
  // The start of a match takes the popup away and stops the queue: the coinsStore asked for next
  // neither shows now nor comes up after the match, while a high-priority message still shows.
  App::dispatchEvent(AppEvent::ON_PLAY_JS);
  ask({PopupData::COINS_STORE});
  EXPECT_FALSE(manager_->isShowing());
  PopupQueue::addMessage({.message = notice("of a tap")}, {.isHighPriority = true});
  EXPECT_THAT(playAll(), ElementsAre("wrappper"));

  queue().saveQueue();
  queue().loadQueue();
  queue().playQueue();
  EXPECT_THAT(playAll(), ElementsAre("slotMachine", "collectGifts"));

  // This popup was given to the manager and not to the queue, so saving while it shows must not
  // bring it back; collectGifts alone returns.
  manager_->showPopup(notice("news"), {.type = PopupData::ANNOUNCMENT});
  ask({PopupData::COLLECT_GIFTS});
  queue().saveQueue();
  queue().purgeAllQueue();
  queue().loadQueue();
  queue().playQueue();
  EXPECT_THAT(playAll(), ElementsAre("collectGifts"));

  ask({PopupData::SLOT_MACHINE});
  queue().saveQueue();
  queue().purgeAllQueue();
  // A popup is already up when the queue is loaded. Playing the queue leaves it in place, and
  // slotMachine waits for its close.
  manager_->showPopup(notice("of the next lobby"));
  queue().loadQueue();
  queue().playQueue();
  EXPECT_THAT(playAll(), ElementsAre("", "slotMachine"));
}

TEST_F(TheQueue, KeepsThePopupThatItShowsUnlessThePlayerHasUsedIt) {
  const PopupData store{PopupData::COINS_STORE, Dict{{"purchaseSource", "Auto Popup"}}};
  const auto comesAgain = [&] {
    // Emptied first, so that "Auto Popup" can only come from the store being shown anew, and not
    // from its earlier showing.
    Globals->purchaseSource = "";
    queue().saveQueue();
    queue().purgeAllQueue();
    queue().loadQueue();
    queue().playQueue();
    return showing() == store.type && Globals->purchaseSource == "Auto Popup";
  };
  const auto press = [](const Ref<DisplayObject>& object) {
    object->dispatch(PointerEvent(PointerEvent::DOWN, {}));
  };
  ask(store);
  ASSERT_TRUE(comesAgain());
  press(manager_->getCurrentPopup());
  EXPECT_TRUE(comesAgain()) << "the press met no button";
  const auto button = make<Button>(Art::create("test_open_btn"));
  manager_->getCurrentPopup()->add(button);
  // A press on a button inside the popup counts as use, so the next save leaves the store out.
  press(button);
  EXPECT_FALSE(comesAgain());

  PopupQueue::addMessage(store, {.purge = true});
  EXPECT_FALSE(comesAgain()) << "the player has opened it";
}

}  // namespace
}  // namespace bg
