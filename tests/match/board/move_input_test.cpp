/*
 * Turns presses, moves and releases of the pointer into chosen moves and checks them against the
 * engine: taps, drags, hovering and the end of a turn. On a phone a complete choice starts a
 * countdown of three seconds with buttons to undo it or be done; on a tablet it finishes the turn
 * at once. Timing matters, since the length of a press and the gap between taps decide what they
 * mean.
 */
#include "app/helpers/display_utils.h"
#include "match/board/board_buttons.h"
#include "match/board/dice_graphics.h"
#include "runtime/driver/control.h"
#include "tests/match/board/board_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

TEST_F(BoardTest, BlackSeesTheBoardFromItsOwnSide) {
  BoardState position = OPENING;
  position.points[23] = position.points[22] = -1;
  start(6, 1, position, PlayerColor::Black);
  board_->movePieces({13, 19, 18, 19}, {});
  pass(2000);
  nextTurn();
  roll();

  // For Black the cells are mirrored, screen cell 27 - n for column n: column 1 lies on cell 26,
  // and cell 3 below is column 24.
  EXPECT_EQ(board_->getCellGraphics(1)->col, 26);
  EXPECT_TRUE(showsEnginePosition());
  Input::current().press(board_->localToGlobal({188, -179}));  // screen cell 3
  EXPECT_THAT(chosen(), ElementsAre(24));
}

TEST_F(BoardTest, TapPlaysTheBiggerDieAndASecondQuickTapPutsItsPieceBack) {
  start(6, 1);
  tapColumn(13);
  EXPECT_THAT(chosen(), IsEmpty()) << "the dice are not rolled yet";
  roll();

  Input::current().press(placeOf(13));
  pass(150);
  Input::current().release(placeOf(13));
  EXPECT_THAT(chosen(), ElementsAre(13, 19));
  // The pips left: 167 in the opening less the 6 played.
  EXPECT_TRUE(sees("161"));

  pass(300);
  tapAt(placeOf(18));
  EXPECT_THAT(chosen(), ElementsAre(13, 19));
  EXPECT_EQ(piecesMoved_, 2);
  EXPECT_TRUE(showsEnginePosition());
}

TEST_F(BoardTest, ASlowTapPlaysUnlessTheFingerMovesOrItIsTheSecondOne) {
  struct Case {
    const char* name;
    std::int64_t hold;  // milliseconds
    double way = 0;     // that the finger moves, in pixels
    std::int32_t taps = 1;
    std::size_t moves = 0;
  };
  for (const Case& each :
       {Case{.name = "slow", .hold = 450, .moves = 1}, Case{.name = "held", .hold = 550},
        Case{.name = "moved", .hold = 250, .way = 25},
        Case{.name = "double", .hold = 300, .taps = 2, .moves = 1},
        Case{.name = "on and on", .hold = 300, .taps = 3, .moves = 2}}) {
    SCOPED_TRACE(each.name);
    // With 6 and 5 both dice can be played from column 13, so a third tap has a move left to make.
    // With a 1 it would not, as Black holds 14.
    start(6, 5);
    roll();
    pass(600);
    for (std::int32_t i = 0; i < each.taps; ++i) {
      Input::current().press(placeOf(13));
      Input::current().move(placeOf(13) + Point{each.way, 0});
      pass(each.hold);
      Input::current().release(Input::current().place());
      pass(250);
    }
    EXPECT_EQ(chosen().size(), 2 * each.moves);
  }
}

TEST_F(TabletBoardTest, DraggedPieceFollowsThePointerAndLandsOnlyOnATarget) {
  start(6, 1);
  roll();
  const Ref<PieceGraphics> piece = board_->getPieceGraphics(logic_->getCell2(2)->peek());
  hold(2, {600, 500});
  EXPECT_EQ(piece->localToGlobal({}), (Point{600, 500}));
  // Column 2 itself and the targets for 1 and 6. Column 9, for both dice together, is held by
  // three Black pieces.
  EXPECT_THAT(available(), ElementsAre(2, 3, 8));
  Input::current().release(placeOf(4));
  drag(2, placeOf(2));
  EXPECT_THAT(chosen(), IsEmpty());
  EXPECT_FALSE(sees("game.undoBtn"));

  drag(2, placeOf(8) + Point{16, 0});  // the cell of the bar reaches there
  EXPECT_THAT(chosen(), ElementsAre(2, 8));
  EXPECT_TRUE(showsEnginePosition());
  EXPECT_TRUE(canTap("game.undoBtn"));
}

TEST_F(BoardTest, PieceLandsOnATargetBelowItemDice) {
  start(6, 1);
  board_->setMyDice(Art::create("items/animations/lucky_dice")->child<Clip>("item"), 1);
  roll();
  const Point onDie = board_->localToGlobal({180, 10});
  // The die lies above the target, so the drop must not go by the topmost object.
  EXPECT_EQ(world().stage().objectAt(onDie)->name(), "game.myDice");
  drag(2, onDie);
  EXPECT_THAT(chosen(), ElementsAre(2, 3));
}

TEST_F(TabletBoardTest, PieceInHandIsNeverLost) {
  const std::pair<const char*, std::function<void()>> endings[] = {
      {"released outside",
       [] {
         Input::current().release({-20, 5000});
       }},
      {"pointer lost", [] { Input::current().leave(); }},
      {"turn passed", [&] { board_->setTurn(false, true); }},
      {"match over", [&] { board_->finish(); }}};
  for (const auto& [name, end] : endings) {
    SCOPED_TRACE(name);
    start(6, 1);
    roll();
    // Held over a legal target, so that an ending which dropped the piece there by mistake would
    // show as a move.
    hold(13, placeOf(19));
    end();
    pass(40);
    Input::current().move({10, 10});
    EXPECT_THAT(chosen(), IsEmpty());
    EXPECT_TRUE(showsEnginePosition());
  }
}

TEST_F(BoardTest, PieceDraggedOffThePhonesBoardGoesBack) {
  start(6, 1);
  roll();
  // On the phone a held piece goes back as soon as the pointer leaves the board, here between 339
  // and 340, without a release.
  hold(13, board_->localToGlobal({339, 0}));
  EXPECT_THAT(chosen(), ElementsAre(13));
  Input::current().move(board_->localToGlobal({340, 0}));
  pass(40);
  EXPECT_THAT(chosen(), IsEmpty());
  EXPECT_TRUE(showsEnginePosition());
}

TEST_F(BoardTest, PieceIsBorneOffByADragIntoTheTray) {
  BoardState position;
  position.points[0] = -15;
  // All of White's pieces stand six pips from being off, so the 6 takes one into the tray, column
  // 27.
  position.points[18] = 15;
  start(6, 1, position);
  roll();
  drag(20, placeOf(27));
  EXPECT_EQ(board_->getMyCollectedPieces(), 1);
  EXPECT_TRUE(showsEnginePosition());
}

TEST_F(TabletBoardTest, HoveringOverASourceShowsItsTargets) {
  start(6, 1);
  roll();
  Input::current().move(placeOf(13));
  // 19 takes the 6 and 20 both dice; 14, for the 1, is blocked. Over an empty column the sources
  // show again.
  EXPECT_THAT(available(), ElementsAre(13, 19, 20));
  Input::current().move(placeOf(5));
  EXPECT_THAT(available(), ElementsAre(2, 13, 18, 20));
}

TEST_F(TabletBoardTest, LastChoiceFinishesTheTurnBeforeTheEngineCommitsIt) {
  start(6, 1);
  roll();
  tapColumn(13);
  tapColumn(18);
  EXPECT_THAT(finished_, ElementsAre(Columns{13, 19, 18, 19}));
  EXPECT_EQ(turnsWhenFinished_, 0);
  EXPECT_EQ(logic_->getTotalMovesMade(), 1);
  EXPECT_FALSE(sees("game.undoBtn"));
  EXPECT_THAT(available(), IsEmpty());
  EXPECT_FALSE(board_->takesMoves());
}

class CountdownTest : public BoardTest {
 protected:
  // Plays the whole roll, 13 to 19 and 18 to 19, so the countdown already runs when a test begins.
  CountdownTest() {
    start(6, 1);
    roll();
    tapColumn(13);
    tapColumn(18);
  }
};

TEST_F(CountdownTest, FinishesTheTurnOnceAfterThreeSeconds) {
  pass(2900);
  EXPECT_THAT(finished_, IsEmpty());
  pass(200);
  EXPECT_FALSE(sees("game.doneBtn"));
  pass(5000);
  EXPECT_THAT(finished_, ElementsAre(Columns{13, 19, 18, 19}));
}

TEST_F(CountdownTest, UndoAndDoneCoverNeitherTheDiceNorAStackOfFive) {
  constexpr double RADIUS = 18;  // of a piece
  const auto buttons = Utils::findDisplayObject<BoardButtons>(board_);
  for (const Ref<Button>& button : {buttons->undoBtn, buttons->doneBtn}) {
    SCOPED_TRACE(button->name());
    const Rect place = button->boundsIn(*board_);
    for (const auto& dice : Utils::findDisplayObjects<DiceGraphics>(board_)) {
      EXPECT_FALSE(dice->visible() && place.meets(dice->boundsIn(*board_)));
    }
    for (std::int32_t column = 2; column <= 25; ++column) {
      // The fifth piece of a stack, taken as a square around the origin of its slot.
      const auto box = board_->getCellGraphics(column)->getBox(4);
      const Point fifth = board_->globalToLocal(box->localToGlobal({}));
      EXPECT_FALSE(place.meets({fifth.x - RADIUS, fifth.y - RADIUS, 2 * RADIUS, 2 * RADIUS}))
          << "column " << column;
    }
  }
}

TEST_F(CountdownTest, DoneEndsIt) {
  pass(2900);
  tap("game.doneBtn");
  EXPECT_EQ(finished_.size(), 1U);
  pass(5000);
  EXPECT_EQ(finished_.size(), 1U);
}

TEST_F(CountdownTest, UndoStopsItAndTakesBackOneStepAtATime) {
  pass(1000);
  tap("game.undoBtn");
  // A pointer resting on the button would hold the countdown as well, so it moves away to prove
  // that undo stopped it.
  Input::current().move({10, 10});
  pass(5000);
  EXPECT_THAT(finished_, IsEmpty());
  EXPECT_THAT(chosen(), ElementsAre(13, 19));
  EXPECT_FALSE(sees("game.doneBtn"));
  EXPECT_TRUE(showsEnginePosition());

  tap("game.undoBtn");
  EXPECT_THAT(chosen(), IsEmpty());
  EXPECT_FALSE(sees("game.undoBtn"));
}

TEST_F(CountdownTest, StandsStillWhileAFingerRestsOnUndo) {
  // Qualified because the fixture's own placeOf, which takes a column, hides the free function.
  const Point undo = bg::placeOf(world().stage(), "game.undoBtn");
  pass(2800);
  // 2.8 of the 3 seconds are spent. The press keeps the other 0.2, which run out between 100 and
  // 300 ms after the pointer leaves the button.
  Input::current().press(undo);
  pass(1000);
  EXPECT_THAT(finished_, IsEmpty());
  Input::current().move({10, 10});
  pass(100);
  EXPECT_THAT(finished_, IsEmpty());
  pass(200);
  EXPECT_EQ(finished_.size(), 1U);
}

TEST_F(CountdownTest, EndOfTheMatchStopsIt) {
  board_->finish();
  pass(5000);
  EXPECT_THAT(finished_, IsEmpty());
}

}  // namespace
}  // namespace bg
