/*
 * Tests the opponent's card on a tablet: what it shows of its user, how it closes and what it
 * reports. The set-up places an open card without a user; a test then gives it the opponent and,
 * for the prizes, answers the scripted service by hand, so the details arrive when the test says.
 */
#include "match/card/user_details.h"

#include "app/display/layers.h"
#include "app/edition/environment.h"
#include "match/chat/chat.h"
#include "tests/support/scripted_page.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class PlayerCard : public ViewTest {
 protected:
  PlayerCard() : ViewTest(TABLET) {
    loadSession();
    Layers::get(Layers::STATES)
        ->add(card_ = make<UserDetails>(nullptr, UserDetails::Whose::OPPONENT));
    opponent_ = User::staticGet(2002);
    opponent_->params.stats = {12, 7};
    opponent_->params.game_rating = 1680;
    card_->show(true);
  }

  /// The prizes' counts, row by row.
  std::vector<std::string> prizeRows() const {
    std::vector<std::string> rows;
    double rowY = -1;
    for (const auto& child : Controls(card_->at(0).as<Container>()).get("prizes")->children()) {
      const auto count = child.as<TextField>();
      if (!count) continue;
      // A count at a new height opens a row. The start of -1 makes the first one do so too, which
      // rows.back needs.
      if (std::exchange(rowY, count->y()) != count->y()) rows.emplace_back();
      rows.back() += count->text();
    }
    return rows;
  }

  Ref<UserDetails> card_;
  Ref<User> opponent_;
};

TEST_F(PlayerCard, KeepsItsFirstUserAndFollowsTheBalance) {
  card_->setUser(opponent_);
  // Ignored, as the card has its user; no second request goes out.
  card_->setUser(User::staticGet(3003));
  card_->setBalance(1234567);
  for (const char* text : {"12 - 7", "1,680", "$1,234,567"}) EXPECT_TRUE(sees(text)) << text;
  EXPECT_EQ(service_->count("getUserDetails"), 1u);
  EXPECT_FALSE(canTap("userInfo.reportAbuseBtn"));
}

TEST_F(PlayerCard, ShowsTheSixFirstPrizesOfItsOwnUser) {
  card_->setUser(opponent_);
  // A second request beside the one that setUser sends, so there are two to answer: one for
  // another user, which the card must ignore, and one for its own.
  service_->getUserDetails(2002);
  service_->answer("getUserDetails", R"({"user_id": 3003, "ld_prizes": [{"count": 1}]})");
  EXPECT_THAT(prizeRows(), IsEmpty());

  std::string list;
  for (const char n : std::string("51392874")) {
    list += std::string(list.empty() ? "" : ",") + R"({"priority":)" + n + R"(,"count":)" + n + "}";
  }
  service_->answer("getUserDetails", R"({"user_id": "2002", "ld_prizes": [)" + list + "]}");
  // Sorted by priority the counts are 1 2 3 4 5 7 8 9; the first six fill two rows of three.
  EXPECT_THAT(prizeRows(), ElementsAre("123", "457"));
}

TEST_F(PlayerCard, ClosesAtAnyTapButOneOnItself) {
  tap("rank_title");
  EXPECT_TRUE(card_->isShowed());
  tapAt({5, 5});
  EXPECT_FALSE(card_->isShowed());
  card_->show(true);
  tap("userInfo.closeBtn");
  EXPECT_FALSE(card_->isShowed());
}

TEST_F(PlayerCard, ReportsTheChatToThePageWithoutItsMarkup) {
  Environment::shared->edition = {.mobile = false, .web = true, .mirvo = false};
  const auto page = make<ScriptedPage>();
  page->functions["qdr.backgammon.openReportAbuse"] = [](const List<Value>&) { return Value(); };
  JavaScript::setPage(page);
  const auto chat = make<Chat>();
  chat->out(1001, "Ann", "Hello\n");
  chat->out(2002, "<b>Bob", "<script>");

  card_->setUser(opponent_);
  tap("userInfo.reportAbuseBtn");
  // Names and texts are escaped, and only the line breaks are tags; the newline sent after Hello
  // adds no second one.
  EXPECT_THAT(
      page->calls.back().second.items(),
      ElementsAre(Value(2002), Value("1001,Ann,Hello<br>2002,&lt;b&gt;Bob,&lt;script&gt;<br>")));
  EXPECT_TRUE(card_->isShowed());
}

}  // namespace
}  // namespace bg
