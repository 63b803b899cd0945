/*
 * Checks how a manager opens, replaces and closes popups on its layer. Notices, the manager and
 * the app all write to one journal, and happened() hands it over and empties it, so an expectation
 * covers the steps since the last call. Several tests open or close a popup from inside a callback
 * of another, where the order of the steps decides what remains. The rest cover closing by match
 * or by time, and taps beside a popup.
 */
#include "popups/popup_type.h"
#include "tests/popups/popups_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class Popups : public PopupsTest {};

TEST_F(Popups, MakeRoomForEachOther) {
  const Ref<Notice> first = notice("first");
  const Ref<Notice> second = notice("second");
  manager_->showPopup(first);
  EXPECT_THAT(happened(), ElementsAre("PopupOpened", "init first"));

  // During a replacement isShowing() is already false, and isReplacing() is what tells a listener
  // that another popup is about to come.
  whenClosed_ = [&] {
    EXPECT_FALSE(manager_->isShowing());
    EXPECT_TRUE(manager_->isReplacing());
  };
  manager_->showPopup(second);
  // The hook expects a replacement, so it has to go before the plain close in dispose() below.
  whenClosed_ = nullptr;
  EXPECT_THAT(happened(), ElementsAre("PopupClosed", "dispose first", "onClosed", "PopupOpened",
                                      "init second"));
  EXPECT_THAT(layer_->children(), ElementsAre(second));
  // Showing the popup that already shows, or null, changes nothing and tells nobody.
  manager_->showPopup(second);
  manager_->showPopup(nullptr);
  EXPECT_THAT(happened(), IsEmpty());

  manager_->dispose();
  // A disposed manager ignores further popups, so neither the journal nor the layer has a trace of
  // this one.
  manager_->showPopup(notice("late"));
  EXPECT_THAT(happened(), ElementsAre("PopupClosed", "dispose second", "onClosed"));
  EXPECT_THAT(layer_->children(), IsEmpty());
}

TEST_F(Popups, CloseThemselvesAtAnyMoment) {
  const Journal all{"PopupOpened", "init it", "PopupClosed", "dispose it", "onClosed"};
  Ref<Notice> it = notice("it");
  it->whenShown = [&] { it->removeMyself(); };
  manager_->showPopup(it, {.background = true, .tween = true, .type = "late"});
  EXPECT_EQ(happened(), all);
  // The popup was gone before showPopup came to its options, so the type "late" must not be put on
  // it.
  EXPECT_EQ(it->type, "");

  it = notice("it");
  // The popup is removed as soon as it joins the layer, which is before init. The journal
  // therefore has no "init it", but the close still runs in full.
  it->listen(DisplayEvent::ADDED, {it, &Popup::removeMyself});
  manager_->showPopup(it, {.background = true});
  EXPECT_THAT(happened(), ElementsAre("PopupOpened", "PopupClosed", "dispose it", "onClosed"));

  it = notice("it");
  // Closing again from within dispose must neither recurse nor repeat an entry: the journal holds
  // each step once.
  it->whenDisposed = [&] { manager_->clear(); };
  manager_->showPopup(it, {.background = true});
  manager_->clear();
  EXPECT_EQ(happened(), all);
  EXPECT_THAT(layer_->children(), IsEmpty());
}

TEST_F(Popups, AreReplacedWhileTheyAppear) {
  const Ref<Notice> first = notice("first");
  const Ref<Notice> second = notice("second");
  // The second popup comes up inside the first one's init. When control returns to the outer
  // showPopup, that must not apply the options of "first" to its successor, hence the check of the
  // type below.
  first->whenShown = [&] { manager_->showPopup(second, {.type = "second"}); };
  manager_->showPopup(first, {.background = true, .type = "first"});
  EXPECT_THAT(happened(), ElementsAre("PopupOpened", "init first", "PopupClosed", "dispose first",
                                      "onClosed", "PopupOpened", "init second"));
  EXPECT_THAT(layer_->children(), ElementsAre(second));
  EXPECT_EQ(second->type, "second");
}

TEST_F(Popups, CloseWhenShownDuringAReplacement) {
  const Ref<Notice> last = notice("last");
  manager_->showPopup(notice("first"));
  happened();
  // The popup shown here opens and is closed again before "last" comes up. That second close
  // writes no onClosed entry, so this hook runs once and not again for "between".
  whenClosed_ = [&] { manager_->showPopup(notice("between")); };
  manager_->showPopup(last);
  EXPECT_THAT(happened(),
              ElementsAre("PopupClosed", "dispose first", "onClosed", "PopupOpened", "init between",
                          "PopupClosed", "dispose between", "PopupOpened", "init last"));
  EXPECT_THAT(layer_->children(), ElementsAre(last));

  // A listener that shows a popup on every close must neither prevail nor loop forever.
  whenClosed_ = nullptr;
  whenTold_ = [&](const AppEvent& event) {
    if (event.type() == AppEvent::POPUP_CLOSED) manager_->showPopup(notice("stubborn"));
  };
  const Ref<Notice> next = notice("next");
  manager_->showPopup(next);
  EXPECT_THAT(layer_->children(), ElementsAre(next));
}

TEST_F(Popups, CloseByTagObjectOrClass) {
  // Shows a notice tagged WAIT and tells whether closePopup took it away with the given tag,
  // class, layer name or object.
  const auto closes = [this](const auto&... wanted) {
    const Ref<Notice> popup = notice("it");
    popup->type = PopupType::WAIT;
    manager_->showPopup(popup);
    manager_->closePopup(wanted...);
    return !manager_->isShowing();
  };
  EXPECT_TRUE(closes(PopupType::WAIT));
  // One match is enough: the tag is wrong, but the class fits. In the next line nothing fits, so
  // the popup stays.
  EXPECT_TRUE(closes(PopupType::RESIGN, Tag<Notice>()));
  EXPECT_FALSE(closes(PopupType::RESIGN, Tag<GeneralPopup>(), "", notice("other")));
}

TEST_F(Popups, CloseByThemselvesAfterTheirTime) {
  const Ref<Notice> brief = notice("brief");
  brief->setTime(2);
  manager_->showPopup(brief);
  // The time is in seconds and the clock in milliseconds: at 1900 the popup still shows, at 2100
  // it is gone.
  clock().wind(1900);
  EXPECT_TRUE(manager_->isShowing());
  clock().wind(200);
  EXPECT_FALSE(manager_->isShowing());

  const Ref<Notice> replaced = notice("replaced");
  replaced->setTime(2);
  manager_->showPopup(replaced);
  manager_->showPopup(notice("stays"));
  // Well past the 2 seconds of the replaced popup, whose timer must not close its successor.
  clock().wind(3000);
  EXPECT_TRUE(manager_->isShowing());
}

TEST_F(Popups, KeepTapsFromTheScreenBelow) {
  manager_->showPopup(notice("deaf"), {.background = true});
  tapAt({5, 5});
  manager_->showPopup(notice("alert"), {.background = true, .closeOnClickBackground = true});
  happened();
  EXPECT_EQ(layer_->width(), port_->portWidth());
  tapAt({5, 5});
  EXPECT_THAT(happened(), ElementsAre("beside alert"));

  // Without a background there is nothing beside the popup to tap, so closeOnClickBackground has
  // no effect.
  manager_->showPopup(notice("plain"), {.closeOnClickBackground = true});
  happened();
  tapAt({5, 5});
  EXPECT_THAT(happened(), IsEmpty());
}

TEST_F(Popups, IgnoreWhoWasTappingWhereTheyComeUp) {
  tapAt({5, 5});
  // The player tapped 700 ms before the popup came up, so a tap right after it appears is taken as
  // meant for the screen below and ignored. After another 500 ms the same tap counts.
  clock().wind(700);
  manager_->showPopup(notice("alert"), {.background = true, .closeOnClickBackground = true});
  happened();
  tapAt({5, 5});
  EXPECT_THAT(happened(), IsEmpty());
  clock().wind(500);
  tapAt({5, 5});
  EXPECT_THAT(happened(), ElementsAre("beside alert"));
}

TEST_F(Popups, NeedALayerThatShows) {
  // This container was never added to a parent, and the manager's constructor throws for it.
  EXPECT_THROW(make<PopupManager>(make<Container>()), Error);
}

}  // namespace
}  // namespace bg
