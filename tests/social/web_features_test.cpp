/*
 * Drives the gift picker, the shares, the top leaderboard and the friends bar through taps and a
 * wound clock, and checks what the player sees and what leaves the game. Friends come from the
 * scripted network, server replies from service_, and a test has to give these replies itself, in
 * the order in which the view asks. Popups and boards are singletons reached by getInstance().
 * Time passes by clock().wind(), which brings on timeouts, tooltips and countdowns.
 */
#include "app/display/layers.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/display_utils.h"
#include "app/helpers/i18n.h"
#include "app/services/java_script.h"
#include "popups/game_screen.h"
#include "runtime/art/art.h"
#include "runtime/input/input.h"
#include "runtime/storage/folder.h"
#include "social/friends_bar/card.h"
#include "social/friends_bar/leaderboard.h"
#include "social/leaderboard/leaderboard_top_segmeted.h"
#include "social/pickers/free_gifts_popup.h"
#include "social/shares/share.h"
#include "social/shares/share_popup.h"
#include "tests/social/social_test.h"
#include "tests/support/web_files.h"

#include <set>

namespace bg {

namespace {

using testing::ElementsAre;

TEST_F(SocialTest, PreselectionIsAWindowOfFiftyFromTheStartOfAGridRow) {
  // The number of friends besides the recent one, and the ids at which a selection of 50 may
  // begin. Rows hold three: with 53 friends the start stays at 0, with 54 it may also be 3, the
  // first of the second row.
  const std::pair<int, std::set<Text>> CASES[] = {{50, {"0"}}, {53, {"0"}}, {54, {"0", "3"}}};
  for (const auto& [count, starts] : CASES) {
    std::vector<FriendItem::Entry> all;
    for (int i = 0; i < count; ++i) all.push_back({{.id = std::to_string(i)}});
    all.push_back({{.id = "recent"}});
    const auto model = make<FreeGiftsPopupModel>(Value());
    std::set<Text> seen;
    // The start differs from draw to draw, so many draws are gathered into a set. It has to equal
    // the expected starts: a missing start fails as much as a surplus one.
    for (int draw = 0; draw < 60; ++draw) {
      model->setFriendsListData(all, {"recent"});
      ASSERT_EQ(model->selectedFriends().size(), 50u);
      seen.insert(model->selectedFriends().front()->fbid());
    }
    EXPECT_EQ(seen, starts) << count;
  }
}

TEST_F(SocialTest, PickerSendsOneBatchAndKeepsFriendsWhoWereNotConfirmed) {
  struct Page final : HostingPage {
    Value call(std::string_view, const List<Value>& arguments) override {
      // Keeps the first argument for the checks below and hands the same value back as the page's
      // reply.
      return batch = arguments[0];
    }
    Value batch;
  };
  const auto page = make<Page>();
  JavaScript::setPage(page);
  Art::setDevice("web");
  // Thirty friends share each name, so a confirmation by name alone cannot tell which of them is
  // meant.
  for (int i = 0; i < 60; ++i) social_->add(std::to_string(i), i < 30 ? "Kim" : "Lee");
  screenPopups_->showPopup(FreeGiftsPopup::getInstance());
  service_->answer("getFriends", "[]");
  service_->answer("getRecentRecipients", "[]");

  tap("freeGiftsPopup.sendBtn");
  EXPECT_EQ(page->batch["to"].as<List<Value>>().size(), 50u);
  EXPECT_TRUE(sees("Sent 0 out of 50"));
  // The page confirms by name, and a repeated name counts once per mention: two Kims and one Lee
  // take three friends off the 60. That leaves 57, of which 50 are selected.
  JavaScript::callApp("friendsReceivedMessage", List<Value>{"Kim", "Kim", "Lee"});
  EXPECT_TRUE(sees("Total friends: 50/57"));

  screenPopups_->clear();
  screenPopups_->showPopup(FreeGiftsPopup::getInstance());
  service_->answer("getFriends", "[]");
  // Without the recent recipients the picker cannot tell whom to leave out, and it closes instead
  // of showing a list.
  service_->fail("getRecentRecipients");
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(SocialTest, PickerScrollsToItsSelectionAndShowsLongNamesInATooltip) {
  Art::setDevice("web");
  const auto host = make<WebFiles>();
  host->files["/title.vxf"] = DiskFolder("art").read("titles/free_gifts.vxf");
  StaticConfig->config->freeGifts = Dict{{"image", host->url("/title.vxf")}};
  for (int i = 0; i < 1000; ++i) social_->add(std::to_string(i), "Maximilian Grossmann");
  const auto picker = FreeGiftsPopup::getInstance();
  screenPopups_->showPopup(picker);
  service_->answer("getFriends", "[]");
  service_->answer("getRecentRecipients", "[]");
  clock().wind(1000);  // the title picture arrives

  const Point firstName{200, 234};
  // The tooltip brings one text field of its own, so counting the fields shows whether it is there
  // without knowing its name.
  const auto fields = [&] { return Utils::findDisplayObjects<TextField>(picker).size(); };
  const std::size_t withoutTip = fields();
  Input::current().move(firstName);
  // The tip needs time to appear, but goes at once when the pointer leaves: no time passes before
  // the second count.
  clock().wind(1100);
  EXPECT_EQ(fields(), withoutTip + 1);
  Input::current().leave();
  EXPECT_EQ(fields(), withoutTip);

  // The tap lowers the count from 50 to 49, so the friend under this fixed point was a selected
  // one. In a list left at its top, a selection from further down would be out of reach and the
  // tap would add a friend.
  tapAt(firstName);
  EXPECT_TRUE(sees("Total friends: 49/1000"));
}

TEST_F(SocialTest, GuestsShareStaysOpenUntilItIsPosted) {
  Environment::shared->edition.mirvo = false;
  // The highest level is neither first nor last, so the one share that remains was chosen by level
  // and not by order of arrival. Its picture is that of level 31, although the post says 40.
  for (const int level : {5, 40, 6}) Share::addShare(make<ShareLevelUp>(level));
  ASSERT_EQ(Share::getSharesAsArray().size(), 1u);
  EXPECT_THAT(Share::getSharesAsArray()[0]->getIconUrl(), testing::EndsWith("/Level_31.jpg"));
  show<SharePopup>(nullptr, nullptr);

  // A guest's tap posts nothing and leaves the popup usable: the second tap works on the same one,
  // and calls holds a single post at the end.
  Globals->isGuest = true;
  tap("shareComp.shareBtn");
  EXPECT_FALSE(sees("Shared"));
  Globals->isGuest = false;
  tap("shareComp.shareBtn");
  EXPECT_TRUE(sees("Shared"));
  EXPECT_THAT(social_->calls, ElementsAre("level 40"));
}

TEST_F(SocialTest, LastWinIsSharedBelowTheLevelUp) {
  Environment::shared->edition.mirvo = false;
  Level::locations->currentLevel = Level::getFirst();
  // A win over an invited friend is posted with the opponent's id, through shareWinFriend(); the
  // later one, without an invitation, goes through shareWin() with its type.
  Share::addShare(make<ShareWin>(ShareWin::Match{.isInvite = true, .opponentId = 7}));
  Share::getSharesAsArray().back()->sendPost();
  Share::addShare(make<ShareWin>(ShareWin::Match{.winType = 2}));
  Share::addShare(make<ShareLevelUp>(5));

  // Two wins and a level-up leave two shares. The level-up was added last but stands first, so the
  // win is at index 1.
  const auto shares = Share::getSharesAsArray();
  ASSERT_EQ(shares.size(), 2u);
  EXPECT_THAT(shares[1]->text, testing::EndsWith(" won a game by Gammon!!"));
  shares[1]->sendPost();
  EXPECT_THAT(social_->calls, ElementsAre("win over 7", "win 2"));
}

TEST_F(SocialTest, ANameOfTheOtherDirectionDoesNotReverseASharedSentence) {
  const char* const win = "$userName$ won a game of Dorvane!";
  const Ref<User> me = StaticConfig->my_user;
  const auto shared = [&](const char* name) {
    // The sentence is built when the share is made, so the name has to be set before that.
    me->params.name = name;
    return make<ShareWin>(ShareWin::Match{})->text;
  };
  // A name that runs against the sentence gets an invisible mark of the sentence's direction in
  // front: U+200E for English, U+200F for Hebrew. Where both run the same way, as with Noa in
  // English, no mark is added.
  EXPECT_EQ(shared("נועה"), "\u200Eנועה won a game of Dorvane!");
  EXPECT_EQ(shared("Noa"), "Noa won a game of Dorvane!");
  I18n::addVar(win, "$userName$ ניצחה!");
  EXPECT_EQ(shared("נועה"), "נועה ניצחה!");
  EXPECT_EQ(shared("Noa"), "\u200FNoa ניצחה!");
}

class TopLeaderboard : public SocialTest {
 protected:
  // Putting the board on a layer is enough to make it send its first request, which the tests then
  // find pending.
  TopLeaderboard() { Layers::get(Layers::MESSAGES)->add(LeaderboardTopSegmeted::getInstance()); }

  // Sums up the latest request as type, period and archive, such as "earns daily 0". The archive
  // is 0 for the running period and -1 for the one before.
  std::string asked() const {
    const Dict request = service_->last("getLeaderboard");
    return request["type"].as<Text>() + " " + request["period"].as<Text>() + " " +
           std::to_string(request["archive"].as<std::int32_t>());
  }
  // The pending request is answered first, because the tabs take no taps while a board loads. The
  // new request is left pending for the next call.
  std::string choose(const char* control) {
    service_->answer("getLeaderboard");
    tap(control);
    return asked();
  }
};

TEST_F(TopLeaderboard, TabsKeepThePeriodAndTheArchive) {
  EXPECT_FALSE(canTap("winners"));  // while it loads
  EXPECT_EQ(asked(), "earns daily 0");
  EXPECT_EQ(choose("leaderboard.resultBtn"), "earns daily -1");
  // A change of type keeps both the day and the archive, while a change of period, two lines on,
  // returns to archive 0.
  EXPECT_EQ(choose("winners"), "winners daily -1");
  EXPECT_TRUE(sees("Today results"));
  EXPECT_EQ(choose("weekly"), "winners weekly 0");
  // This board has the single period "ever" and hides the period tabs. The earlier choice is
  // remembered, so going back to "earns" asks for weekly again.
  EXPECT_EQ(choose("richest"), "richest ever 0");
  EXPECT_FALSE(sees("weekly"));
  EXPECT_EQ(choose("earns"), "earns weekly 0");
  EXPECT_FALSE(sees("leaderboard.resultBtn"));

  // After 16 seconds without an answer the tabs can be tapped again.
  clock().wind(16000);  // no answer
  tap("daily");
  EXPECT_EQ(asked(), "earns daily 0");
}

TEST_F(TopLeaderboard, CountsDownAndTiesEachInfoToItsPlayer) {
  // The end is given in whole seconds, 100 hours, 2 minutes and 5 seconds ahead. Hours are not
  // folded into days, so the clock starts at 100:02:05, and after 2.1 seconds it has lost two.
  const auto end = static_cast<std::int64_t>(clock().date().milliseconds / 1000) + 100 * 3600 + 125;
  service_->answer("getLeaderboard",
                   R"({"expiration": )" + std::to_string(end) + R"(, "positions": [
      {"position": 1, "userId": 7, "name": "Ann Lee", "value": 1200},
      {"position": 2, "userId": 8, "name": "Bob", "value": 5}]})");
  EXPECT_TRUE(sees("100:02:05"));
  EXPECT_TRUE(sees("$1,200"));
  EXPECT_FALSE(sees("top_user_3"));
  clock().wind(2100);
  EXPECT_TRUE(sees("100:02:03"));

  // Both requests are open before either is answered. The second answer has to reach Bob, whose
  // avatar was tapped second, although the first tap was on Ann.
  tap("top_user_1/avatar");
  tap("top_user_2/avatar");
  service_->answer("getUserInfo", R"({"level": 17, "bankroll": 1700})");
  service_->answer("getUserInfo", R"({"level": 18, "bankroll": 1800})");
  const auto bob =
      Utils::findDisplayObjects<TopCard>(LeaderboardTopSegmeted::getInstance()).front();
  Input::current().press(bob->wrapped()->localToGlobal({}));
  EXPECT_TRUE(sees("Level: 18"));
  EXPECT_TRUE(sees("B: $1,800"));
}

TEST_F(TopLeaderboard, HidesTheClockOfAPastDayWhileTheNextBoardLoads) {
  const auto now = static_cast<std::int64_t>(clock().date().milliseconds / 1000);
  service_->answer("getLeaderboard", R"({"expiration": )" + std::to_string(now + 2) + "}");
  EXPECT_TRUE(sees("clockicon"));
  // The board's end is two seconds past when the tab is tapped. The new request stays unanswered,
  // so the check sees the state while loading.
  clock().wind(4000);
  tap("winners");
  EXPECT_FALSE(sees("clockicon"));
}

TEST_F(SocialTest, FriendsBarRanksByLevelCoinsAndNameIgnoringCase) {
  social_->add("a", "Zed");
  social_->add("b", "bea");
  social_->add("c", "Cid", false);
  social_->add("d", "Dan");
  social_->add("e", "Eve");
  Leaderboard::init();
  // Bea and Zed tie on level and coins, so the name decides; by plain character codes "Z" would
  // come before "b". Eve's 5000 coins do not make up for her lower level. The stranger is not
  // among the social friends and gets no card, despite level 9.
  service_->answer("getFriends", R"([
      {"id": 1, "fbid": "a", "level": 5, "tokens": 90}, {"id": 2, "fbid": "b", "level": 5, "tokens": 90},
      {"id": 4, "fbid": "d", "level": 5, "tokens": 1000}, {"id": 5, "fbid": "e", "level": 4, "tokens": 5000},
      {"id": 6, "fbid": "stranger", "level": 9}])");

  // Turns the bar into one line in display order, lowest rank first: a star marks a top card,
  // "invite" the invitation and "-" the other cards without a player. Dan leads by coins and so
  // comes last.
  std::string cards;
  for (const auto& card : Utils::findDisplayObjects<FriendsBar::Card>(Leaderboard::getInstance())) {
    const Controls art(card->wrapped().as<Container>());
    if (art.art().as<Clip>()->symbolName().ends_with("top_card.svg")) cards += "*";
    if (art.has("user_name")) {
      cards += art.get<TextField>("user_name")->text() + " ";
    } else {
      cards += art.get<Button>("invite_btn")->name() == "InviteCard.inviteBtn" ? "invite " : "- ";
    }
  }
  EXPECT_EQ(cards, "- - - - - invite Eve *bea *Zed *Dan ");
}

}  // namespace

}  // namespace bg
