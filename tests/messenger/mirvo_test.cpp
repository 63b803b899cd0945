/*
 * Runs the adapter against a local HTTP server and checks how it shares, retries and drops contact
 * requests, when the active user is pinged, and how a sign-in link is read. Calls only queue work:
 * the server sees a request, and the callers their answers, once the clock is wound. The fixture
 * records requests and answers in order, so the tests can tell a cached answer from a fetched one.
 */
#include "messenger/mirvo/mirvo.h"

#include "app/edition/globals.h"
#include "messenger/mirvo/mirvo_active_user_controller.h"
#include "messenger/mirvo/mirvo_links.h"
#include "runtime/data/bytes.h"
#include "runtime/device/device.h"
#include "runtime/formats/json.h"
#include "runtime/network/server.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

constexpr std::int64_t MINUTE = 60'000;
// The entry "me" is the signed-in user, whom no answer below contains. Ann and Bob differ in
// "Has", by which getFriends selects.
constexpr const char* CONTACTS = R"({"status": 0, "AppAddressBook": {
    "a": {"Name": "Ann", "Photo": "p1", "Has": true},
    "b": {"Name": "Bob", "Photo": "p2", "Has": false},
    "me": {"Name": "Me", "Photo": "p3", "Has": true}}})";

/// The adapter and a platform that answers every request alike.
class MirvoTest : public ViewTest {
 protected:
  MirvoTest() {
    Globals->userSocialId = "me";
    world().components().start({{mirvo_}, {make<MirvoActiveUserController>()}});
  }
  /// Notes its answer as the first letters of the names, or "failed".
  Ref<Promise> promise() {
    // Adds an entry even for an empty list, so an answer without friends shows as "" and not as
    // silence.
    const auto note = [this](const SocialEvent& answer) {
      std::string& names = answers_.emplace_back();
      for (const Friend& each : answer.data.as<List<Friend>>()) names += each.name[0];
    };
    return make<Promise>(Promise::Answer(mirvo_, note),
                         Promise::Answer(mirvo_, [this] { answers_.emplace_back("failed"); }));
  }

  const Ref<Mirvo> mirvo_ = Mirvo::getInstance();
  std::int32_t status_ = 200;  ///< 0: the connection closes
  std::vector<Value> requests_;
  std::vector<std::string> answers_;
  const Ref<HttpServer> platform_ =
      HttpServer::open({mirvo_,
                        [this](const Ref<HttpExchange>& exchange) {
                          requests_.push_back(parseJson(charsOf(exchange->body())));
                          // With status 0 the exchange is let go unanswered. The request has been
                          // noted by then, so lost attempts are counted too.
                          if (status_ != 0) exchange->answer(HttpBody::text(CONTACTS), status_);
                        }},
                       8080);
};

TEST_F(MirvoTest, OneContactsRequestAnswersAllCallersForFiveMinutes) {
  mirvo_->getFriends(true, true, promise());
  // Answers follow the order of the ids asked for, without the unknown "x" and the user's own
  // "me", hence "BA".
  mirvo_->getUsersInfo({"b", "x", "me", "a"}, 0, 0, promise());
  mirvo_->getFriends(true, false, promise());
  clock().wind(4 * MINUTE);
  // Four minutes on, the contacts are still held, so this call and the next are answered without
  // winding the clock.
  mirvo_->getFriends(false, true, promise());
  mirvo_->getFriends(false, false, promise());
  EXPECT_THAT(answers_, ElementsAre("AB", "BA", "A", "B", ""));
  EXPECT_EQ(requests_.size(), 1u);

  // Six minutes after the request the contacts are too old, and a second request goes out.
  clock().wind(2 * MINUTE);
  mirvo_->getFriends(true, true, promise());
  clock().wind(1000);
  EXPECT_EQ(requests_.size(), 2u);
}

TEST_F(MirvoTest, AFailingStatusIsAnAnswer) {
  // The body still holds the contacts, and they are used whatever the status. There is no second
  // attempt.
  status_ = 500;
  mirvo_->getFriends(true, true, promise());
  clock().wind(1000);
  EXPECT_THAT(answers_, ElementsAre("AB"));
  EXPECT_EQ(requests_.size(), 1u);
}

TEST_F(MirvoTest, ThreeLostAnswersFailAllCallersAndTheNextCallAsksAgain) {
  status_ = 0;
  mirvo_->getFriends(true, true, promise());
  mirvo_->getUsersInfo({"a"}, 0, 0, promise());
  clock().wind(1000);
  // Both callers wait for the same request, so its three attempts are shared and not made for each
  // of them.
  EXPECT_EQ(requests_.size(), 3u);
  status_ = 200;
  mirvo_->getFriends(true, true, promise());
  clock().wind(1000);
  EXPECT_THAT(answers_, ElementsAre("failed", "failed", "AB"));
}

TEST_F(MirvoTest, ContactsThatArriveAfterASignOutAreDropped) {
  mirvo_->getFriends(true, true, promise());
  mirvo_->logout();
  clock().wind(1000);
  // Contacts kept from before the sign-out would answer this call at once with "AB". As the clock
  // is not wound again, the only answer is the failure of the first call.
  mirvo_->getFriends(true, true, promise());
  EXPECT_THAT(answers_, ElementsAre("failed"));
}

TEST_F(MirvoTest, PingsInTheForegroundAndOnceForAllTicksThatItMissed) {
  const auto pingsAfter = [this](std::int64_t minutes) {
    clock().wind(minutes * MINUTE + 1000);
    return requests_.size();
  };
  Globals->isGuest = true;
  // The event comes once without a user and twice with the same one, yet only one ping may follow.
  for (const std::int32_t userId : {0, 7, 7}) {
    Globals->userId = userId;
    service_->dispatch(BGLoaderEvent(BGLoaderEvent::CONFIG_LOADED));
  }
  ASSERT_EQ(pingsAfter(0), 1u);
  EXPECT_EQ(requests_[0], parseJson(R"({"user_id": "7", "app_id": 1001, "token": ""})"));

  // Five minutes in the background cost nothing, because the next ping is due about ten minutes
  // after the first, when the app is active again.
  world().device().deactivate();
  EXPECT_EQ(pingsAfter(5), 1u);
  world().device().activate();
  EXPECT_EQ(pingsAfter(5), 2u);
  world().device().deactivate();
  // Two ticks of ten minutes pass unseen here. Activation makes up for them with a single ping,
  // and the next is due ten minutes after that one: nine minutes bring no more, the tenth does.
  EXPECT_EQ(pingsAfter(25), 2u);
  world().device().activate();
  EXPECT_EQ(pingsAfter(9), 3u);
  EXPECT_EQ(pingsAfter(1), 4u);
}

TEST_F(MirvoTest, ReadsTheTokenOfAnAnswerLink) {
  // The first token counts and is decoded, so "a%2Bb" becomes "a+b". The word "null", an empty
  // token and a missing one all give an empty text, not an absent value.
  const std::pair<const char*, const char*> cases[] = {{"&token=a%2Bb,token=c", "a+b"},
                                                       {",token=abc", "abc"},
                                                       {",token=null", ""},
                                                       {",token=,x", ""},
                                                       {"", ""}};
  for (const auto& [rest, token] : cases) {
    EXPECT_EQ(MirvoLinks::tokenIn("mv1001://auth-result?authorized" + std::string(rest)).value(),
              token);
  }
}

}  // namespace
}  // namespace bg
