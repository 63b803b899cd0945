/*
 * Connects a game to a small container end and checks the protocol between them: the container
 * passes one callback, the game answers with one transaction holding the requests made meanwhile,
 * and the next callback follows. ContainerEnd writes the messages it receives to got as short
 * texts, which the tests compare. ReactingGame runs react on a state change, so a test can choose
 * what the game sends. The fixture registers the game first and then starts a match.
 */
#include "framework/t.h"
#include "protocol/catalogue.h"
#include "room/game/client_game_api.h"
#include "runtime/display/stage.h"
#include "tests/support/report_test.h"

#include <functional>

namespace bg {
namespace {

/// Stands in for the match container: passes the next callback as soon as one is answered.
class ContainerEnd final : public LocalConnectionUser {
 public:
  ContainerEnd() : LocalConnectionUser(End::Container) {}
  // The callback in progress stays at the front until its transaction arrives, so a size of 1
  // means that nothing else was waiting and this one can go out.
  void pass(const Record& callback) {
    waiting_.push_back(callback);
    if (waiting_.size() == 1) sendMessage(callback);
  }
  Text toString() const override { return "ContainerEnd"; }

  /// "doStoreState", "gotStateChanged-4:doAllSetTurn,doAllSetMove"
  std::vector<std::string> got;

 private:
  void gotMessage(const Record& message) override {
    got.push_back(describe(message));
    // Messages sent outside a transaction are recorded but do not release the next callback.
    if (!message.is<API_Transaction>()) return;
    waiting_.erase(waiting_.begin());
    if (!waiting_.empty()) sendMessage(waiting_.front());
  }
  static std::string describe(const Record& message) {
    if (!message.is<API_Transaction>()) return handlerName(message.type());
    const auto& transaction = message.as<API_Transaction>();
    const auto& finished = transaction.callback.as<API_DoFinishedCallback>();
    // The sign is turned: msgNum -4 is written as 4, so 666 in the expected texts stands for a
    // msgNum of -666.
    std::string text = finished.callbackName + std::to_string(-finished.msgNum) + ":";
    for (const Record& request : transaction.messages) {
      text += (text.back() == ':' ? "" : ",") + handlerName(request.type());
    }
    return text;
  }
  std::vector<Record> waiting_;
};

class ReactingGame final : public ClientGameAPI {
 public:
  ReactingGame() : ClientGameAPI(&World::current().stage()) {}
  void gotMatchStarted(const API_GotMatchStarted&) override {
    send(API_DoAllRequestRandomState{"seed"});
  }
  void gotStateChanged(const API_GotStateChanged& changed) override { react(changed); }
  void gotMatchEnded(const API_GotMatchEnded&) override {}

  std::function<void(const API_GotStateChanged&)> react = [](const auto&) {};
};

class GameLink : public ReportTest {
 protected:
  GameLink() {
    game_->send(API_DoRegisterOnServer{});
    container_->pass(API_GotMatchStarted{-3, {7, 8}, List<std::int32_t>::make(), {{"old", 1}}});
    // Drops the answer to the start, so that tests see just what follows; the entry "old" stays in
    // the game's mirror.
    container_->got.clear();
  }
  static API_GotStateChanged change(std::int32_t msgNum, const Value& key, const Value& value) {
    return {msgNum, {{key, value}}};
  }

  Ref<ContainerEnd> container_ = make<ContainerEnd>();
  Ref<ReactingGame> game_ = make<ReactingGame>();
};

using Heard = std::vector<std::string>;

TEST_F(GameLink, AnswersEachCallbackWithOneTransaction) {
  game_->react = [&](const API_GotStateChanged&) {
    game_->send(API_DoAllSetTurn{7});
    // Goes out at once instead of joining the transaction, so it appears first in got although
    // doAllSetTurn was sent earlier.
    game_->send(API_DoStoreState{{{"at once", 1}}});
    game_->send(API_DoAllSetMove{});
  };
  container_->pass(change(-4, "a", 1));
  container_->pass(API_GotUserInfo{9, {{"name", "Ann"}}});
  container_->pass(API_Got_no_available_moves{});
  EXPECT_EQ(container_->got, (Heard{"doStoreState", "gotStateChanged4:doAllSetTurn,doAllSetMove",
                                    "gotUserInfo666:", "got_no_available_moves666:"}));
  EXPECT_EQ(T::getUserValue(9, "name"), Value("Ann"));
}

TEST_F(GameLink, WaitsForAnimations) {
  game_->react = [&](const API_GotStateChanged& changed) {
    if (changed.msgNum != -4) return;
    game_->animationStarted("move");
    // Animations of one name are counted: two starts need two ends before the callback is closed.
    game_->animationStarted("move");
  };
  container_->pass(change(-4, "a", 1));
  container_->pass(change(-5, "a", 2));
  game_->animationEnded("move");
  EXPECT_EQ(container_->got, Heard{});
  EXPECT_EQ(game_->getServerEntry("a")->value, Value(1));
  EXPECT_THROW(game_->animationEnded("other"), Error);
  // One animation still runs, so callback -4 is open and this request joins its transaction. The
  // next line closes it, and -5 is passed and answered without requests. After that neither a
  // doAll request nor an animation is accepted, as no callback is open.
  game_->send(API_DoAllSetTurn{7});
  game_->animationEnded("move");
  EXPECT_EQ(container_->got, (Heard{"gotStateChanged4:doAllSetTurn", "gotStateChanged5:"}));
  EXPECT_THROW(game_->send(API_DoAllSetTurn{7}), Error);
  EXPECT_THROW(game_->animationStarted("move"), Error);
}

TEST_F(GameLink, ClosesACallbackThatFails) {
  game_->react = [&](const API_GotStateChanged&) {
    game_->send(API_DoAllSetTurn{7});
    // The error ends the callback early, but the request made before it is still sent; without a
    // transaction the container would not pass its next callback.
    throw Error("no such column");
  };
  container_->pass(change(-4, "a", 1));
  EXPECT_EQ(container_->got, Heard{"gotStateChanged4:doAllSetTurn"});
  EXPECT_NE(expectReport().find("no such column"), std::string::npos);
}

TEST_F(GameLink, MirrorsTheStateOfTheMatch) {
  const List<Value> key{"a", 1};
  // The two lists of "a" and 1 are equal keys, so the third entry replaces the first. It also
  // moves to the end: the order becomes "old", "b", then the list key with value 3.
  container_->pass(API_GotStateChanged{-4, {{key, 1}, {"b", 2}, {List<Value>{"a", 1}, 3}}});
  const auto entries = game_->getServerStateMirror().getEntries();
  ASSERT_EQ(entries.size(), 3U);
  EXPECT_EQ(entries[0].key, Value("old"));
  EXPECT_EQ(entries[2].value, Value(3));
  // A null value removes the entry.
  container_->pass(change(-5, key, nullptr));
  EXPECT_FALSE(game_->getServerEntry(key));
}

TEST_F(GameLink, SharesNothingBetweenItsEnds) {
  Dict roll{{"userId", 7}};
  container_->pass(change(-4, "roll", roll));
  // The dictionary is changed after it was passed: the game must hold a copy of its own and still
  // read 7.
  roll.set("userId", 8);
  EXPECT_EQ(game_->getServerEntry("roll")->value["userId"], Value(7));
}

TEST_F(GameLink, TakesTheContainersSettings) {
  container_->pass(API_GotCustomInfo{{{"CONTAINER_myUserId", 7},
                                      {"CONTAINER_i18n", Dict{{"Roll", "Rouler"}}},
                                      {"CONTAINER_reflection", Dict{{"a::B.c", 1}}},
                                      {"CONTAINER_checkThrowingAnError", false}}});
  EXPECT_EQ(T::custom("CONTAINER_myUserId", -1), Value(7));
  EXPECT_EQ(T::i18n("Roll"), "Rouler");
  // Provokes an error on purpose: it is reported and "late" is not kept, but the callback is still
  // answered, as the second gotCustomInfo in got shows.
  container_->pass(API_GotCustomInfo{{{"late", 1}, {"CONTAINER_checkThrowingAnError", true}}});
  EXPECT_NE(expectReport().find("We check throwing an error."), std::string::npos);
  EXPECT_TRUE(T::custom("late").isNull());
  EXPECT_EQ(container_->got, (Heard{"gotCustomInfo666:", "gotCustomInfo666:"}));
}

}  // namespace
}  // namespace bg
