/*
 * Covers names in lists, invitations to friends, and gifts received and sent. The scripted social
 * network supplies friends and records what it is asked to do, while the scripted service answers,
 * fails or stays silent when a test says so. Buttons are often tapped twice, since a request may
 * go out once only. Winding the clock by 16 seconds takes a popup past the time it waits for an
 * answer.
 */
#include "app/app.h"
#include "app/helpers/display_utils.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "social/gifts/collect_gifts_config.h"
#include "social/gifts/collect_gifts_popup.h"
#include "social/gifts/mirvo_send_gifts_popup.h"
#include "social/invitations/play_with_friends_list_item.h"
#include "social/invitations/play_with_friends_popup.h"
#include "social/lists/names.h"
#include "tests/social/social_test.h"

namespace bg {

namespace {

using testing::ElementsAre;

TEST(Names, CountCharactersNotBytes) {
  // Nine characters but eleven bytes in UTF-8, so a limit counted in bytes would cut this name.
  EXPECT_EQ(Names::shorten("Åsa Öberg", 9), "Åsa Öberg");
  EXPECT_EQ(Names::shorten("Åsa Öbergs", 9), "Åsa");
  // Without a blank to cut at, seven letters and two dots fill the limit of 9.
  EXPECT_EQ(Names::shorten("Александра", 9), "Алексан..");
  EXPECT_EQ(Names::firstWord("Åsa Öberg", 9), "Åsa");
  EXPECT_TRUE(Names::matches("Åsa Öberg", "öB"));
}

TEST(Names, DoNotCallAPlayerASlave) {
  // The first part alone means slave or servant, so it is kept together with the word that
  // follows. The ten characters then have to be shortened to 9, dots included.
  EXPECT_EQ(Names::firstWord("عبد الرحمن", 9), "عبد الر..");
  EXPECT_EQ(Names::firstWord("عبد", 9), "عبد");
  const Text names[] = {
      "عبد الرحمن",   "Abd Alrahman",  "Abd El Rahman",  "abd al-rahman", "ABD AR RAHMAN",
      "Abd-el Kader", "Abd-El-Rahman", "Abd ash Shakur", "Abdel Rahman",  "Abdoul Karim",
      "Abd. Rahman",  "Abdullah",      "Abdou",          "Abdon",         "El",
      "Del"};
  // With " Ali" added, the whole name must come back. The single words at the end of the list show
  // the other side: Abdou or Del must not pull Ali in. The limit of 17 is longer than each name,
  // so nothing is shortened.
  for (const Text& name : names) EXPECT_EQ(Names::firstWord(name + " Ali", 17), name);
}

class PlayWithFriends : public SocialTest {
 protected:
  PlayWithFriends() {
    social_->add("1", "adam");
    social_->add("2", "Zoe", false);
    social_->add("3", "Bea");
    // Collects the match string of every invitation the app is told about, to compare it with what
    // the service and the friend got.
    App::addEventListener(AppEvent::SEND_INVITATION,
                          {social_, [this](const AppEvent& event) {
                             raised_.push_back(event.data.as<SentInvitation>().matchString);
                           }});
  }

  // Reads the rows of the popup on top, in the order they are found there.
  std::vector<Text> listedNames() const {
    std::vector<Text> names;
    for (const auto& row :
         Utils::findDisplayObjects<PlayWithFriendsListItem>(screenPopups_->getCurrentPopup()))
      names.push_back(row->userName());
    return names;
  }

  std::vector<Text> raised_;
};

TEST_F(PlayWithFriends, SendsOneInvitationWithOneMatchString) {
  show<PlayWithFriendsPopup>();
  tap("Zoe");
  tap("friendsInvitePopup.sendBtn");
  // The second tap falls into the time of waiting for the answer, when the popup is locked, its
  // close button included.
  tap("friendsInvitePopup.sendBtn");
  EXPECT_FALSE(canTap("friendsInvitePopup.closeBtn"));

  ASSERT_EQ(service_->count("sendInvite"), 1u);
  const auto matchString = service_->last("sendInvite")["matchString"].as<Text>();
  EXPECT_THAT(matchString, testing::MatchesRegex("1001_[-0-9a-f]{36}_0\\.[0-9]+"));
  EXPECT_THAT(social_->calls, ElementsAre("invite 2 " + matchString));
  // The app hears of the invitation after the service has confirmed it, and with the same match
  // string that went to the friend.
  service_->answer("sendInvite");
  EXPECT_THAT(raised_, ElementsAre(matchString));
}

TEST_F(PlayWithFriends, SortsCapitalsFirstAndSearchesIgnoringCase) {
  const auto popup = show<PlayWithFriendsPopup>();
  // Sorted by character code, where Z comes before a.
  EXPECT_THAT(listedNames(), ElementsAre("Bea", "Zoe", "adam"));
  tap("search_input");
  // Matches inside a name too: Bea has an a at the end, and Zoe has none.
  popup->getField("search_input")->type("A");
  EXPECT_THAT(listedNames(), ElementsAre("Bea", "adam"));
}

TEST_F(PlayWithFriends, UnlocksAfterAnUnansweredSendAndClosesAfterAFailedOne) {
  show<PlayWithFriendsPopup>();
  tap("Bea");
  tap("friendsInvitePopup.sendBtn");
  clock().wind(16000);
  EXPECT_TRUE(canTap("friendsInvitePopup.closeBtn"));

  tap("Zoe");
  tap("friendsInvitePopup.sendBtn");
  // Must not be taken for the answer to the second invitation. That one fails next, so the popup
  // closes and no invitation is announced.
  service_->answer("sendInvite");  // the first one, late
  service_->fail("sendInvite");
  EXPECT_FALSE(screenPopups_->isShowing());
  EXPECT_THAT(raised_, ElementsAre());
}

TEST_F(PlayWithFriends, WaitsForThePermission) {
  social_->permission = "declined";
  show<PlayWithFriendsPopup>();
  // Longer than the popups wait for their lists. Waiting for the player's permission has no such
  // limit, so the popup has to be there still.
  clock().wind(20000);
  tap("friendsInvitePopup.permitBtn");
  social_->dispatch(SocialEvent(SocialEvent::PERMISSION_SUCCESS));
  EXPECT_TRUE(canTap("Bea"));
  EXPECT_FALSE(sees("friendsInvitePopup.permitBtn"));
}

TEST_F(PlayWithFriends, ShowsRowsWhileAFingerDragsThemIntoView) {
  // As texts, Friend 1000 to Friend 1009 sort right after Friend 100. With Bea in front, Friend
  // 1006 is the ninth row, just below those in view.
  for (int i = 100; i < 1100; ++i) social_->add(std::to_string(i), "Friend " + std::to_string(i));
  show<PlayWithFriendsPopup>();
  EXPECT_FALSE(sees("Friend 1006"));
  Input::current().press({300, 500});
  // The finger is not lifted: the rows must be filled in during the drag, within the 40 ms that
  // follow.
  Input::current().move({300, 250});
  clock().wind(40);
  EXPECT_TRUE(sees("Friend 1006"));
}

using Gifts = SocialTest;

TEST_F(Gifts, ListsGiftsOfKnownSendersAndCollectsEachOnce) {
  social_->add("a", "Ann");
  show<CollectGiftsPopup>();
  // Gift 3 is left out because its sender is unknown. Gift 4 is an invitation and brings its own
  // name, so no sender is looked up for it.
  service_->answer("getUserGifts", R"({"gifts": [
      {"id": 1, "senderSiteId": "a"}, {"id": 2, "senderSiteId": "a"}, {"id": 3, "senderSiteId": "z"},
      {"id": 4, "senderSiteId": "a", "isInvite": true, "invitedUserName": "Ivy"}]})");
  std::vector<Text> names;
  for (const ReceivedGift& gift : CollectGiftsConfig::instance()->items())
    names.push_back(gift.fbName);
  EXPECT_THAT(names, ElementsAre("Ann", "Ann", "Ivy"));

  const Point button{780, 190};  // in the first row
  Input::current().press(button);
  Input::current().move({780, 150});
  // The finger comes back to 10 below where it was pressed, still on the button perhaps, but the
  // way it went makes this a swipe and not a tap.
  Input::current().release({780, 180});
  EXPECT_EQ(service_->count("acceptUserGift"), 0u) << "a swipe over a list that has no more rows";
  tapAt(button);
  tapAt(button);
  EXPECT_THAT(social_->calls, ElementsAre("look up a", "look up a", "look up z", "gift a"));
  EXPECT_EQ(service_->count("acceptUserGift"), 1u);
  EXPECT_EQ(service_->last("acceptUserGift")["giftId"], Value(1));
  // Collecting a gift also sends one back to Ann, and the second tap repeats neither.
  EXPECT_EQ(service_->count("sendGiftToUsers"), 1u);
}

TEST_F(Gifts, SelectsAllBeyondTheSearchAndSendsToEachOnce) {
  social_->add("a", "Ann");
  social_->add("b", "Bob");
  social_->add("c", "Cid");
  const auto popup = show<MirvoSendGiftsPopup>(MirvoSendGiftsPopup::SEND_GIFTS);
  service_->answer("getRecentRecipients", "[]");
  const Ref<TextField> search = popup->getField("input_txt");
  // Leaves Bob alone in view. Selecting all still takes Ann and Cid, and the tap on Bob then takes
  // him out again.
  search->type("BO");
  tap("sendGiftsPopup.selectAllBtn");
  tap("scroller/Bob");
  tap("sendGiftsPopup.sendBtn");
  tap("sendGiftsPopup.sendBtn");
  EXPECT_THAT(social_->calls, ElementsAre("gift a", "gift c"));
  EXPECT_EQ(service_->count("sendGiftToUsers"), 1u);
  // Marks the two letters, so that typing an empty text deletes them. The full list then shows
  // Bob, who got nothing, and no longer Ann, who did.
  search->mark(0, 2);
  search->type("");
  EXPECT_TRUE(sees("Bob"));
  EXPECT_FALSE(sees("Ann"));
}

TEST_F(Gifts, AreOfferedToThoseWhoGotNoneToday) {
  social_->add("a", "Ann");
  social_->add("b", "Bob");
  const auto open = [&] { show<MirvoSendGiftsPopup>(MirvoSendGiftsPopup::SEND_GIFTS); };
  open();
  // Nobody is offered before it is known who has had a gift today.
  EXPECT_FALSE(sees("Bob"));
  service_->answer("getRecentRecipients", R"(["a"])");
  EXPECT_FALSE(sees("Ann"));
  EXPECT_TRUE(canTap("Bob"));

  open();
  // Without an answer it is better to offer everyone than no one; the same holds when the waiting
  // time runs out below.
  service_->fail("getRecentRecipients");
  EXPECT_TRUE(canTap("Ann"));

  open();
  clock().wind(16000);
  EXPECT_TRUE(canTap("Ann"));
  // The list is already open with Ann in it. The answer still counts and takes her out, while Bob
  // stays.
  service_->answer("getRecentRecipients", R"(["a"])");
  EXPECT_FALSE(sees("Ann")) << "a late answer";
  EXPECT_TRUE(canTap("Bob"));
}

TEST_F(Gifts, PopupsCloseWhenTheirListFailsOrDoesNotCome) {
  // A failure and a missing answer must end alike: no popup may stay open with an empty list.
  for (const auto mode : {ScriptedSocial::Mode::FAIL, ScriptedSocial::Mode::SILENCE}) {
    social_->mode = mode;
    for (const Ref<Popup>& popup :
         std::vector<Ref<Popup>>{make<CollectGiftsPopup>(), make<PlayWithFriendsPopup>(),
                                 make<MirvoSendGiftsPopup>(MirvoSendGiftsPopup::SEND_GIFTS)}) {
      screenPopups_->showPopup(popup);
      clock().wind(16000);
      EXPECT_FALSE(screenPopups_->isShowing()) << typeid(*popup).name();
    }
  }
}

}  // namespace

}  // namespace bg
