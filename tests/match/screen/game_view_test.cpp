/*
 * Opens the game view without a match and checks its bars, then puts a match result on top of it.
 * The bar tests set a value and read the field or clip that shows it. The result tests send the
 * scores, the result and the end of the animations in different orders, since the popup may open
 * only when it has all three.
 */
#include "app/display/display_port.h"
#include "app/services/cookie.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "match/screen/ending/match_result.h"
#include "match/screen/features/game_features.h"
#include "model/match/game.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class GameViewTest : public ViewTest {
 protected:
  explicit GameViewTest(const TestDevice& device = PHONE) : ViewTest(device) { loadSession(); }

  // This is left to the tests and not done in the constructor, so that a test can set up a
  // tournament before the view is built.
  void open() {
    const Ref<DisplayPort> port = DisplayPort::instance();
    port->add(view_);
    view_->init(make<Container>());
    view_->setSize(port->portWidth(), port->portHeight());
  }
  GameBar& bar() const { return *view_->topBar(); }
  template <class Class>
  Ref<Class> inBar(const char* path) const {
    return Controls(bar().at(0).as<Container>()).get<Class>(path);
  }

  const Ref<GameView> view_ = make<GameView>();
};

TEST_F(GameViewTest, MoveClockDrainsInOrangeAndThenInRed) {
  open();
  const Ref<Clip> mine = inBar<Clip>("my_timer/bar");
  // The last 10 seconds have a bar of their own. Before them it shows (25000 - 10000) / (40000 -
  // 10000) = 0.5 in orange; then it starts full again in red, and 2500 / 10000 gives 0.25.
  const std::tuple<double, const char*, double> cases[] = {
      {25000, "orange", 0.5}, {10000, "red", 1}, {2500, "red", 0.25}};
  for (const auto& [left, colour, fill] : cases) {
    bar().setMyTime(left, 40000);
    EXPECT_EQ(mine->label(), colour);
    EXPECT_EQ(mine->scaleX(), fill);
  }
  // Setting the opponent's time puts the player's own bar back to full and orange.
  bar().setOpTime(1000, 40000);
  EXPECT_EQ(mine->label(), "orange");
  EXPECT_EQ(mine->scaleX(), 1);
}

TEST_F(GameViewTest, EightDigitBetStaysReadableOnThePhone) {
  open();
  const Ref<TextField> bet = inBar<TextField>("current_bet");
  const double fullSize = *bet->format().size;
  bar().setCurrentBet(88888888);
  EXPECT_EQ(bet->text(), "$88,888,888");
  EXPECT_FALSE(bet->overflows());
  // Shrinking has a floor of 10, below which the digits would be too small to read.
  EXPECT_GE(*bet->format().size, 10);
  // A short bet must get the full size back, so the shrinking may not build up from one bet to the
  // next.
  bar().setCurrentBet(100);
  EXPECT_EQ(bet->format().size, fullSize);
}

TEST_F(GameViewTest, LongNamesAreBrokenAndShrunkBeforeTheyAreCutOnThePhone) {
  open();
  const Ref<TextField> shown = inBar<TextField>("op_name");
  // A name that fits stays on one line; a longer one breaks at its last space. The short name
  // comes last to show that nothing lingers from the long ones.
  const std::pair<const char*, const char*> cases[] = {
      {"Christopherson", "Christopherson"},
      {"Juan Carlos Rodriguez", "Juan Carlos\nRodriguez"},
      {"Maximiliana Featherstonehaugh", "Maximiliana\nFeatherstonehaugh"},
      {"Jo", "Jo"}};
  const Ref<User> opponent = User::staticGet(7);
  for (const auto& [name, lines] : cases) {
    opponent->params.name = name;
    bar().setOpponent(opponent);
    EXPECT_EQ(shown->text(), lines);
    EXPECT_FALSE(shown->overflows());
  }
}

TEST_F(GameViewTest, SideBarUnfoldsItsSettingsAndRemembersMuting) {
  open();
  EXPECT_FALSE(canTap("gameSideBar.sfxBtn"));
  tap("gameSideBar.settingsBtn");
  tap("gameSideBar.sfxBtn");
  EXPECT_TRUE(SoundManager::instance()->isMuteSfxs());
  // The key starts with the user's id, so muting is remembered for each player separately.
  EXPECT_EQ(Cookie::read("1001_muteSfx"), Value(true));
}

// A current match with a timer is what makes the bar run a match clock.
class TimedMatch final : public GameTournament {
 public:
  std::optional<Match> currentMatch() const override { return Match{.timer = 300}; }
};

TEST_F(GameViewTest, MatchClockTurnsRedForGoodAtAFifth) {
  GameFeatures->tournament = make<TimedMatch>();
  Game->secondsPerMatch = 300;
  open();
  bar().setTurn(GameBar::MY_TURN);
  const Ref<TextField> time = bar().matchTimer();
  // A fifth of 300 seconds is 60, and the limit itself is red already: 61 is white and 60 is red.
  // Time below zero is shown as zero.
  const std::tuple<std::int32_t, const char*, std::uint32_t> cases[] = {{600, "10:00", 0xFFFFFF},
                                                                        {61, "01:01", 0xFFFFFF},
                                                                        {60, "01:00", 0xFF0000},
                                                                        {-5, "00:00", 0xFF0000}};
  for (const auto& [seconds, text, colour] : cases) {
    bar().setMyMatchTime(seconds);
    EXPECT_EQ(time->text(), text);
    EXPECT_EQ(time->format().colour, colour);
  }
  // The opponent's turn takes the red away, but it returns with the player's turn although no new
  // time was set.
  bar().setTurn(GameBar::OP_TURN);
  EXPECT_EQ(time->format().colour, 0U);
  bar().setTurn(GameBar::MY_TURN);
  EXPECT_EQ(time->format().colour, 0xFF0000U);
}

class StakedScreen final : public StateBase, public GameScreen {
 public:
  std::int32_t currentBet() const override { return 100; }
  void exitGame() override {}
};

class MatchResultTest : public GameViewTest {
 protected:
  // The view is opened first because the session hands it to the result. The ids 7 and 1001 are
  // those that matchOver uses for the two players.
  MatchResultTest() : GameViewTest(TABLET) {
    open();
    const auto session = make<GameSession>();
    session->screen = Ref<GameScreen>(screen_);
    session->view = view_;
    session->level = Level::getFirst();
    session->myUser = StaticConfig->my_user;
    session->opUser = User::staticGet(7);
    result_ = make<MatchResult>(session,
                                MatchResult::Listeners{.onShown = {screen_, [this] { ++shown_; }}});
  }
  void matchOver(std::int32_t myScore, std::int32_t opScore) {
    const EnumMatchOver reason = EnumMatchOver::NORMAL_FINISH;
    // The opponent is listed first, so the player's score has to be found by id and not by
    // position.
    result_->gotMatchOver(
        {.finishedPlayers = {
             ContainerMatchOver{.playerId = 7, .reason = reason, .endScore = opScore},
             ContainerMatchOver{.playerId = 1001, .reason = reason, .endScore = myScore}}});
  }

  const EndGameDto win_{.matchId = "m", .winType = 1, .delta = 95, .tip = 5, .walletBalance = 1090};
  const Ref<StakedScreen> screen_ = make<StakedScreen>();
  Ref<MatchResult> result_;
  int shown_ = 0;
};

TEST_F(MatchResultTest, PopupFillsOnceInEitherOrder) {
  matchOver(100, 0);
  result_->gotResult(win_);
  EXPECT_FALSE(sees("endGamePopup.playAgainBtn"));
  result_->animationsFinished();
  EXPECT_TRUE(sees("Balance: $1,000"));
  // Had this been kept, the popup of the next match would open below before its own result came.
  result_->gotResult(win_);  // a repeated result must not serve the next match
  EXPECT_EQ(shown_, 1);

  matchOver(50, 50);
  result_->animationsFinished();
  EXPECT_FALSE(sees("endGamePopup.playAgainBtn"));
  result_->gotResult(win_);
  EXPECT_TRUE(sees("endGamePopup.playAgainBtn"));
  EXPECT_EQ(shown_, 2);
  // The first match counted for the player and the tie of 50 to 50 for the opponent.
  EXPECT_THAT(result_->scores(), testing::ElementsAre(1, 1));  // equal scores are a loss
}

}  // namespace
}  // namespace bg
