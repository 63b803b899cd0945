/*
 * Lets two contacts, Ann and Bob, invite each other, decline, cross their invitations and send
 * gifts, and checks that they meet in one match or get a working lobby back. An invitation reaches
 * the other player with a poll, so the tests wind the clock by 21 seconds before they look for it.
 * The one who invites waits in a room, which joinAnn lets others enter without accepting. The last
 * two tests use the plain fixture, and so run without Ann and Bob.
 */
#include "app/app.h"
#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "localserver/items/inventory.h"
#include "model/player/my_wallet.h"
#include "room/client/invite.h"
#include "room/client/room_logic.h"
#include "runtime/device/device.h"
#include "runtime/input/input.h"
#include "tests/flows/match_flow_test.h"

namespace bg {

namespace {

class Friends : public MatchFlowTest {
 protected:
  static void choose(TestApp& app, const Text& friendId) {
    app.tap("invite_friends_btn");
    app.tap("search_input");
    app.command("type " + friendId);
    app.tap("Player " + friendId);
  }

  void annInvitesBob() {
    choose(ann, "1002");
    ann.tap("friendsInvitePopup.sendBtn");
    ann.see("searchPopup.closeBtn");
    clock().wind(21000);  // until Bob's next poll
    bob.see("Do you want to play?");
  }

  // Ann has to accept nothing here: her own invitation to Bob came first, so his reply must bring
  // both into the match.
  void bobInvitesAnnAndTheyMeet() {
    choose(bob, "1001");
    bob.tap("friendsInvitePopup.sendBtn");
    waitForMatch(ann);
    waitForMatch(bob);
    ann.see("Player 1002");
  }

  /// Enters the room where Ann waits for Bob.
  void joinAnn(TestApp& app) {
    // The room is read in Ann's world and entered in the other app's, so it takes two runs.
    const auto room = ann.run([] { return RoomLogic::SINGLETON()->current_room(); });
    app.run([&] { RoomLogic::SINGLETON()->doEnterRoom(room); });
    // clickTable takes the first table of the list, so the list must not be empty when this
    // returns.
    app.until([] { return !RoomLogic::SINGLETON()->getTableList().empty(); });
  }
  void clickTable(TestApp& app, EnumTableAction action) {
    app.run([=] {
      const Ref<RoomLogic> room = RoomLogic::SINGLETON();
      room->doClickedTable(room->getTableList().first(), action);
    });
    clock().wind(1000);
  }

  static void setCoins(TestApp& app, std::int32_t coins) {
    app.command("server account?coins=" + std::to_string(coins));
    // The server changes the account, and the app learns of it later. Going on before that would
    // test the old balance.
    app.until([=] { return MyWallet::instance()->currentBalance() == coins; });
  }

  void collectGift(TestApp& app) {
    app.run([] { PopupQueue::addMessage({PopupData::COLLECT_GIFTS}, {.purge = true}); });
    app.tap("collectGiftsListItem.collectBtn");
    app.tap("collectGiftsPopup.closeBtn");
    clock().wind(2000);
  }

  // Read from the server's inventory and not from the app, so it shows what was really credited.
  std::int32_t giftUsesOf(TestApp& app) {
    return onServer([id = userIdOf(app)](local::Backend& server) {
      return local::Inventory(server.accounts->get(id)).entryOf(*local::findItem(1)).usesLeft;
    });
  }

  // Ann is declared first and so signs in first. The tests rely on this order, as they name her
  // 1001 and Bob 1002.
  TestApp& ann = memberInLobby({});
  TestApp& bob = memberInLobby({.device = TABLET});
};

TEST_F(Friends, AcceptedInvitationLeadsToAPrivateMatchAndItsBonus) {
  annInvitesBob();
  bob.tap("friendsInviteNotification.playBtn");
  EXPECT_FALSE(bob.canTap("lobbyTopBar.buyBtn"));  // a second tap would reach it
  waitForMatch(ann);
  waitForMatch(bob);
  ann.see("Player 1002");
  playToTheEnd({ann, bob});

  // The ledger must hold exactly one bonus, and it belongs to Ann, who invited, not to Bob.
  const auto bonuses = onServer([](local::Backend& server) {
    return server.accounts->database().rows(
        "SELECT account FROM ledger WHERE reason = 'invitation bonus'");
  });
  ASSERT_EQ(bonuses.size(), 1u);
  EXPECT_EQ(bonuses[0]["account"], Value(userIdOf(ann)));
  clock().wind(3000);
  ann.tap("endGamePopup.closeBtn");
  ann.see("For each friend you invite there is a special bonus!");
}

TEST_F(Friends, UnansweredAndDeclinedInvitationsLeaveWorkingLobbies) {
  annInvitesBob();
  clock().wind(60000);
  ann.tap("searchPopup.closeBtn");
  clock().wind(2000);

  annInvitesBob();
  bob.tap("friendsInviteNotification.closeBtn");
  // Longer than the 21 seconds until a poll, so a declined invitation would have shown again by
  // now.
  clock().wind(25000);
  EXPECT_FALSE(bob.sees("Do you want to play?"));
  ann.tap("searchPopup.closeBtn");
  clock().wind(2000);

  // Both seek a match in the usual way, which shows that neither the unanswered nor the declined
  // invitation has left a lobby stuck.
  for (TestApp* app : {&ann, &bob}) app->tap("location_1");
  for (TestApp* app : {&ann, &bob}) waitForMatch(*app);
}

TEST_F(Friends, MeetAlthoughAStrangerTriesToTakeTheSeat) {
  annInvitesBob();
  TestApp& carl = regularInLobby();
  joinAnn(carl);
  // Carl ends each round standing, so the seat is free again when Bob accepts.
  for (int i = 0; i < 3; ++i) {
    clickTable(carl, EnumTableAction::SIT);
    clickTable(carl, EnumTableAction::STAND);
  }
  bob.tap("friendsInviteNotification.playBtn");
  waitForMatch(ann);
  ann.see("Player 1002");
}

TEST_F(Friends, ASearchCanBeClosedWhenWhoeverHasSatDownDoesNotCome) {
  annInvitesBob();
  joinAnn(bob);
  const auto sitDown = [&] {
    // Carries the match string of Ann's invitation, so Bob sits down at her table without having
    // accepted.
    const TableInfo table{.autoMatch = ann.run([] { return Invite->matchString; })};
    bob.run([&] { RoomLogic::SINGLETON()->doOpenTable(table, {}, 2, true, true); });
    clock().wind(3000);
  };
  const auto closeSearch = [&] {
    ann.tap("searchPopup.closeBtn");
    ann.until([] { return canTap("location_1"); }, 5000);
  };
  sitDown();
  // Three seconds after Bob sat down the match still seems about to start, so the search cannot be
  // closed. After 8 more seconds without it, it can.
  EXPECT_FALSE(ann.canTap("searchPopup.closeBtn"));
  clock().wind(8000);
  closeSearch();

  annInvitesBob();
  // Each round takes 3 + 1 seconds, so with the last sitting 15 seconds pass. The search can then
  // be closed although Bob sat down only 3 seconds ago: standing up and sitting down again must
  // not start the wait anew.
  for (int i = 0; i < 3; ++i) {
    sitDown();
    clickTable(bob, EnumTableAction::STAND);
  }
  sitDown();
  closeSearch();
  // The stake reserved for the match that never began has to be free again.
  EXPECT_EQ(coinsOf(ann).reserved, 0);
  ann.tap("location_1");
  waitForMatch(ann);
}

TEST_F(Friends, TheScreenStaysOnForAnInvitedOneButNotAllNight) {
  const auto invite = [&] {
    choose(ann, "1002");
    ann.tap("friendsInvitePopup.sendBtn");
    ann.see("Waiting...");
  };
  // The minutes add up over the calls: the screen is still on after 9 and off after 9 + 2 = 11.
  const auto staysOnAfter = [&](std::int64_t minutes) {
    clock().wind(minutes * 60'000);
    return ann.run([] { return World::current().device().isScreenKeptOn(); });
  };
  invite();
  EXPECT_TRUE(staysOnAfter(9));
  EXPECT_FALSE(staysOnAfter(2));
  ann.tap("searchPopup.closeBtn");
  // A new invitation turns the screen on again after the limit was reached.
  invite();
  EXPECT_TRUE(staysOnAfter(3));
  ann.tap("searchPopup.closeBtn");
  // Only 3 + 3 = 6 minutes have passed since the second invitation, fewer than the 9 that were
  // allowed above, so it is the closing that let the screen go off.
  EXPECT_FALSE(staysOnAfter(3));
}

TEST_F(Friends, TwoWhoInviteEachOtherAtOnceMeet) {
  // Both have chosen before either sends, so the two invitations cross on their way.
  choose(ann, "1002");
  choose(bob, "1001");
  ann.tap("friendsInvitePopup.sendBtn");
  bob.tap("friendsInvitePopup.sendBtn");
  waitForMatch(ann);
  waitForMatch(bob);
  ann.see("Player 1002");
  bob.see("Player 1001");
}

TEST_F(Friends, AnInvitationInReplyToOneLeadsToTheSameMatch) {
  annInvitesBob();
  bobInvitesAnnAndTheyMeet();
}

TEST_F(Friends, AnInvitationInReplyToOneThatWasClosedLeadsToTheSameMatch) {
  annInvitesBob();
  bob.tap("friendsInviteNotification.closeBtn");
  bob.command("server faults?api=getInvites&fail=silence");  // he is not shown Ann's again
  bobInvitesAnnAndTheyMeet();
}

TEST_F(Friends, AnInvitationFromALaterLobbyInReplyToAClosedOneLeadsToTheSameMatch) {
  annInvitesBob();
  bob.tap("friendsInviteNotification.closeBtn");
  clock().wind(2000);
  // Replaces Bob's lobby with a new one, so that his reply does not come from the lobby in which
  // he closed the invitation.
  bob.run([] { Screens::setState(Screens::LOBBY); });
  clock().wind(2000);
  EXPECT_FALSE(bob.sees("Do you want to play?"));
  bobInvitesAnnAndTheyMeet();
}

TEST_F(Friends, AFriendWhoHasStoppedWaitingCanAcceptTheInvitationInReply) {
  annInvitesBob();
  // Ann no longer waits in her room, so Bob's reply cannot lead straight to a match. It reaches
  // her as an invitation of its own, which she has to accept.
  ann.tap("searchPopup.closeBtn");
  choose(bob, "1001");
  bob.tap("friendsInvitePopup.sendBtn");
  clock().wind(21000);  // until Ann's next poll
  ann.tap("friendsInviteNotification.playBtn");
  waitForMatch(ann);
  waitForMatch(bob);
  ann.see("Player 1002");
}

TEST_F(Friends, WithTooFewCoinsAnInvitationStaysOpen) {
  annInvitesBob();
  setCoins(bob, 50);
  bob.tap("friendsInviteNotification.playBtn");
  // Closing this popup has to bring back the invitation beneath it, which Bob can then accept with
  // enough coins.
  bob.tap("zeroCoinsPopup.closeBtn");
  setCoins(bob, 5000);
  bob.tap("friendsInviteNotification.playBtn");
  waitForMatch(ann);
  waitForMatch(bob);
  ann.see("Player 1002");
}

TEST_F(Friends, AnAcceptanceWithoutAReplyGivesTheLobbyBack) {
  annInvitesBob();
  // Only one reply is withheld. After 16 seconds the lobby must have stopped waiting for it and
  // take taps again.
  bob.command("server faults?api=acceptDeclineInvite&fail=silence&times=1");
  bob.tap("friendsInviteNotification.playBtn");
  clock().wind(16000);
  bob.tap("location_1");
  waitForMatch(bob);
}

TEST_F(Friends, GiftAndItsReturnAreEachCreditedOnce) {
  ann.run([] { App::sendMultipleGifts(); });
  ann.tap("scroller/Player 1002");
  ann.tap("sendGiftsPopup.sendBtn");
  clock().wind(2000);
  collectGift(bob);
  collectGift(ann);  // her second gift of the day is not delivered

  bob.run([] {
    // Accepts the same gift once more, past the popup, which would offer it no longer.
    service()->acceptGift(1, "1001");
    PopupQueue::addMessage({PopupData::COLLECT_GIFTS}, {.purge = true});
  });
  clock().wind(3000);
  EXPECT_FALSE(bob.sees("COLLECT GIFTS"));
  // Each player must hold the uses of exactly one purchase. A gift credited twice would show as
  // double that number.
  EXPECT_EQ(giftUsesOf(ann), local::findItem(1)->usesPerPurchase);
  EXPECT_EQ(giftUsesOf(bob), local::findItem(1)->usesPerPurchase);
}

TEST_F(FlowTest, LeaderboardRowShowsItsInfoFromAClickUntilTheMouseLeaves) {
  TestApp& ann = startApp({.device = TABLET, .launch = {.edition = "web"}});
  ann.tap("friendsList.topCardBtn");
  ann.see("Your place");
  ann.run([] {
    const Point avatarInList{816, 434};
    // The press and release go to the input directly, at the place of the avatar in the list on
    // this tablet.
    Input::current().press(avatarInList);
    Input::current().release(avatarInList);
  });
  ann.see("Balance:");
  // Moves off the avatar at the same height, from x 816 to 700, which must hide the balance again.
  ann.command("move 700 434");
  EXPECT_FALSE(ann.sees("Balance:"));
}

TEST_F(FlowTest, AFriendsBarWhoseListFailedComesWithTheNextLobby) {
  onServer([](local::Backend& server) {
    // The fault holds for one request, so the bar of the first lobby fails and that of the next
    // one gets its list.
    server.api->faults().order({.api = "getFriends", .fail = "500", .times = 1});
  });
  TestApp& ann = startApp({.launch = {.edition = "web"}});
  ann.until(isInLobby);
  ann.expectReport("status=500");
  EXPECT_FALSE(ann.sees("friendsList.sendGiftsBtn"));
  ann.run([] { Screens::setState(Screens::LOBBY); });
  ann.see("friendsList.sendGiftsBtn");
}

}  // namespace

}  // namespace bg
