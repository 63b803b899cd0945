/*
 * Tests the web service over HTTP against a local server that holds each request until the test
 * answers it. The tests can thus let replies overtake a session's end, a match or each other, and
 * then compare the events heard, the errors reported and the calls made to the shell. Two services
 * take part: api_ talks to the server, while service_ from the base class records its operations
 * for inspection. After an uncertain outcome the service asks for the balance again, which the
 * BalanceInDoubt tests follow through time.
 */
#include "model/api/web_service.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "model/player/my_wallet.h"
#include "runtime/formats/md5.h"
#include "runtime/network/server.h"
#include "tests/model/model_test.h"
#include "tests/support/scripted_page.h"
#include "tests/support/web_files.h"

namespace bg {
namespace {

using ::testing::AllOf;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;
using ::testing::StartsWith;

constexpr const char* EXPIRED = R"({"status": "error", "code": "401"})";

/// The real service against a server that answers when the test says so.
class Api : public ModelTest {
 protected:
  Api() {
    Globals->serviceUrl = "http://127.0.0.1:" + std::to_string(server_->port()) + "/Api.ashx";
    Globals->setGuid("g-1");
    // Events are noted by type in the order they come. A loaded configuration is not among them:
    // its document is kept instead.
    const auto hear = [this](const Event& event) { heard_.push_back(event.type()); };
    for (const char* type :
         {BGLoaderEvent::GET_ROOM_SUCCESS, BGLoaderEvent::GET_ROOM_FAIL, BGLoaderEvent::COINS,
          BGLoaderEvent::GOT_WARNING_MESSAGE, BGLoaderEvent::CONFIG_FAILED}) {
      api_->listen(type, {api_, hear});
    }
    App::addEventListener(AppEvent::SESSION_EXPIRED, {api_, hear});
    api_->listen(BGLoaderEvent::CONFIG_LOADED,
                 {api_, [this](const BGLoaderEvent& result) { document_ = result.data; }});
  }

  /// Answers the oldest request.
  void answer(std::string_view body, std::int32_t status = 200) {
    // The first second lets the request reach the server, the last one lets the reply reach the
    // service. Tests that measure time have to count the latter in.
    clock().wind(1000);
    asked_.at(0)->answer(HttpBody::text(body), status);
    asked_.erase(asked_.begin());
    clock().wind(1000);
  }
  // Empties the list too, so that each round of a loop sees its own events only.
  std::vector<std::string> takeHeard() { return std::exchange(heard_, {}); }

  /// Answers a configuration request with a document that points to `files_`.
  void answerConfig() {
    const auto url = [this](const char* path) { return files_->url(path); };
    answer(jsonText(Dict{{"custom_init_info", Dict{{"i18n_inc", url("/i18n")}}},
                         {"config", Dict{{"xp_rules_inc", url("/xp")},
                                         {"taunts_inc", url("/taunts")},
                                         {"ban_words_inc", url("/ban")}}}}));
  }

  const Ref<WebService> api_ = make<WebService>();
  // Holding an exchange keeps its connection open. Dropping it unanswered closes the connection.
  std::vector<Ref<HttpExchange>> asked_;
  const Ref<HttpServer> server_ = HttpServer::open(
      {api_, [this](const Ref<HttpExchange>& exchange) { asked_.push_back(exchange); }});
  const Ref<WebFiles> files_ = make<WebFiles>();
  std::vector<std::string> heard_;
  Value document_;
};

TEST_F(Api, PostsAnOperationAsJsonInTheSessionsEnvelope) {
  // The time in the body is that of the call, 250, not that of the later sending.
  clock().wind(250);
  api_->getRoom(3);
  clock().wind(1000);
  ASSERT_EQ(asked_.size(), 1u);
  EXPECT_EQ(asked_[0]->query()["method"], Value("getRoom"));
  EXPECT_EQ(charsOf(asked_[0]->body()),
            R"({"method":"getRoom","locationId":3,"time":250,"guid":"g-1"})");
}

TEST_F(Api, SignsXpActionsAndSideBets) {
  Globals->STATIC_KEY = "ABCDEFGHIJ0123456789";
  clock().wind(1000);
  service_->xpAction(1, 2);
  EXPECT_EQ(service_->last("xpAction")["actionKey"], Value("075809efb0c816cd83b818efcecf43cb"));

  MyWallet::init(StaticConfig->my_user);
  service_->processIGBEvent(7, "double", 50, false);
  const Dict bet = service_->last("processGbEvent");
  // The signed text joins id, type, flag, amount and key. The flag stands before the amount,
  // unlike in the call.
  EXPECT_EQ(bet["hash"], Value(md5("7doublefalse50ABCDEFGHIJ0123456789")));
  EXPECT_EQ(bet["wt"], Value(1000));
}

TEST_F(Api, TellsSuccessFromFailure) {
  Globals->resetApp();  // without a session, no failure leads to a question
  const struct {
    // An empty reply, a list and even an error with a code other than 401 count as success, as the
    // server did answer. Unreadable text fails silently, while a failing status is reported too,
    // even with readable JSON.
    const char* body;
    std::int32_t status;
    const char* event;
    const char* report = "";
  } cases[] = {{"", 204, "GetRoomSuccess"},
               {R"({"events": null})", 200, "GetRoomSuccess"},
               {R"({"status": "error", "code": 400})", 200, "GetRoomSuccess"},
               {"[1]", 200, "GetRoomSuccess"},
               {"<html>", 200, "GetRoomFail"},
               {"{}", 500, "GetRoomFail", "Server Error, status=500"}};
  for (const auto& [body, status, event, report] : cases) {
    api_->getRoom(1);
    answer(body, status);
    EXPECT_THAT(takeHeard(), ElementsAre(event)) << body;
    EXPECT_EQ(expectReport(), report) << body;
  }
  api_->getRoom(1);
  clock().wind(1000);
  // The request is lost without any reply, which is a failure but not reported as a server error.
  asked_.clear();  // closes the connection
  clock().wind(1000);
  EXPECT_THAT(takeHeard(), ElementsAre("GetRoomFail"));
}

TEST_F(Api, AnExpiredSessionReloadsTheAppInsteadOfAnswering) {
  // The code may be a text or a number in the body, or the HTTP status itself. In each case the
  // caller hears neither success nor failure.
  const std::pair<const char*, std::int32_t> replies[] = {
      {EXPIRED, 200}, {R"({"status": "error", "code": 401})", 200}, {"", 401}};
  for (const auto& [body, status] : replies) {
    api_->getRoom(1);
    answer(body, status);
    EXPECT_THAT(takeHeard(), ElementsAre("SessionExpired")) << body;
    EXPECT_THAT(std::exchange(shell_->calls, {}), ElementsAre("reloadApp"));
  }
}

TEST_F(Api, AMatchOutlivesItsSession) {
  shell_->isInMatch = true;
  api_->getRoom(1);
  api_->getRoom(1);
  // During a match the session's end is only reported. The body then counts as an ordinary reply
  // and so as success.
  answer(EXPIRED);
  EXPECT_EQ(expectReport(), "session expired while match was in progress");
  // The status makes this one fail, and it leaves two reports: one for the session, one for the
  // server error.
  answer("", 401);
  EXPECT_EQ(expectReport(), "session expired while match was in progress");
  EXPECT_EQ(expectReport(), "Server Error, status=401");
  EXPECT_THAT(heard_, ElementsAre("GetRoomSuccess", "GetRoomFail"));
  EXPECT_THAT(shell_->calls, IsEmpty());
}

TEST_F(Api, LateRepliesToAnEndedSessionLeaveTheNextOneAlone) {
  for (int i = 0; i < 3; ++i) api_->getRoom(1);
  api_->loadConfig(7);
  // All four requests are still open when their session ends. Their replies must not restore the
  // guid, change the coins, reload the app or fail the configuration.
  Globals->resetApp();
  answer(R"({"guid": "g-1", "events": {"upd_coins": {"wallet": 500, "reserved": 0}}})");
  answer(EXPIRED);
  answer("", 500);
  answer("<html>");
  EXPECT_EQ(Globals->guid(), nullptr);
  EXPECT_THAT(heard_, IsEmpty());

  // A guid is taken from a reply only while there is none, so "g-3" does not replace "g-2".
  for (const char* reply : {R"({"guid": "g-2"})", R"({"guid": "g-3"})"}) {
    api_->rateApp(5);
    answer(reply);
    EXPECT_EQ(Globals->guid(), "g-2");
  }
}

TEST_F(Api, PushedUpdatesActByTheirPresenceBeforeTheResult) {
  api_->getRoom(1);
  // A key acts even if its value is null, and unknown keys are passed over. The order of events is
  // fixed and not that of the document, in which the warning stands before the coins.
  answer(R"({"events": {"upd_suspected": null, "other": 1, "upd_coins": {"wallet": 500}}})");
  EXPECT_THAT(heard_, ElementsAre("Coins", "GotWarningMessage", "GetRoomSuccess"));

  // Zero and false count as present as well. The experience update alone leads to two requests.
  service_->push(R"({"upd_subscriptions": 0, "upd_l": 0, "upd_invites": 0, "upd_xp": false})");
  EXPECT_THAT(service_->calls, ElementsAre("getXp", "getXpMessages", "getInvites", "getLocations",
                                           "getSubscriptions"));
}

class BalanceInDoubt : public Api {
 protected:
  static constexpr const char* BALANCE = R"({"wallet": 500, "reserved": 0})";
  static constexpr const char* PUSHED =
      R"({"events": {"upd_coins": {"wallet": 5, "reserved": 0}}})";

  // Makes the session's user the one whom the loaded configuration describes.
  BalanceInDoubt() { Globals->userId = StaticConfig->my_user_id; }

  /// How many questions for the balance have come within that time.
  std::size_t questionsIn(std::int64_t milliseconds) {
    const std::size_t before = asked_.size();
    // No answer may be given in between, as answering removes a request and would spoil the
    // difference.
    clock().wind(milliseconds);
    return asked_.size() - before;
  }
};

TEST_F(BalanceInDoubt, OneQuestionAtATimeFollowsRepliesThatOvertakeEachOther) {
  // Each request is answered before the next is sent, so the pushed balances are in order and
  // leave no doubt.
  for (int i = 0; i < 2; ++i) {
    api_->getRoom(1);
    answer(PUSHED);
  }
  EXPECT_EQ(questionsIn(60000), 0u);

  // With three requests open at once, no reply is sure to be the newest. The doubts lead to one
  // question, and after its answer to a second, because a doubt arose while the first was open.
  // The second answer settles the matter.
  for (int i = 0; i < 3; ++i) api_->getCoins(7);
  answer(BALANCE);
  answer(BALANCE);  // raises a doubt, as does the next while the question is under way
  answer(BALANCE);
  ASSERT_EQ(asked_.size(), 1u);
  answer(BALANCE);
  ASSERT_EQ(asked_.size(), 1u);
  answer(BALANCE);
  EXPECT_EQ(questionsIn(60000), 0u);
}

TEST_F(BalanceInDoubt, AsksUntilTheOwnBalanceComesButNeverAtOnceAfterAFailure) {
  api_->getRoom(1);
  // The room request may have changed the balance before it failed, so the first question follows
  // at once.
  answer("{}", 500);
  expectReport();
  ASSERT_EQ(asked_.size(), 1u);
  answer("{}", 500);
  expectReport();
  // After a failed question the next waits about 20 seconds: answer() has already used one, so
  // none comes within 19 and one within 21.
  EXPECT_EQ(questionsIn(18000), 0u);
  EXPECT_EQ(questionsIn(2000), 1u);
  answer(R"({"status": "error"})");  // a reply without a balance
  EXPECT_EQ(questionsIn(18000), 0u);
  EXPECT_EQ(questionsIn(2000), 1u);
  // A question without any reply is given up as well, but later, after 34 to 36 seconds. The old
  // request stays open, so its reply can still arrive after the new question.
  EXPECT_EQ(questionsIn(34000), 0u);  // silence
  EXPECT_EQ(questionsIn(2000), 1u);
  answer(BALANCE);  // the late one, which overtakes the other: one more follows
  answer(BALANCE);
  answer(BALANCE);
  EXPECT_EQ(questionsIn(60000), 0u);
}

TEST_F(BalanceInDoubt, WaitsForTheNetworkAndEndsWithTheSession) {
  world().network().setOnline(false);
  api_->getRoom(1);
  // The request never reaches the server, so its outcome is in doubt. No question is tried before
  // the network is back.
  clock().wind(30000);
  EXPECT_THAT(asked_, IsEmpty());
  world().network().setOnline(true);
  EXPECT_EQ(questionsIn(1000), 1u);

  // The last question is still unanswered and would be repeated after some 35 seconds. Neither the
  // disposed service nor the new session may do so.
  api_->dispose();
  Globals->resetApp();
  Globals->setGuid("g-2");
  EXPECT_EQ(questionsIn(60000), 0u);
}

TEST_F(Api, TheHostingPagePushesUntilTheServiceIsDisposed) {
  JavaScript::setPage(make<ScriptedPage>());
  MyWallet::init(StaticConfig->my_user);
  // The page has to be set before this call, which makes updateTokens available to it.
  service_->registerEvents();
  JavaScript::callApp("updateTokens", 700, 900);
  service_->dispose();
  // Once disposed of, the function is gone for the page, and the balances below are still those of
  // the first call.
  EXPECT_THROW(JavaScript::callApp("updateTokens", 1, 1), Error);
  EXPECT_EQ(MyWallet::instance()->currentBalance(), 700);
  EXPECT_EQ(MyWallet::instance()->walletBalance(), 900);
}

TEST_F(Api, KeepsCredentialsOutOfTheLogs) {
  // This is the older request, so it gets the first answer below, with a guid nested in a list.
  BGLoader::load({{"method", "mvLogin"}, {"token", "secret-1"}}, Globals->serviceUrl,
                 Arrival::Late);
  api_->getRoom(1);
  answer(R"({"user_id": 4711, "list": [{"guid": "secret-2"}]})");
  // The closing brace is missing on purpose: the text cannot be parsed, yet its guid must still be
  // kept out.
  answer(R"({"guid": "secret-3")");
  EXPECT_THAT(StaticFunctions::getTraces(),
              AllOf(HasSubstr("mvLogin"), HasSubstr("4711"), Not(HasSubstr("secret-")),
                    Not(HasSubstr("g-1"))));
}

TEST_F(Api, MergesTheIncludesWithDefaultsForThoseThatFail) {
  // The texts are broken and /taunts is missing, so both get empty defaults. Only the missing file
  // is reported, as a server error.
  files_->files = {
      {"/i18n", bytesOf("{broken")}, {"/xp", bytesOf("[1]")}, {"/ban", bytesOf("[2]")}};
  api_->loadConfig(7);
  answerConfig();
  EXPECT_EQ(jsonText(document_), R"({"custom_init_info":{"i18n":{}},)"
                                 R"("config":{"xp_rules":[1],"taunts":[],"ban_words":[2]}})");
  EXPECT_EQ(expectReport(), "Server Error, status=404");
}

TEST_F(Api, AConfigurationWithoutItsEssentialsFails) {
  for (const char* path : {"/i18n", "/taunts", "/ban"}) files_->files[path] = bytesOf("[]");
  // Unlike the other includes, the experience rules get no default and stay null.
  files_->files["/xp"] = bytesOf("[broken");
  api_->loadConfig(7);
  answerConfig();
  // The list proves that a document has arrived, so the null below concerns the rules alone.
  ASSERT_TRUE(document_["config"]["taunts"].isList());
  EXPECT_TRUE(document_["config"]["xp_rules"].isNull()) << "can be asked for again";

  // Clears the first document, so that the last check can tell whether the empty configuration was
  // delivered.
  document_ = nullptr;
  api_->loadConfig(7);
  answer("<html>");
  EXPECT_THAT(heard_, ElementsAre("ConfigFailed"));

  api_->loadConfig(7);
  // Readable but without the needed parts, this reply ends in a reported exception and no
  // document.
  answer("{}");
  EXPECT_THAT(expectReport(), StartsWith("[Throw] Failed to load config e="));
  EXPECT_TRUE(document_.isNull());
}

}  // namespace
}  // namespace bg
