/*
 * Tests GameMain, which sits between the room's channel, the screens and the game. Server
 * callbacks go in through gotServerCallback and reach the game one after another, and the game's
 * transactions come out at the channel. Room plays both channel and screens and records what it is
 * given, while RecordingGame records what the game hears. The fixture registers the game in its
 * constructor; startMatch begins a match and empties the records. During a review of earlier moves
 * the game gets history replayed, and its answers stay away from the channel.
 */
#include "room/game/game_main.h"

#include "framework/t.h"
#include "protocol/catalogue.h"
#include "room/game/client_game_api.h"
#include "room/game/static_graphics.h"
#include "runtime/display/stage.h"
#include "tests/support/config_test.h"

#include <functional>

namespace bg {
namespace {

constexpr std::int32_t MY_ID = 7;
constexpr std::int32_t OPPONENT_ID = 8;
using Lines = std::vector<std::string>;

/// Stands in for the channel and the screens.
class Room final : public Object, public Channel, public RoomDisplay {
 public:
  void send(const Record& message) override { sent.push_back(message); }
  std::int32_t passDisplayMessage(EnumMessage message, const Record&) override {
    heard.emplace_back(message.name());
    return 1;
  }
  void closeMessage(std::int32_t) override {}
  void closeAllMessages() override {}
  void passToRoomGraphics(const Record& event) override {
    if (event.is<GotMoveNum>()) {
      const auto& number = event.as<GotMoveNum>();
      heard.push_back(std::to_string(number.current_move_num) + " of " +
                      std::to_string(number.total_moves_num));
    } else if (event.is<GotDisableOffers>()) {
      heard.push_back(event.as<GotDisableOffers>().is_enabled ? "offers" : "no offers");
    } else {
      heard.emplace_back(event.type().name);
    }
    // Called after the event is recorded, so a test can call back into GameMain from within the
    // display call.
    onEvent(event);
  }
  template <class Kept>
  static Kept take(Kept& kept) {
    // Returns the content and leaves the container empty, so that the next check sees just newer
    // lines.
    return std::exchange(kept, {});
  }

  std::vector<Record> sent;
  Lines heard;
  std::function<void(const Record&)> onEvent = [](const Record&) {};
};

class RecordingGame final : public ClientGameAPI {
 public:
  RecordingGame() : ClientGameAPI(&World::current().stage()) {}

  void gotCustomInfo(const API_GotCustomInfo& info) override {
    std::string text;
    for (const auto& [key, value] : info.infoEntries) {
      // Cuts the key after its first underscore: CONTAINER_canBet becomes canBet. Without an
      // underscore find gives npos, npos + 1 wraps to 0, and the whole key is kept.
      text += (text.empty() ? "" : " ") + key.substr(key.find('_') + 1) + "=" +
              QDRJSON::stringify(value);
    }
    heard.push_back(text);
    // Keeps this callback open until a test ends the animation "hold".
    if (isHolding) animationStarted("hold");
  }
  void gotUserInfo(const API_GotUserInfo& user) override {
    heard.push_back("user " + std::to_string(user.userId));
  }
  void gotUserDisconnected(const API_GotUserDisconnected& user) override {
    heard.push_back("no user " + std::to_string(user.userId));
  }
  void gotMatchStarted(const API_GotMatchStarted& match) override {
    std::string text = "start " + std::to_string(match.msgNum);
    for (const ServerEntry& entry : match.serverEntries) text += " " + entry.key.as<Text>();
    heard.push_back(text);
    react();
  }
  void gotStateChanged(const API_GotStateChanged& change) override {
    heard.push_back("change " + change.serverEntries.first().key.as<Text>());
    react();
  }
  void gotMatchEnded(const API_GotMatchEnded& match) override {
    heard.push_back("end " + std::to_string(match.msgNum));
    react();
  }

  Lines heard;
  std::function<void()> react = [] {};
  bool isHolding = false;
};

class MatchContainer : public ConfigTest {
 protected:
  MatchContainer() {
    load(R"({"league_stage_id":"7","extra_args":{"user_id":7}})");
    game_->send(API_DoRegisterOnServer{});
    // The opponent's 50 is the smaller amount, which sets the limit in the betting test.
    User::staticGet(MY_ID)->setTokensInLeague(100);
    User::staticGet(OPPONENT_ID)->setTokensInLeague(50);
  }
  ~MatchContainer() override { gameMain_->iOS_Reset(); }

  void startMatch(const List<HistoryEntry>& history = {}) {
    // The start has number 1 and msgNum_ begins at 1 too, so the first change or finish after it
    // gets 2.
    gameMain_->gotServerCallback(Got_new_match{
        .seconds_per_move = 30,
        .allPlayers = List<Got_stored_user_data>::make(),
        .history = history,
        .startedMsg = API_GotMatchStarted{1, {MY_ID, OPPONENT_ID}, none_, {{"old"}}}});
    room_->sent.clear();
    room_->heard.clear();
    game_->heard.clear();
  }
  void change(const char* key) {
    gameMain_->gotServerCallback(API_GotStateChanged{++msgNum_, {{key, 1}}});
  }
  void finish(const List<std::int32_t>& userIds) {
    Got_match_over_info info{.msgNum = ++msgNum_,
                             .finishedPlayers = List<ContainerMatchOver>::make()};
    for (const std::int32_t userId : userIds) info.finishedPlayers.add({.playerId = userId});
    gameMain_->gotServerCallback(info);
  }
  /// Three moves, each with one store: positions 0 to 4.
  static List<HistoryEntry> history() {
    const auto store = [](const char* key, std::int32_t time) {
      return HistoryEntry{API_GotStateChanged{0, {{key, 1}}}, time};
    };
    // Times are in milliseconds. Position 1 lies before store "a", 2 after it, and 3 is the
    // present with all three stores.
    return {{Got_set_move{}, 0}, store("a", 2000),       {Got_set_move{}, 2000},
            store("b", 3000),    {Got_set_move{}, 5000}, store("c", 6000)};
  }

  Ref<Room> room_ = make<Room>();
  // room_ serves as both channel and display. gameMain_ is built from it, so room_ must stay
  // declared first.
  Ref<GameMain> gameMain_ = make<GameMain>(room_, room_);
  Ref<RecordingGame> game_ = make<RecordingGame>();
  const List<std::int32_t> none_ = List<std::int32_t>::make();
  std::int32_t msgNum_ = 1;
};

TEST_F(MatchContainer, DropsWhatFollowsTheOwnEnd) {
  // Ending the match for the opponent alone leaves the later turn request in, which makes 3
  // messages. With MY_ID among the finished the turn request is dropped, and 2 remain.
  const struct {
    List<PlayerMatchOver> finished;
    std::size_t sent;
  } cases[] = {{{{OPPONENT_ID, 0, 0}}, 3}, {{{OPPONENT_ID, 0, 0}, {MY_ID, 100, 100}}, 2}};
  startMatch();
  for (const auto& [finished, sent] : cases) {
    game_->react = [&, finished = finished] {
      game_->send(API_DoAllStoreState{{{"winType", 1}}});
      game_->send(API_DoAllEndMatch{finished});
      game_->send(API_DoAllSetTurn{MY_ID});
    };
    change("move");
    const auto& transaction = room_->sent.back().as<API_Transaction>();
    EXPECT_EQ(transaction.messages.size(), sent);
    EXPECT_TRUE(transaction.messages[1].is<API_DoAllEndMatch>());
  }
}

TEST_F(MatchContainer, PassesOneCallbackAtATime) {
  startMatch();
  // The animation keeps callback "a" open, so what arrives next must queue.
  game_->react = [&] { game_->animationStarted("move"); };
  change("a");
  change("b");
  gameMain_->gotServerCallback(Got_stakes_changed{.pot = Stake::empty()});
  gameMain_->gotServerCallback(Got_directly_to_game{Got_room_closed{}});
  gameMain_->gotServerCallback(Got_directly_to_game{});
  change("c");
  EXPECT_EQ(game_->heard, Lines{"change a"});
  EXPECT_TRUE(room_->sent.empty());
  game_->react = [] {};
  game_->animationEnded("move");
  EXPECT_EQ(game_->heard, (Lines{"change a", "change b", "stakePot=\"\" canBet=true", "change c"}));
  // One transaction each for "a", "b" and "c"; the answer to the custom info is not sent to the
  // channel.
  EXPECT_EQ(room_->sent.size(), 3U);
}

TEST_F(MatchContainer, LeavesOutEntriesOfAMatchThatOthersPlay) {
  change("theirs");
  startMatch();
  change("own");
  EXPECT_EQ(game_->heard, Lines{"change own"});
}

TEST_F(MatchContainer, TellsTheScreensWhenTheEndHasBeenShown) {
  startMatch();
  game_->react = [&] { game_->animationStarted("end"); };
  finish({MY_ID, OPPONENT_ID});
  EXPECT_EQ(room_->heard, Lines{});
  // The match counts as over as soon as its end has arrived, while the screens are told after the
  // animation.
  EXPECT_FALSE(StaticGraphics->isGameInProgress());
  // The screens may answer at once, and the game may take its time over that.
  game_->isHolding = true;
  room_->onEvent = [&](const Record&) { gameMain_->doChatIsInFocus(true); };
  game_->animationEnded("end");
  EXPECT_EQ(room_->heard, Lines{"GotMatchOverAnimationsFinished"});
  EXPECT_EQ(room_->sent.size(), 1U);
  // Affects later infos. The first one is still held by its animation, so the info with false has
  // to wait until "hold" ends.
  game_->isHolding = false;
  gameMain_->doChatIsInFocus(false);
  EXPECT_EQ(game_->heard, (Lines{"end 2", "isFocusInChat=true"}));
  game_->animationEnded("hold");
  EXPECT_EQ(game_->heard.back(), "isFocusInChat=false");
}

TEST_F(MatchContainer, TellsTheGameWhetherItMayBet) {
  const auto canBet = [] { return T::custom("CONTAINER_canBet", false).as<bool>(); };
  const auto changePot = [&](std::int32_t coins) {
    gameMain_->gotServerCallback(Got_stakes_changed{.pot = Stake::createStakeFromTokens(coins)});
    return canBet();
  };
  startMatch();
  EXPECT_TRUE(canBet());
  EXPECT_TRUE(changePot(49));
  // The pot must stay below the 50 tokens of the poorer player: 49 passes, 50 does not.
  EXPECT_FALSE(changePot(50));
  finish({OPPONENT_ID});
  // With the opponent finished even a pot of 1 allows no bet, and finishing the same player twice
  // is an error.
  EXPECT_FALSE(changePot(1));
  EXPECT_THROW(finish({OPPONENT_ID}), Error);
}

TEST_F(MatchContainer, SendsOffersThatFit) {
  const Do_agree_new_match newMatch{.players_user_id = {OPPONENT_ID, MY_ID}};
  const Do_agree_on_stakes stakes{};
  // Stakes can be offered during a match and a new match outside one; the offer that does not fit
  // is dropped without an error.
  gameMain_->doSendOffer(stakes);
  gameMain_->doSendOffer(newMatch);
  ASSERT_EQ(room_->sent.size(), 1U);
  EXPECT_EQ(room_->sent[0].as<Do_agree_on>().agreeSet.items(), (std::vector{OPPONENT_ID, MY_ID}));
  gameMain_->gotServerCallback(
      Got_agreement_change{.lastUser = MY_ID, .waitingForUsers = {OPPONENT_ID}});
  startMatch();
  gameMain_->doSendOffer(newMatch);
  EXPECT_TRUE(room_->sent.empty());
  gameMain_->doSendOffer(stakes);
  ASSERT_EQ(room_->sent.size(), 1U);
  EXPECT_EQ(room_->sent[0].as<Do_agree_on>().agreeSet.items(), (std::vector{MY_ID, OPPONENT_ID}));
  EXPECT_EQ(Room::take(room_->heard), Lines{"no offers"});

  const Got_agreement_change rejected{stakes, {}, OPPONENT_ID, none_, {MY_ID}};
  gameMain_->gotServerCallback(rejected);
  // The second rejection restarts the wait: the offers return 25000 ms after it, which is 45000 ms
  // after the first.
  clock().wind(20000);
  gameMain_->gotServerCallback(rejected);
  clock().wind(24999);
  EXPECT_EQ(room_->heard, Lines{});
  clock().wind(1);
  EXPECT_EQ(Room::take(room_->heard), Lines{"offers"});
  gameMain_->gotServerCallback(rejected);
  // An agreement that waits for nobody brings the offers back at once.
  gameMain_->gotServerCallback(Got_agreement_change{.lastUser = MY_ID, .waitingForUsers = none_});
  EXPECT_EQ(room_->heard, (Lines{"no offers", "offers"}));
}

TEST_F(MatchContainer, TellsTheGameOfEachUserOnce) {
  const Ref<User> user = User::staticGet(9);
  for (const EnumChangeType type : {EnumChangeType::ADDED, EnumChangeType::UPDATED,
                                    EnumChangeType::REMOVED, EnumChangeType::REMOVED}) {
    gameMain_->gotUserChanged({user, type});
  }
  // The update adds no line, while each of the two removals does.
  EXPECT_EQ(game_->heard, (Lines{"user 9", "no user 9", "no user 9"}));
}

TEST_F(MatchContainer, ReviewsEarlierMoves) {
  startMatch(history());
  // Answers starts and changes with a move, to show that nothing sent during a review reaches the
  // channel.
  game_->react = [&] {
    if (!game_->heard.back().starts_with("end")) game_->send(API_DoAllSetMove{});
  };
  // Going back is done by a restart, not by undoing changes: the game gets an end with -111 and a
  // start with -333, here without entries because position 1 precedes store "a".
  gameMain_->doJumpToMove(1);
  EXPECT_EQ(Room::take(game_->heard),
            (Lines{"end -111", "isInReview=true", "isBack=true", "start -333"}));
  game_->send(API_DoStoreState{{{"key", 1}}});
  // One step forward needs no restart: the game gets the stored change alone.
  gameMain_->doJumpToMove(2);
  EXPECT_EQ(Room::take(game_->heard), Lines{"change a"});
  EXPECT_TRUE(room_->sent.empty());

  gameMain_->doJumpToMove(3);  // the last one that the screens know is the present
  // Back in the present the game is restarted with all three stores, and isInReview turns false
  // last, after the start.
  EXPECT_EQ(Room::take(game_->heard),
            (Lines{"end -111", "isBack=false", "start -333 a b c", "isInReview=false"}));
  EXPECT_EQ(room_->heard, (Lines{"1 of 4", "2 of 4", "3 of 4"}));
  EXPECT_TRUE(room_->sent.empty());
  change("d");
  EXPECT_EQ(room_->sent.size(), 1U);
}

TEST_F(MatchContainer, EndsAReviewOnNewMessages) {
  startMatch(history());
  gameMain_->doJumpToMove(0);
  game_->heard.clear();
  // 6 equals the number of entries the history already has. The review first returns to the
  // present, 3 of 4, and then the new move makes it 4 of 5.
  gameMain_->gotServerCallback(Got_history_added{HistoryEntry{Got_set_move{}, 7000}, 6});
  EXPECT_EQ(game_->heard.back(), "isInReview=false");
  EXPECT_EQ(room_->heard, (Lines{"0 of 4", "3 of 4", "4 of 5"}));
}

TEST_F(MatchContainer, ReplaysAsFastAsItWasPlayed) {
  startMatch(history());
  gameMain_->doJumpToMove(1);
  room_->heard.clear();
  gameMain_->doSetAutoJumpSpeed(2);  // the first move was recorded at 0 ms
  clock().wind(1);
  EXPECT_EQ(Room::take(room_->heard), Lines{"2 of 4"});
  // A minute is far more than the replay needs; it stops at 3, the present, and does not run on to
  // 4.
  clock().wind(60000);
  EXPECT_EQ(room_->heard, Lines{"3 of 4"});
}

TEST_F(MatchContainer, CannotReviewWithoutAHistory) {
  startMatch();
  // The move number tells of 5 moves but brings no entries to replay, so the jump is refused.
  gameMain_->gotServerCallback(Got_directly_to_game{API_Got_move_number{1, 5}});
  EXPECT_THROW(gameMain_->doJumpToMove(2), Error);
}

TEST_F(MatchContainer, RollsTheMatchBack) {
  startMatch(history());
  // Nobody is left to agree, so the rollback is carried out: the game restarts with store "a"
  // alone, and position and total both fall by one, from 3 of 4 to 2 of 3.
  gameMain_->gotServerCallback(Got_agreement_change{
      .message = Do_agree_rollback_state{-2}, .lastUser = MY_ID, .waitingForUsers = none_});
  EXPECT_EQ(game_->heard, (Lines{"end -111", "start -333 a"}));
  EXPECT_EQ(room_->heard, Lines{"2 of 3"});
}

}  // namespace
}  // namespace bg
