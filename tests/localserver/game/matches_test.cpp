/*
 * Plays matches through the server's rooms and tables as game clients do, and checks who wins,
 * why, and what it does to the accounts. People first sit down, agree on a match and then on
 * stakes. After that, stored entries raise callbacks that the players owe answers to, and joint
 * requests travel with those answers. Against a bot Ann answers alone, and the server judges her
 * claims by the entries she stored. Timeouts are reached by winding the fixture's clock, and
 * violations that a test provokes must be taken before it ends.
 */
#include "config/user.h"
#include "localserver/accounts/last_device.h"
#include "localserver/social/contacts.h"
#include "localserver/social/invitation_bonus.h"
#include "room/referee/turn_trial.h"
#include "rules/back_gammon_board.h"
#include "tests/localserver/backend_test.h"
#include "tests/localserver/game/board_states.h"
#include "tests/localserver/game/wire_player.h"

#include <algorithm>
#include <ranges>
#include <set>

namespace bg::local {
namespace {

using Answer = EnumOperationAnswer;

class MatchTest : public BackendTest {
 protected:
  /// Ann and Ben, with 5,000 coins each, begin a match with 30 s a move.
  void start(std::int32_t secondsPerMatch = 0, const Text& matchString = TableInfo::RANDOM) {
    // Ann opens the table and Ben's search finds it. Her seat is kept until he has sat down, and
    // then both enter the game.
    const Got_sit annsSeat = ann.search(matchString);
    ben.enterGame(ben.search(matchString));
    ann.enterGame(annsSeat);
    const Do_agree_new_match offer{
        .players_user_id = ids, .seconds_per_move = 30, .seconds_per_match = secondsPerMatch};
    // The match begins when each player of the set has sent the same offer.
    for (WirePlayer* player : {&ann, &ben}) player->toGame(Do_agree_on{offer, ids});
  }
  Do_agree_on stakes(std::int32_t anns, std::int32_t bens) const {
    const auto coins = [](std::int32_t count) { return Stake::of({"1", count, ""}); };
    return {Do_agree_on_stakes{{{ann.id, coins(anns)}, {ben.id, coins(bens)}}}, ids};
  }
  void stake(std::int32_t coins) {
    for (WirePlayer* player : {&ann, &ben}) player->toGame(stakes(coins, coins));
  }
  // Sends the same requests with both answers, since a joint request needs both players to agree.
  // With no requests it merely settles a callback that both owe.
  void bothAnswer(const List<Record>& requests = List<Record>::make()) {
    for (WirePlayer* player : {&ann, &ben}) player->answer(requests);
  }
  // Takes two rounds: the level of the win is stored first, and the answers to that entry then
  // carry the request to end the match. The winner's share is 100 and the loser's 0.
  void finish(const WirePlayer& winner, const WirePlayer& loser, std::int32_t winType) {
    bothAnswer({API_DoAllStoreState{{{"winType", winType}}}});
    bothAnswer({API_DoAllEndMatch{{{winner.id, 100, 100}, {loser.id, 0, 0}}}});
  }
  /// Ann begins a match against a bot at the first location.
  Value startAgainstBot(std::int32_t secondsPerMatch = 0) {
    const Value bot = call(annOnApi, "getOpponent", {{"location", 1}, {"force", true}});
    // In a later match of the same test Ann already sits at the table, so she enters only before
    // her first.
    if (!ann.last<Got_new_match>()) ann.enterGame();
    const Do_agree_new_match offer{
        .players_user_id = {ann.id}, .seconds_per_move = 30, .seconds_per_match = secondsPerMatch};
    // The agreeing set holds Ann alone, because the bot sends nothing. The returned reply gives
    // tests the bot's user id.
    ann.toGame(Do_agree_on{offer, {ann.id}});
    return bot;
  }
  bool isOver() const { return ann.last<Got_match_over_info>().has_value(); }
  /// As "reason, winner's id".
  std::string verdict() const {
    // Throws if the match is not over, so a test that asks too early fails.
    const auto finished = ann.last<Got_match_over_info>().value().finishedPlayers;
    std::string text(finished.first().reason.name());
    // The winner is whoever has a positive end score. A cancelled match has none and gives the
    // bare reason. Anyone but Ann is called Ben.
    for (const ContainerMatchOver& player : finished) {
      if (player.endScore > 0) text += player.playerId == ann.id ? ", Ann" : ", Ben";
    }
    return text;
  }
  static std::int32_t wallet(const WirePlayer& player) { return player.account.coins().wallet; }

  // Ann has two faces on one account: this one speaks HTTP, the next one the game protocol. The
  // order of these members matters, as each initializer uses earlier ones.
  const Player annOnApi = signIn("ann");
  WirePlayer ann{*server, annOnApi.account};
  WirePlayer ben{*server, signIn("ben").account};
  const List<std::int32_t> ids{ann.id, ben.id};
};

TEST_F(MatchTest, TheWinnerGetsStakeTimesLevelLessTheTip) {
  // From level 5 on a winner pays a tip, so this makes Ben pay one.
  ben.account.setLevel(5);
  start();
  stake(500);
  stake(1010);
  // The second stake replaces the first. It is reserved once, although a win of level 2 will cost
  // twice as much.
  EXPECT_EQ(ann.account.coins().reserved, 1010);
  finish(ben, ann, 2);

  EXPECT_EQ(verdict(), "NORMAL_FINISH, Ben");
  EXPECT_EQ(ann.account.coins().spendable(), 5000 - 2020);
  // 1010 * 2 = 2020 go from Ann to Ben, and the tip of 151 comes off his side alone: 5000 + 2020 -
  // 151 = 6869.
  EXPECT_EQ(ben.account.coins().spendable(), 5000 + 2020 - 151);
  EXPECT_THAT(ben.result(), IsJson(R"({"msgTypeId": 11, "match_id": "1001-1", "win_type": 2,
      "delta": 2020, "tip": 151, "wallet_balance": 6869, "delta_xp": 80, "level": 5, "xp": 80,
      "next_level_xp": 350, "is_don": true})"));
  EXPECT_THAT(ann.result(), IsJson(R"({"msgTypeId": 11, "match_id": "1001-1", "win_type": 2,
      "delta": -2020, "tip": 0, "wallet_balance": 2980, "delta_xp": 30, "level": 1, "xp": 30,
      "next_level_xp": 150, "is_don": false})"));
  EXPECT_EQ(ben.account.profile().wins, 1);
  EXPECT_EQ(ann.account.profile().losses, 1);
  const Dict updates = ann.account.takeUpdates();
  EXPECT_TRUE(updates.has("upd_coins") && updates.has("upd_xp"));
}

TEST_F(MatchTest, NobodyLosesMoreThanTheAccountHoldsWhateverTheClientDeclared) {
  start();
  stake(4000);
  stake(8000);
  // The raise from 4000 to 8000 needs 4000 more where only 1000 is free, and the whole difference
  // is reported as missing.
  EXPECT_EQ(ann.last<Got_reserved_stakes>()->wishToReserveMissing.encode(), "1:4000:");
  finish(ann, ben, 3);
  // Level 3 would cost 24,000, but Ben pays the 5000 he has, and Ann receives no more than that.
  EXPECT_EQ(wallet(ben), 0);
  EXPECT_EQ(wallet(ann), 10000) << "no tip below level 5";
}

TEST_F(MatchTest, ACancelledMatchReleasesTheStakes) {
  start();
  stake(100);
  // Ann asks to end the match as its winner and Ben's answer does not. The contradiction cancels
  // the match: the stakes are free again and no loss is counted.
  ann.answer({API_DoAllEndMatch{{{ann.id, 100, 100}, {ben.id, 0, 0}}}});
  ben.answer();
  EXPECT_EQ(verdict(), "FOUND_HACKER");
  EXPECT_EQ(takeViolations().size(), 1);
  for (const WirePlayer* player : {&ann, &ben}) {
    EXPECT_EQ(player->account.coins().spendable(), 5000);
    EXPECT_EQ(player->account.profile().losses, 0);
    EXPECT_EQ(player->result()["delta"], 0);
  }
}

// A position at the moment of giving up, each side counted from its own tray, and the level that
// it must cost.
struct Unfinished {
  Layout winner;
  Layout loser;
  std::int32_t level;
};
class ResignationTest : public MatchTest, public testing::WithParamInterface<Unfinished> {};

TEST_P(ResignationTest, CostsTheLevelOfTheLastAgreedBoardState) {
  const auto& [winner, loser, level] = GetParam();
  start();
  stake(100);
  // Both answers carry this board, so it is agreed. Ben is Red and has the loser's layout.
  bothAnswer({API_DoAllStoreState{{{"boardState", boardState(loser, winner, ben.id)}}}});
  // Ann alone now stores a board with all of Ben's pieces on the bar, and level 3. Neither may
  // raise the price.
  ann.store("boardState", boardState({{25, 15}}, {{1, 1}}, ben.id));
  ann.store("winType", 3);
  ben.toGame(Do_chose_to_lose{});
  EXPECT_EQ(verdict(), "CHOSE_TO_LOSE, Ann");
  EXPECT_EQ(wallet(ann), 5000 + 100 * level);
}

// In the first case the winner has borne nothing off, and in the second the loser has borne off
// one piece too, so both cost level 1. After that the loser has none off: a piece on the bar or on
// place 19, inside the winner's home, makes it 3, while place 18 lies just outside and makes it 2.
INSTANTIATE_TEST_SUITE_P(Positions, ResignationTest,
                         testing::Values(Unfinished{{{5, 15}}, {{25, 1}, {6, 14}}, 1},
                                         Unfinished{{{5, 14}}, {{25, 1}, {6, 13}}, 1},
                                         Unfinished{{{5, 14}}, {{25, 1}, {6, 14}}, 3},
                                         Unfinished{{{5, 14}}, {{19, 1}, {6, 14}}, 3},
                                         Unfinished{{{5, 14}}, {{18, 1}, {6, 14}}, 2}));

TEST_F(MatchTest, APlayerWhoLeavesPaysAllTheSame) {
  start();
  stake(100);
  ben.toGame(Do_disconnect{Text(std::string(60'000, '!'))});  // is refused
  EXPECT_EQ(verdict(), "DISCONNECTED, Ann");
  // The farewell is too long, yet Ben has left and pays his 100.
  EXPECT_EQ(ben.account.coins().spendable(), 4900);
  takeViolations();
}

TEST_F(MatchTest, OnePlayerAloneCannotSetTheStakes) {
  start();
  Do_agree_on alone = stakes(1000, 1000);
  // A proposal must name both players as its set, even if its content is fair.
  alone.agreeSet = {ann.id};
  EXPECT_EQ(ann.toGame(alone), Answer::AgreeSetMustContainAllPlayers);
  // The two stakes must be equal as well.
  EXPECT_EQ(ann.toGame(stakes(1, 1000)), Answer::Illegal_newStakes);
  // Between people a stored bet is just an entry. It sets the stake only against the bot, so Ben
  // loses nothing below.
  ann.store("bet", 1000);
  finish(ann, ben, 1);
  EXPECT_EQ(wallet(ben), 5000);
}

TEST_F(MatchTest, AStakeNeverFalls) {
  start();
  stake(200);
  // Refused as soon as Ann proposes it, without waiting for Ben. Proposing the same 200 again is
  // allowed and reserves nothing more.
  EXPECT_EQ(ann.toGame(stakes(100, 100)), Answer::Illegal_newStakes);
  stake(200);
  EXPECT_EQ(ann.account.coins().reserved, 200);
}

TEST_F(MatchTest, WithoutAnAgreedStakeItCountsForNobody) {
  start();
  // Naming a tournament match in an entry does not turn this into one.
  ann.store("match_string", "final");
  ben.toGame(Do_disconnect{"Bye"});
  EXPECT_EQ(ann.account.profile().wins, 0);
  EXPECT_EQ(ben.account.profile().losses, 0);
}

TEST_F(MatchTest, AStakeWhoseWinWouldNotFitAWalletIsRefused) {
  for (const WirePlayer* player : {&ann, &ben}) player->account.credit(1'500'000'000, "test");
  start();
  // Each can afford the stake, but a win would bring 1,500,005,000 + 1,200,000,000, which is more
  // than the 2,147,483,647 that 32 bits hold.
  EXPECT_EQ(ann.toGame(stakes(1'200'000'000, 1'200'000'000)), Answer::Illegal_newStakes);
}

TEST_F(MatchTest, AStakeIsAgreedHoweverLateButBeforeTheNextCallbackIsAnswered) {
  start();
  ann.toGame(stakes(100, 100));
  ann.answer();
  ann.store("key", 1);
  clock().wind(55000);
  // Ben still owes the answer to an earlier callback, so Ann's proposal is open even after 55 s.
  ben.toGame(stakes(100, 100));
  EXPECT_EQ(ann.account.coins().reserved, 100);

  ben.answer();
  bothAnswer();
  ann.toGame(stakes(200, 200));
  ann.store("key", 2);
  bothAnswer();
  // This time both have answered the callback that followed Ann's proposal. It has lapsed, Ben's
  // half finds no partner, and the stake stays at 100.
  ben.toGame(stakes(200, 200));
  EXPECT_EQ(ann.account.coins().reserved, 100);
}

TEST_F(MatchTest, AMalformedRequestIsAViolationAndIsAnswered) {
  start();
  const auto user = make<User>();  // its text form is short
  user->params.name = Text(std::string(100'000, '!'));
  Value deep = 1;
  for (int i = 0; i < 190; ++i) deep = List<Value>{deep};
  // Among these are requests of the wrong kind, an empty list, a null key, and texts that are too
  // long or no texts at all. Each must get an answer, so that its sender is not left waiting, and
  // each counts as one violation.
  const Record requests[] = {API_Transaction{},
                             Do_connect_to_room{},
                             API_DoStoreState{.revealEntries = List<RevealEntry>::make()},
                             API_DoStoreState{{{"key", 1}, {nullptr, 1}}},
                             Do_chat{.chat_line = Text(std::string(100'000, '!'))},
                             Do_chat{.chat_line = Record(user)},
                             Do_store_user_data{{{"name", deep}}, Globals->USER_DATA_KEY},
                             Do_store_user_data{nullptr, Globals->USER_DATA_KEY}};
  for (const Record& request : requests) {
    EXPECT_EQ(ann.toGame(request), Answer::IllegalParameter) << request.type().name;
  }
  EXPECT_EQ(takeViolations().size(), std::size(requests));
}

TEST_F(MatchTest, OnlyRequestsWithoutNeedAreRefusedWhenTheyAreMany) {
  start();
  bothAnswer({API_DoAllSetTurn{ann.id}});
  // Repeats a request until the first refusal and returns how many passed. That refusal is a
  // violation, which is why three calls leave three at the end.
  const auto countAllowed = [](WirePlayer& player, const Record& request) {
    int allowed = 0;
    while (player.toGame(request).isNull()) ++allowed;
    return allowed;
  };
  const API_DoStoreState entry{{{"key", 1}}};
  const Do_chat line{.chat_line = ""};
  EXPECT_EQ(countAllowed(ben, entry), SharedMatch::MOST_UNVERIFIED);
  // The entries before have already used up part of Ben's allowance of requests, so fewer lines
  // than the maximum pass.
  EXPECT_LT(countAllowed(ben, line), SharedMatch::MOST_REQUESTS);
  // One more than the maximum, but of a kind that the game needs, so none is refused.
  for (int i = 0; i <= SharedMatch::MOST_REQUESTS; ++i) {
    EXPECT_TRUE(ann.toGame(Do_agree_on{Do_clear_agreement{}}).isNull());
  }
  // Ben's entries left MOST_UNVERIFIED callbacks open. The loop settles all but one, and the last
  // takes the change of turn with it.
  for (int i = 1; i < SharedMatch::MOST_UNVERIFIED; ++i) bothAnswer();
  bothAnswer({API_DoAllSetTurn{ben.id}});
  EXPECT_EQ(countAllowed(ben, line), SharedMatch::MOST_REQUESTS) << "a new turn has begun";
  EXPECT_EQ(takeViolations().size(), 3);
}

/// They would keep a slow link busy until its player has lost by a late answer.
TEST_F(MatchTest, ManyLongLinesAreNotPassedOnButAMoveIs) {
  start();
  const Do_chat line{.chat_line = Text(std::string(40'000, '!'))};
  int heard = 0;
  // The clock stands still meanwhile, so the 100 lines of 40,000 characters arrive at one moment
  // and at most three get through.
  for (int i = 0; i < 100; ++i) heard += ann.toGame(line).isNull() ? 1 : 0;
  EXPECT_LE(heard, 3);
  // After a second the move must pass, whatever the lines before it have used up.
  clock().wind(1000);
  EXPECT_TRUE(ann.toGame(API_DoStoreState{{{"move", List<Value>{2, 3, 2, 4}}}}).isNull());
  takeViolations();
}

TEST_F(MatchTest, AStrangerCannotEnterTheGame) {
  start();
  WirePlayer eve(*server, signIn("eve").account);
  const Got_sit seat = ben.last<Got_sit>().value();
  // Even the right password does not help Eve, because the seat was given to somebody else.
  for (const Text& password : {Text(), seat.play_password}) {
    EXPECT_EQ(eve.toGame(Do_connect_to_game{.table_id = seat.table_id, .play_password = password}),
              Answer::Illegal_play_password);
  }
}

TEST_F(MatchTest, NobodyIsLedIntoAMatchOfTwoOthers) {
  const Got_sit annsSeat = ann.search();
  WirePlayer ally(*server, signIn("ally").account);
  ally.toRoom(Do_wish_to_sit{annsSeat.table_id});
  ann.toRoom(Do_allow_sit{annsSeat.table_id, ally.id});
  ally.enterGame(ally.last<Got_sit>().value());
  // The ally has entered the game but gives up the seat in the room, so that Ben's search can lead
  // him to the same table.
  ally.toRoom(Do_stand{annsSeat.table_id, ally.id});
  ben.enterGame(ben.search());
  ann.enterGame(annsSeat);
  // Ann and her ally now agree on a match without Ben, who sits there too. He must not find
  // himself in it.
  const List<std::int32_t> league{ann.id, ally.id};
  for (WirePlayer* player : {&ann, &ally}) {
    player->toGame(Do_agree_on{Do_agree_new_match{.players_user_id = league}, league});
  }
  EXPECT_FALSE(ben.last<Got_new_match>());
}

TEST_F(MatchTest, NobodyElseTakesAnInvitedFriendsSeat) {
  const Player cat = signIn("cat");
  joinContacts(cat.account);
  const Text match = std::to_string(ann.id) + "_match";
  call(annOnApi, "sendInvite",
       {{"thirdPartyId", std::to_string(cat.account.id())}, {"matchString", match}});
  const Got_sit annsSeat = ann.search(match);
  // Ben may neither take the free seat nor open a second table for the same match. Cat's search
  // below still finds Ann's table.
  EXPECT_EQ(ben.toRoom(Do_wish_to_sit{annsSeat.table_id}), Answer::IllegalSitter);
  EXPECT_EQ(ben.toRoom(Do_open{.max_users = 2, .extra_table_info = TableInfo{.autoMatch = match}}),
            Answer::IllegalSitter);
  EXPECT_EQ(WirePlayer(*server, cat.account).search(match).table_id, annsSeat.table_id);
}

TEST_F(MatchTest, WhoAcceptsAnInvitationPlaysTheFriendWhoWasShown) {
  const Player cat = signIn("cat");
  const Player eve = signIn("eve");
  joinContacts(cat.account);
  const auto invite = [&](const Player& inviter, const char* match) {
    call(inviter, "sendInvite",
         {{"thirdPartyId", std::to_string(cat.account.id())}, {"matchString", match}});
    // Gives the two invitations different times, so that their order is certain.
    clock().wind(1);
  };
  invite(annOnApi, "anns");
  EXPECT_EQ(call(cat, "getInvites")["invitor"], Value(ann.id));
  invite(eve, "eves");
  // Eve's invitation is the newer one, but Cat was shown Ann's. Accepting must answer the one that
  // was shown and leave Eve's waiting.
  const Value reply = call(cat, "acceptDeclineInvite", {{"accept", true}});
  EXPECT_EQ(reply["events"]["upd_inv_status"]["match_string"], Value("anns"));
  EXPECT_EQ(call(cat, "getInvites")["invitor"], Value(eve.account.id()));
}

TEST_F(MatchTest, EachPlayerWhomAMadeUpOneInvitesGetsATable) {
  std::set<std::int32_t> tables;
  for (const char* name : {"ann", "ben"}) {
    const Player invited = signIn(name);
    get("/invite?from=101&user=" + std::to_string(invited.account.id()));
    // Each invited player gets a match string of her own. A shared one would not let both open a
    // table.
    const auto match = call(invited, "getInvites")["matchString"].as<Text>();
    WirePlayer& player = invited.account.id() == ann.id ? ann : ben;
    const TableInfo info{.autoMatch = match};
    EXPECT_TRUE(player.toRoom(Do_open{.max_users = 2, .extra_table_info = info}).isNull());
    tables.insert(player.last<Got_sit>()->table_id);
  }
  EXPECT_EQ(tables.size(), 2);
}

TEST_F(MatchTest, OnlyTheOwnSignatureOpensASession) {
  const auto md5 = call(annOnApi, "getConfig")["config"]["extra_args"]["md5"].as<Text>();
  EXPECT_TRUE(server->books->admits({.userId = ann.id, .md5 = md5}));
  // The signature is bound to the user id: Ann's does not open a session for Ben.
  EXPECT_FALSE(server->books->admits({.userId = ben.id, .md5 = md5}));
}

// Time.

TEST_F(MatchTest, TheMoversTimeStandsStillWhileTheOpponentOwesAnAnswer) {
  start();
  bothAnswer({API_DoAllSetTurn{ann.id}});
  // Ann has used 25 s when she rolls. The 50 s that Ben then takes to answer do not count, and 14
  // s more make 39. At 41 s she has lost, so the 30 s of a move carry an allowance of about 10.
  clock().wind(25000);
  ann.store("roll", 1);
  ann.answer();
  clock().wind(50000);
  ben.answer();
  clock().wind(14000);
  EXPECT_FALSE(isOver());
  clock().wind(2000);
  EXPECT_EQ(verdict(), "MOVE_TIMEOUT, Ben");
}

TEST_F(MatchTest, ACallbackThatIsNeverAnsweredLosesAlsoBeforeTheFirstTurn) {
  start();
  ann.answer({API_DoAllSetTurn{ann.id}});
  // Ann has answered the first callback and Ben has not. No turn has been set yet, but he loses
  // all the same.
  clock().wind(SharedMatch::ANSWER_TIME + 100);
  EXPECT_EQ(verdict(), "MOVE_TIMEOUT, Ann");
}

TEST_F(MatchTest, ManyCallbacksLeaveNoMoreTimeThanTwoLostLinksNeed) {
  start();
  bothAnswer({API_DoAllSetTurn{ann.id}});
  // Raises ten callbacks at once, and Ann answers hers immediately. Ben then answers one each 55
  // s, which would be in time for each alone. At 110 s he is still in, and at 121 s he has lost
  // with eight unanswered.
  for (int i = 0; i < 10; ++i) ben.store("key", 1);
  for (int i = 0; i < 10; ++i) ann.answer();
  for (int i = 0; i < 2; ++i) {
    clock().wind(55000);
    EXPECT_FALSE(isOver());
    ben.answer();
  }
  clock().wind(11000);
  EXPECT_EQ(verdict(), "MOVE_TIMEOUT, Ann");
}

TEST_F(MatchTest, AnOverdrawnMatchClockStillRuns) {
  start(20);
  bothAnswer({API_DoAllSetTurn{ann.id}});
  // Overdraws the 20 s of the match clock by 5, which the allowance still covers. The turn then
  // goes to Ben and back without the clock being reset, and 6 s more, 31 in all, end the match.
  clock().wind(25000);
  for (const std::int32_t next : {ben.id, ann.id}) {
    ann.store("move", 1);
    bothAnswer({API_DoAllSetTurn{next}});
  }
  clock().wind(6000);
  EXPECT_EQ(verdict(), "MATCH_TIMEOUT, Ben");
}

// Tables.

TEST_F(MatchTest, NobodyIsSeatedWithAnOwnerWhoHasNoLinkOrPlaysElsewhere) {
  const std::int32_t annsTable = ann.search().table_id;
  // Ann's table stays open without her link, but Ben is not sent there and opens his own.
  ann.loseLink();
  const std::int32_t bensTable = ben.search().table_id;
  EXPECT_NE(bensTable, annsTable);
  // Entering a game closes the table he owns in the room, so nobody can join an owner who is busy.
  ben.enterGame();
  EXPECT_EQ(ben.last<Got_closed>()->table_id, bensTable);
}

TEST_F(MatchTest, OnlyItsPlayersMarkATableAndOnlyWhoDidCanTakeTheMarkAway) {
  const std::int32_t table = ann.search().table_id;
  const Value marks[] = {{}, List<Value>{"CONN"}, {}};
  // Ben does not sit at the table yet, so Ann hears of none of these marks.
  for (const Value& mark : marks) ben.toRoom(Do_store_table_info{table, mark});
  EXPECT_FALSE(ann.last<Got_stored_table_info>());
  ben.search();
  // He sits there now but has set no mark, so there is none for him to take away.
  ben.toRoom(Do_store_table_info{table, {}});
  EXPECT_FALSE(ann.last<Got_stored_table_info>());
  for (const Value& mark : {marks[1], marks[2]}) {
    ben.toRoom(Do_store_table_info{table, mark});
    EXPECT_EQ(ann.last<Got_stored_table_info>().value().table_user_info, mark);
  }
}

TEST_F(MatchTest, ATableForAnyOtherNumberThanTwoCatchesNoSeeker) {
  for (const std::int32_t seats : {0, 3}) {
    const TableInfo info{.autoMatch = TableInfo::RANDOM};
    EXPECT_EQ(ann.toRoom(Do_open{.max_users = seats, .extra_table_info = info}),
              Answer::IllegalParameter);
  }
  // Ben becomes the owner of a new table, which shows that neither refused table was left open for
  // seekers.
  EXPECT_TRUE(ben.search().is_owner);
}

// Against the bot.

TEST_F(MatchTest, ABotMatchSettlesByItsLastBetAndReservesNothing) {
  const Value bot = startAgainstBot();
  ann.store("bet", 100);
  // The later bet replaces the earlier one, and neither is reserved.
  ann.store("bet", 200);
  EXPECT_EQ(ann.account.coins().reserved, 0);
  // The bot has borne off one piece and Ann none. Her pieces stand outside its home, so giving up
  // costs level 2: 200 * 2 = 400.
  const Dict gammon = boardState({{5, 14}}, {{7, 15}}, bot["user_id"].as<std::int32_t>());
  ann.answer({API_DoAllStoreState{{{"boardState", gammon}}}});
  ann.toGame(Do_chose_to_lose{});
  EXPECT_EQ(ann.result()["delta"], -400);
  EXPECT_EQ(wallet(ann), 4600);
}

TEST_F(MatchTest, ABotThatOverrunsItsTurnCancelsTheMatch) {
  startAgainstBot();
  // Gives the bot 60 s for its turn. At 69 s the match still runs, and at 71 s it is cancelled, so
  // Ann keeps her coins despite the bet.
  ann.answer({API_DoAllSetTurn{BOT, 60000}});
  ann.store("bet", 100);
  ann.answer();
  clock().wind(69000);
  EXPECT_FALSE(isOver());
  clock().wind(2000);
  EXPECT_EQ(verdict(), "HACKER_IN_SET_TURN");
  EXPECT_EQ(wallet(ann), 5000);
}

TEST_F(MatchTest, AnOrderlyStopCostsThePlayerWhoHasLeftTheBot) {
  startAgainstBot();
  ann.store("bet", 100);
  // Ann is still linked, so the stop does not cost her the match. Once her link is lost, the next
  // stop does.
  server->rooms->stop();
  EXPECT_FALSE(isOver());
  ann.loseLink();
  server->rooms->stop();
  EXPECT_EQ(wallet(ann), 4900);
}

TEST_F(MatchTest, SigningInAgainEndsOnlyAMatchForCoinsThatWasLeftToTheBot) {
  // Signs Ann in again from the device "ann" and tells whether her match has survived. Each step
  // below leaves one different reason for it to go on, until none is left.
  const auto playsOn = [this] {
    signIn("ann");
    clock().wind(1000);
    return server->rooms->isPlaying(ann.id);
  };
  startAgainstBot();
  ann.store("bet", 100);
  EXPECT_TRUE(playsOn()) << "the match is being played";
  ann.loseLink();
  // The saved device is not the one that signs in, so the match is still the tablet's to resume.
  ann.account.save(LastDevice{.id = "tablet"});
  EXPECT_TRUE(playsOn()) << "the match can be resumed on the tablet";
  ann.store("bet", 0);
  EXPECT_TRUE(playsOn()) << "the match is a tournament's";
  ann.store("bet", 100);
  EXPECT_FALSE(playsOn());
  EXPECT_EQ(wallet(ann), 4900);
}

TEST_F(MatchTest, SigningInAgainDoesNotEndAMatchBetweenPeople) {
  start();
  stake(100);
  ben.loseLink();
  signIn("ben");
  clock().wind(1000);
  EXPECT_TRUE(server->rooms->isPlaying(ben.id));
}

TEST_F(MatchTest, TheResultLeavesOutTheBonusesThatAreAnnouncedAfterIt) {
  expectFriend(ann.account, ben.id, "friends");
  // Puts Ben one point below the 150 he needs for the next level, so that this win also brings him
  // a level bonus.
  ben.account.addXp(149);
  start();
  stake(100);
  finish(ben, ann, 1);
  // The result shows the stake alone, while the wallet already holds 500 more for the invited
  // friend.
  EXPECT_EQ(ann.result()["wallet_balance"], 4900);
  EXPECT_EQ(wallet(ann), 5400);
  EXPECT_EQ(ben.result()["wallet_balance"], 5100);
  EXPECT_GT(wallet(ben), 5100);
}

TEST_F(MatchTest, ATournamentMatchPaysNothingAndIsThatOfItsTable) {
  std::optional<MatchOutcome> reported;
  server->books->onTournamentMatch = {server, [&](const MatchOutcome& each) { reported = each; }};
  server->rooms->tournamentPlayers = [this](const Text& matchString) {
    return matchString == "final" ? ids : List<std::int32_t>();
  };
  start(0, "final");
  // An entry cannot rename the match. The name reported below is the one that the table was opened
  // with.
  ann.store("match_string", "void");
  ann.toGame(Do_chose_to_lose{});
  EXPECT_EQ(ben.result()["delta"], 0);
  EXPECT_EQ(ben.result()["is_don"], false);
  EXPECT_EQ(reported.value().matchString, "final");
  EXPECT_EQ(reported->winnerId, ben.id);
}

TEST_F(MatchTest, OnlyItsPlayersSitAtTheTableOfATournamentMatch) {
  // Makes each match string that of a tournament match between Ann and Ben, so Eve may neither
  // open a table for it nor sit down at one.
  server->rooms->tournamentPlayers = [this](const Text&) { return ids; };
  const std::int32_t table = ann.search("final").table_id;
  WirePlayer eve(*server, signIn("eve").account);
  const TableInfo info{.autoMatch = "final"};
  EXPECT_EQ(eve.toRoom(Do_open{.max_users = 2, .extra_table_info = info}), Answer::IllegalSitter);
  EXPECT_EQ(eve.toRoom(Do_wish_to_sit{table}), Answer::IllegalSitter);
  EXPECT_EQ(ben.search("final").table_id, table);
}

/// Random moves of both sides until one has won.
struct RandomMatch {
  explicit RandomMatch(std::int32_t diceSeed, bool isFirstMatch = false) {
    const auto board = make<BackGammonBoard>(OpeningType::Original, [=] { return isFirstMatch; });
    // The turn is finished before the result is tested again, so the winning turn is among the
    // stored moves.
    for (board->load(diceSeed); !board->getGameResult().isWin(); board->finishedMove()) {
      const List<std::int32_t> columns = TurnTrial::randomTurn(*board);
      // Keeps the columns in the order they are chosen, which is the form in which a move is
      // stored at the server.
      moves.emplace_back(board->getCurrColor(),
                         List<Value>(std::vector<Value>(columns.begin(), columns.end())));
      for (const std::int32_t column : columns) board->chooseCell(board->getCell2(column));
    }
    result = board->getGameResult();
  }
  std::vector<std::pair<PlayerColor, Value>> moves;
  GameResult result;
};

/// What may come between the winning move and the answers to it.
struct Interruption {
  const char* name;
  // A plain function pointer, so the cases cannot capture anything and get what they need as
  // arguments.
  void (*happens)(Backend& server, WirePlayer& winner, WirePlayer& loser);
};
class WonMatchTest : public MatchTest, public testing::WithParamInterface<Interruption> {};

TEST_P(WonMatchTest, StaysWonBeforeTheGamesHaveAnsweredTheLastMove) {
  start();
  stake(100);
  bothAnswer({API_DoAllRequestRandomState{"seed"}});
  // The server draws the seed. Moves that were made with other dice would not be borne out by its
  // own board.
  const auto seed = ann.last<API_GotStateChanged>()->serverEntries.first().value.as<std::int32_t>();
  // The seed fixes the dice but not the random moves, so playing again gives other results until
  // White wins at level 2.
  RandomMatch match(seed);
  while (match.result.white_price != 2) match = RandomMatch(seed);
  const auto store = [this](const auto& turn) {
    WirePlayer& player = turn.first.isWhite() ? ann : ben;
    player.toGame(API_DoStoreState{{{"offerDouble", 2, true}}});  // the other could not read it
    player.store("move", turn.second);
  };
  store(match.moves.front());  // may come before the games have named the one who begins
  bothAnswer({API_DoAllSetTurn{ann.id}});
  // Answering the change of turn also settles the previous move. The answers to the last move are
  // left out, and so the match is not over yet.
  for (const auto& turn : match.moves | std::views::drop(1)) {
    bothAnswer({API_DoAllSetTurn{turn.first.isWhite() ? ann.id : ben.id}});
    store(turn);
  }
  EXPECT_FALSE(isOver());
  GetParam().happens(*server, ann, ben);
  EXPECT_EQ(verdict(), "NORMAL_FINISH, Ann");
  // Leaving, giving up or running out of time after the winning move changes nothing: 100 * 2 go
  // to Ann.
  EXPECT_EQ(wallet(ann), 5200);
  EXPECT_EQ(ben.account.coins().spendable(), 4800);
  takeViolations();
}

// The names become part of the test names, where gtest accepts letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(
    Interruptions, WonMatchTest,
    testing::Values(
        Interruption{"TheWinnerLeaves",
                     [](auto&, auto& winner, auto&) { winner.toGame(Do_disconnect{"Bye"}); }},
        Interruption{"TheLoserLeaves",
                     [](auto&, auto&, auto& loser) { loser.toGame(Do_disconnect{"Bye"}); }},
        Interruption{"TheWinnerIsTiredOfWaiting",
                     [](auto&, auto& winner, auto&) { winner.toGame(Do_chose_to_lose{}); }},
        Interruption{"TheWinnersTimeRunsOut",
                     [](auto& server, auto& winner, auto&) { server.rooms->timeOut(winner.id); }}),
    [](const auto& test) { return std::string(test.param.name); });

/// Ann plays White against the bot for 100 coins, and stores what she likes.
class ClaimTest : public MatchTest {
 protected:
  // Can be called again after a match has ended. The seed must be known before moves are made up,
  // and the bet is stored last.
  void begin(std::int32_t secondsPerMatch = 0) {
    startAgainstBot(secondsPerMatch);
    ann.answer({API_DoAllRequestRandomState{"seed"}});
    seed = ann.last<API_GotStateChanged>()->serverEntries.first().value.as<std::int32_t>();
    ann.answer({API_DoAllSetTurn{ann.id}});
    ann.store("bet", 100);
  }
  /// Stores random moves for both sides until one has won.
  GameResult playOut(std::int32_t diceSeed, bool isFirstMatch = false) {
    // Ann stores the bot's moves too. The dice are the caller's choice, so a test can also play
    // with a seed that is not the server's.
    const RandomMatch match(diceSeed, isFirstMatch);
    for (const auto& [mover, move] : match.moves) ann.store("move", move);
    return match.result;
  }
  /// Ends the match as a backgammon, and returns the coins that it brings.
  std::int32_t claim(bool isWin = true) {
    // The claimed level is 3 whatever has happened. A test that gets another amount thereby shows
    // that the server did not take her word for it.
    const std::int32_t share = isWin ? 100 : 0;
    ann.answer(
        {API_DoAllStoreState{{{"winType", 3}}}, API_DoAllEndMatch{{{ann.id, share, share}}}});
    return ann.result()["delta"].as<std::int32_t>();
  }

  std::int32_t seed = 0;
};

TEST_F(ClaimTest, APlayedMatchPaysByTheEnginesWinnerAndLevel) {
  std::set<bool> winners;
  for (int match = 0; match < 12; ++match) {
    begin();
    const GameResult result = playOut(seed, match % 2 == 0);
    const bool hasWon = result.winningColor().isWhite();
    winners.insert(hasWon);
    // Ann tells the truth except in each third match, if she has lost it. There she claims a win,
    // which must cost her coins and leave one violation.
    if (hasWon || match % 3 > 0) {
      EXPECT_EQ(claim(hasWon), 100 * result.white_price);
    } else {
      EXPECT_LT(claim(), 0);
      EXPECT_EQ(takeViolations().size(), 1);
    }
  }
  // Makes sure that wins and losses have both been tried.
  EXPECT_EQ(winners.size(), 2);
}

TEST_F(ClaimTest, APlayedMatchPaysTheSameWhenNobodyClaimsIt) {
  for (int match = 0; match < 6; ++match) {
    begin();
    const GameResult result = playOut(seed);
    // Ann runs out of time after the last move, yet the moves decide: a match that she has won is
    // still paid to her.
    server->rooms->timeOut(ann.id);
    EXPECT_EQ(ann.result()["delta"], 100 * result.white_price);
  }
}

TEST_F(ClaimTest, AWinThatTheEntriesDoNotBearOutLoses) {
  const std::pair<const char*, std::function<void()>> cheats[] = {
      {"no moves", [] {}},
      {"a rejection without an offer", [&] { ann.store("reject", "rejectDouble"); }},
      {"a time-out without a clock", [&] { ann.store("botLose", "matchTimeout"); }},
      {"her own dice", [&] {
         // Storing a seed does not replace the server's, so these moves do not fit its dice.
         ann.store("seed", 7);
         playOut(7);
       }}};
  for (const auto& [name, cheat] : cheats) {
    SCOPED_TRACE(name);
    begin();
    cheat();
    // The unproven win of level 3 turns into a loss of level 1.
    EXPECT_EQ(claim(), -100);
    EXPECT_EQ(verdict(), "FOUND_HACKER");
    EXPECT_THAT(takeViolations(), testing::ElementsAre(testing::HasSubstr("do not bear out")));
  }
}

TEST_F(ClaimTest, ARejectedDoubleWinsOnceABetWithinTheLocationsMaximum) {
  begin();
  ann.store("bet", 1000000);
  ann.store("offerDouble", 2);
  ann.store("reject", "rejectDouble");
  // The bet of 1,000,000 is cut to the maximum of the location. It is paid once, neither doubled
  // by the rejected offer nor tripled by the claimed level.
  EXPECT_EQ(claim(), server->config->findLocation(1)->max_bet);
}

TEST_F(ClaimTest, TheBotsMatchClockWinsTheMatchButNoCoins) {
  // The match needs a clock here, because without one the same entry counts as a false claim.
  begin(600);
  ann.store("botLose", "matchTimeout");
  EXPECT_EQ(claim(), 0);
  EXPECT_EQ(verdict(), "NORMAL_FINISH, Ann");
}

// After the match.

TEST_F(MatchTest, DoubleOrNothingDoublesItsStakeUntilADrawIsLost) {
  start();
  stake(100);
  finish(ann, ben, 2);
  const auto draw = [&](const Value& id) {
    return call(annOnApi, "doubleOrNothing", {{"matchId", id}});
  };
  EXPECT_EQ(draw("another")["status"], "error");

  const Value matchId = ann.result()["match_id"];
  // Ann has won 100 * 2 and had 100 at stake, which makes 300. Taken from her 5200 they leave
  // 4900, and a won draw pays back double: 4900 + 600 = 5500. The next draw is for 600 and starts
  // from 4900 again.
  std::int32_t atStake = 300;
  Value reply = draw(matchId);
  for (; reply["result"] == Value(true); reply = draw(matchId)) {
    EXPECT_EQ(reply["coins"]["wallet"], 4900 + 2 * atStake);
    atStake *= 2;
  }
  EXPECT_EQ(reply["bets"], atStake);
  EXPECT_LT(reply["recoup"]["new_price"].as<double>(), reply["recoup"]["old_price"].as<double>());
  // A lost draw ends the offer for this match.
  EXPECT_EQ(draw(matchId)["status"], "error");
  EXPECT_EQ(wallet(ann), 4900);
}

TEST_F(MatchTest, DoubleOrNothingOutlivesARematchThatIsLeftBeforeItsStakeIsAgreed) {
  start();
  stake(100);
  finish(ann, ben, 1);
  const Value matchId = ann.result()["match_id"];
  const Do_agree_new_match offer{.players_user_id = ids, .seconds_per_move = 30};
  for (WirePlayer* player : {&ann, &ben}) player->toGame(Do_agree_on{offer, ids});
  // The rematch ends before a stake is agreed. It gives Ben a result with a new id, but Ann's
  // offer from the match before remains: 100 won and 100 staked make 200.
  ann.toGame(Do_disconnect{""});
  EXPECT_NE(ben.result()["match_id"], matchId);
  EXPECT_EQ(call(annOnApi, "doubleOrNothing", {{"matchId", matchId}})["bets"], 200);
}

TEST_F(MatchTest, AFreeMatchIsGivenOnceAtAnOpenLocation) {
  ann.account.debit(4970, "test");
  const auto coinsAfterAsking = [&](std::int32_t location) {
    call(annOnApi, "tryGiveFreeMatch", {{"location", location}});
    return wallet(ann);
  };
  // Location 3 is not open to Ann, so her 30 coins stay as they are.
  EXPECT_EQ(coinsAfterAsking(3), 30);
  // Her coins are filled up to 100, not raised by 100, which would make 130.
  EXPECT_EQ(coinsAfterAsking(1), 100);
  ann.account.debit(100, "test");
  // The gift has been used, so an empty wallet stays empty.
  EXPECT_EQ(coinsAfterAsking(1), 0);
}

}  // namespace
}  // namespace bg::local
