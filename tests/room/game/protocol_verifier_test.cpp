/*
 * Checks which messages ProtocolVerifier lets pass to and from a game, and with which error it
 * stops the others. The fixture plays both sides: call hands a callback to the game and remembers
 * its name, and answer sends the transaction that closes it. Most tests start a match first and
 * then break one rule at a time through expectBreach.
 */
#include "room/game/protocol_verifier.h"

#include "framework/errors/error_handler.h"
#include "framework/t.h"
#include "protocol/catalogue.h"
#include "tests/support/report_test.h"

#include <initializer_list>

namespace bg {
namespace {

const UserEntry ENTRY{"key", "value"};

class Verifier : public ReportTest {
 protected:
  // Closes the callback opened last, unless a test names another one to provoke a mismatch.
  void answer(const std::initializer_list<Record>& messages = {}, const Text& callbackName = {}) {
    verifier_->msgFromGame(API_Transaction{
        API_DoFinishedCallback{callbackName.isNull() ? open_ : callbackName}, messages});
  }
  void call(const Record& callback) {
    verifier_->msgToGame(callback);
    // Reached only if the verifier took the callback, so a refused one leaves the name of the one
    // still open.
    open_ = handlerName(callback.type());
  }
  void startMatch() {
    verifier_->msgFromGame(API_DoRegisterOnServer{});
    call(API_GotMatchStarted{0, {7, 8}, List<std::int32_t>::make(), List<ServerEntry>::make()});
    answer();
  }
  /// Expects the step to throw an error that contains this text.
  template <class Step>
  void expectBreach(const char* rule, const Step& step) {
    try {
      step();
      ADD_FAILURE() << "Passed: " << rule;
    } catch (const Error& error) {
      EXPECT_NE(error.message().find(rule), std::string::npos) << error.message();
    }
  }

  Ref<ProtocolVerifier> verifier_ = make<ProtocolVerifier>();

 private:
  Text open_;
};

TEST_F(Verifier, WantsTheGameToRegisterFirstAndOnce) {
  verifier_->msgFromGame(API_DoTrace{"early"});
  verifier_->msgFromGame(API_DoAllFoundHacker{7, "early"});
  expectBreach("must be DoRegisterOnServer", [&] { verifier_->msgFromGame(API_DoStoreState{}); });
  verifier_->msgFromGame(API_DoRegisterOnServer{});
  expectBreach("only once", [&] { verifier_->msgFromGame(API_DoRegisterOnServer{}); });
}

TEST_F(Verifier, LetsOneCallbackThroughAtATime) {
  startMatch();
  call(API_GotUserInfo{7});
  expectBreach("without waiting", [&] { call(API_GotUserInfo{8}); });
  expectBreach("Illegal callbackName!", [&] { answer({}, "gotCustomInfo"); });
  expectBreach("only in a transaction that", [&] { answer({API_DoAllSetMove{}}); });
  // The refused answers have not closed gotUserInfo, so this one still fits. The next finds
  // nothing open and fails even with the same name.
  answer();
  expectBreach("Illegal callbackName!", [&] { answer(); });
}

TEST_F(Verifier, LetsStoresThroughWhileAMatchRuns) {
  const API_DoStoreState store{{ENTRY}};
  verifier_->msgFromGame(API_DoRegisterOnServer{});
  call(API_GotMatchStarted{0, {7}, List<std::int32_t>::make(), List<ServerEntry>::make()});
  expectBreach("before gotMatchStarted has finished", [&] { verifier_->msgFromGame(store); });
  answer();
  verifier_->msgFromGame(store);
  call(API_GotMatchEnded{0, {7}});
  // The end of the match counts from the answer to gotMatchEnded, not from the call, so this store
  // still passes.
  verifier_->msgFromGame(store);
  answer();
  expectBreach("after gotMatchEnded has finished", [&] { verifier_->msgFromGame(store); });
  // With strictMode off, the late store that was just refused passes.
  T::initI18n({}, {{"strictMode", false}});
  verifier_->msgFromGame(store);
}

TEST_F(Verifier, WantsWholeRequests) {
  const auto none = List<std::int32_t>::make();
  const struct {
    const char* rule;  // empty: it passes
    Record request;
  } cases[] = {
      {"", API_DoAllStoreState{{ENTRY, {"gone"}}}},
      {"at least one UserEntry", API_DoAllStoreState{}},
      {"UserEntry.key cannot be null", API_DoAllStoreState{{{nullptr, 1}}}},
      {"key deletion must be public", API_DoAllStoreState{{{"gone", nullptr, true}}}},
      {"", API_DoAllEndMatch{{{7}, {8}}}},
      {"empty array of playerIds", API_DoAllEndMatch{List<PlayerMatchOver>::make()}},
      {"", API_DoAllRevealState{{{"key"}, {"key", {8}}}}},
      {"contain only players", API_DoAllRevealState{{{"key", {9}}}}},
      {"empty array of playerIds", API_DoAllRevealState{{{"key", none}}}},
      {"at leasy one key", API_DoAllShuffleState{}},
      {"key cannot be null", API_DoAllRequestStateCalculation{{1, nullptr}}},
      {"non null key", API_DoAllRequestRandomState{}},
      {"Unknown doAll message", API_DoStoreState{{ENTRY}}},
  };
  for (const auto& [rule, request] : cases) {
    // Each case needs a new verifier: startMatch registers, which is allowed only once, and a
    // refused answer leaves its callback open.
    verifier_ = make<ProtocolVerifier>();
    startMatch();
    call(API_GotStateChanged{1, {{"key"}}});
    if (std::string_view(rule).empty()) {
      answer({request});
    } else {
      expectBreach(rule, [&, request = request] { answer({request}); });
    }
  }
}

TEST_F(Verifier, WantsTheResultOfACalculation) {
  const API_DoAllStoreStateCalculation result{3, {ENTRY}};
  startMatch();
  call(API_GotRequestStateCalculation{3});
  expectBreach("you must call doAllStoreStateCalculation", [&] { answer(); });
  expectBreach("Illegal msg=", [&] { answer({result, API_DoAllStoreState{{ENTRY}}}); });
  // A hacker report may stand beside the result, whereas the store above may not.
  answer({result, API_DoAllFoundHacker{7, "why"}});
}

TEST_F(Verifier, KnowsWhetherAMatchIsInProgress) {
  expectBreach("assertInProgress", [&] { call(API_GotStateChanged{1, {{"key"}}}); });
  verifier_ = make<ProtocolVerifier>();
  startMatch();
  call(API_GotMatchEnded{1, {7}});
  answer();
  // The match goes on for player 8 after 7 has ended, so this call passes. With both ended, the
  // third is refused.
  call(API_GotMatchEnded{2, {8}});
  answer();
  expectBreach("assertInProgress", [&] { call(API_GotMatchEnded{3, {8}}); });
}

TEST_F(Verifier, WatchesTheTime) {
  startMatch();
  call(API_GotStateChanged{1, {{"key"}}});
  clock().wind(45000);
  answer();
  EXPECT_EQ(expectReport(), "A transaction finished after WARN_ANIMATION_MILLISECONDS");
  call(API_GotStateChanged{2, {{"key"}}});
  // The callback opens at 45000. The tick at 60000 finds it 15 s old, the one at 120000 finds it
  // 75 s old, over the limit of 60 s.
  clock().wind(75000 - 1);  // the timer ticks every minute
  EXPECT_EQ(expectError(), "");
  clock().wind(1);
  EXPECT_EQ(expectError(),
            "An transaction is running for more than MAX_ANIMATION_MILLISECONDS=60000");
  ErrorHandler::shared->LAST_FROZE_ON = 1;
  // The next tick, at 180000, meets the same open callback, now with LAST_FROZE_ON set.
  clock().wind(60000);
}

}  // namespace
}  // namespace bg
