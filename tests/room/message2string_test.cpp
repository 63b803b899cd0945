/*
 * Checks the sentences that Message2String builds for punishments, offers, agreements and finished
 * matches. The fixture names three users, and the tests compare whole texts, so wording, line
 * breaks and escaping count alike. User 5 is the reader in the agreement tests.
 */
#include "room/texts/message2string.h"

#include "protocol/requests.h"
#include "tests/room/room_test.h"

namespace bg {
namespace {

class MessageTextTest : public RoomTest {
 protected:
  MessageTextTest() {
    name(1, "Ann");
    // The brackets show whether names are escaped: they must come out as &lt; and &gt;.
    name(2, "<Ben>");
    name(3, "Cem");
  }
};

TEST_F(MessageTextTest, TellOfPunishments) {
  const struct {
    std::int32_t seconds;
    const char* duration;
  } cases[] = {{3599, "59 minutes"}, {3600, "one hour"}, {7199, "one hour"}, {7300, "2 hours"}};
  for (const auto& each : cases) {
    const GotPunished punished{"a < b", EnumSeverity::AllChatDisabled, each.seconds, 2};
    EXPECT_EQ(Message2String::textOf(punished),
              std::string("You cannot use the chat for ") + each.duration +
                  ".<br/>You got punished by &lt;Ben&gt; for the following reason:<br/>a &lt; b");
  }
}

TEST_F(MessageTextTest, TellOfOffers) {
  const auto offered = [](const Record& offer) {
    return Message2String::textOf(AgreementData{
        .agreedByUserIds = {1}, .waitingForUserIds = {3}, .message = offer, .my_user_id = 5});
  };
  const struct {
    Record offer;
    const char* description;
  } cases[] = {
      {Do_agree_pause{60}, "pause for 60 seconds"},
      {Do_agree_pause{90}, "pause for 1.5 minutes"},
      {Do_agree_rollback_state{-3}, "go back 2 moves"},
      {Do_agree_on_stakes{{{1, coins(50)}}}, "change stakes to 7:50:"},
      {Do_agree_on_players_match_over{EnumMatchOver::AGREED, {{1, 0, -1}}}, "draw match"},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(offered(each.offer),
              std::string("Ann offers to ") + each.description + ".<br/>Waiting for Cem.");
  }
  // The reader, 5, is left out of the list of players, so only Ann and Cem are named.
  EXPECT_EQ(offered(Do_agree_new_match{.players_user_id = {5, 1, 3}}),
            "Starting a new match with Ann and Cem.<br/>Ann already pressed start.<br/>"
            "Waiting for Cem.");
}

TEST_F(MessageTextTest, TellHowFarAnAgreementIs) {
  AgreementData agreement{.lastUserId = 3,
                          .lastUserAction = EnumAgreementAction::connected,
                          .agreedByUserIds = {1, 2, 3},
                          .waitingForUserIds = {5},
                          .message = Do_agree_on_stakes{{{1, coins(50)}}},
                          .my_user_id = 5};
  // Here the reader is the one waited for, so the text ends with a question instead of "Waiting
  // for". The first who agreed, Ann, is named as the one who offers.
  EXPECT_EQ(Message2String::textOf(agreement),
            "Cem connected.<br/><br/>Ann offers to change stakes to 7:50:.<br/>"
            "Ann, &lt;Ben&gt; and Cem already agreed.<br/>Do you accept?");
  agreement.waitingForUserIds = List<std::int32_t>::make();
  // A new match that waits for nobody gives no text at all, even with a last action set.
  agreement.message = Do_agree_new_match{.players_user_id = {5, 1}};
  EXPECT_EQ(Message2String::textOf(agreement), "");
}

TEST_F(MessageTextTest, TellHowAMatchEnded) {
  const auto ended = [](EnumMatchOver reason, std::int32_t annsScore) {
    return Message2String::gameOver2String(
        {.finishedPlayers = {{1, reason, coins(50), Stake::empty(), coins(100), 100, annsScore},
                             {3, reason, coins(50), Stake::empty(), Stake::empty(), 0, 5}}});
  };
  EXPECT_EQ(ended(EnumMatchOver::NORMAL_FINISH, 7),
            "Ann won!<BR><BR>Ann scored 7 points and gained 7:50:.<br/>"
            "Cem scored 5 points and lost 7:-50:.<br/>");
  // Cem has 5 points too, so equal scores make a tie although the stakes differ.
  EXPECT_EQ(ended(EnumMatchOver::NORMAL_FINISH, 5).substr(0, 16), "There was a tie.");
  // Both entries carry the reason, but the text names only Cem, who has the lower score.
  EXPECT_EQ(ended(EnumMatchOver::DISCONNECTED, 7).substr(0, 17), "Cem disconnected.");
}

}  // namespace
}  // namespace bg
