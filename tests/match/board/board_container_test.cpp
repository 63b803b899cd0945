/*
 * Checks how the board shows and animates what the rules engine holds: stacked and borne-off
 * pieces, replaced art, replayed turns, the doubling cube, dice and dice cups. A test sets a
 * position with the fixture's start, acts on the board or taps its controls, winds the test clock
 * and then compares the display with the engine. Columns are those of the engine, two above the
 * index in the points array, and White moves towards the higher ones.
 */
#include "match/board/dice_graphics.h"
#include "match/doubling/double_event.h"
#include "runtime/world/frame_rate.h"
#include "tests/match/board/board_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Searches depth first: a child of the root that has the name and type wins over deeper ones. A
// child that is no container ends its branch, and null means that nothing matched.
template <class Class>
Ref<Class> find(const Ref<Container>& root, std::string_view name) {
  if (const auto found = root->child<Class>(name)) return found;
  for (const Ref<DisplayObject>& child : root->children()) {
    const auto container = child.as<Container>();
    if (const auto found = container ? find<Class>(container, name) : nullptr) return found;
  }
  return nullptr;
}

TEST_F(BoardTest, TallStackIsSqueezedWithItsLowerPiecesInFront) {
  // Seven White pieces on column 2 and eight borne off make fifteen. The parent's children come in
  // drawing order, so the expected heights also fix which piece lies in front.
  start(6, 1, {.points = {7, 0, 0, 0, 0, -15}, .whiteOff = 8});
  std::vector<double> heights;
  for (const auto& shown : board_->getPieceGraphics(logic_->getPieces()[0])->parent()->children()) {
    if (shown.as<PieceGraphics>()->piece->getCell() == logic_->getCell2(2)) {
      heights.push_back(shown->y());
    }
  }
  // From slot 1 to slot 5 in steps of 24.67, cut towards 0.
  EXPECT_THAT(heights, ElementsAre(-179, -154, -129, -105, -80, -55, -31));
  const auto borneOff = board_->getPieceGraphics(logic_->getCell2(27)->peek());
  EXPECT_EQ(borneOff->wrapped().as<Clip>()->label(), "vertical bottom");
  EXPECT_TRUE(showsEnginePosition());
}

TEST_F(BoardTest, NewArtReplacesTheOldUnlessItHasNoPieces) {
  const Ref<Clip> vegas = Art::create("boards/vegas");
  const Ref<Container> old = board_->getAsset();
  board_->setAsset(vegas);
  // A container without pieces is refused, so the board keeps the art set before it.
  board_->setAsset(make<Container>());
  start(6, 1);
  EXPECT_EQ(board_->getAsset(), vegas);
  EXPECT_FALSE(old->stage());
  EXPECT_TRUE(showsEnginePosition());
}

TEST_F(BoardTest, ReplayTakesItsTimeAndCompletesOnce) {
  // The second turn holds columns that the engine refuses.
  for (const List<std::int32_t>& turn : {List<std::int32_t>{13, 20}, {5, 99, 13, 19}}) {
    // The player is Black, so White's first turn is the opponent's and is replayed. 13 to 20
    // spends the 6 and the 1 on one piece.
    start(6, 1, OPENING, PlayerColor::Black);
    std::int32_t completions = 0;
    board_->movePieces(turn, {board_, [&] { ++completions; }});
    pass(750);
    EXPECT_EQ(completions, 0);
    pass(200);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(logic_->getTotalMovesMade(), 1);
    EXPECT_TRUE(showsEnginePosition());
  }
}

TEST_F(BoardTest, StoppedReplayLeavesNoTraceInTheNextMatch) {
  start(6, 1, OPENING, PlayerColor::Black);
  board_->movePieces({13, 20}, {board_, [] { ADD_FAILURE() << "completed"; }});
  pass(200);
  start(6, 1);
  roll();
  EXPECT_TRUE(showsEnginePosition());
  EXPECT_TRUE(board_->takesMoves());
}

TEST_F(BoardTest, DoubleIsOfferedOnlyBeforeTheRollWithAFreeCube) {
  std::vector<std::int32_t> offers;
  board_->listen(DoubleEvent::DOUBLE,
                 {board_, [&](const DoubleEvent& event) { offers.push_back(event.doubleCube); }});
  board_->setEnableBets(true);
  start(6, 1);
  EXPECT_FALSE(sees("game.doubleBtn")) << "in the first turn";

  start(6, 1, OPENING, PlayerColor::Black);
  board_->movePieces({13, 20}, {});
  pass(1000);
  nextTurn();
  // Each case but the last fails one condition: the cube is on the upper side, stands at 64, or
  // bets are off. The last leaves a cube of 4 on the lower side, which the taps below offer to
  // raise to 8; the second tap must not send another offer.
  const std::tuple<DoublingCube::Side, std::int32_t, bool, bool> cases[] = {
      {DoublingCube::UP, 2, true, false},
      {DoublingCube::DOWN, 64, true, false},
      {DoublingCube::CENTER, 1, false, false},
      {DoublingCube::DOWN, 4, true, true}};
  for (const auto& [side, value, bets, allowed] : cases) {
    board_->setEnableBets(bets);
    board_->setDoublingCube(side, value);
    EXPECT_EQ(canTap("game.doubleBtn"), allowed) << value;
  }
  tap("game.doublingCube");
  tap("game.doublingCube");
  EXPECT_THAT(offers, ElementsAre(8));
  EXPECT_FALSE(sees("game.rollBtn"));

  tapAt(board_->localToGlobal({BoardContainer::BOARD_CENTER_X, BoardContainer::BOARD_CENTER_Y}));
  board_->setTurn(true, true);
  tap("game.rollBtn");  // at once, though its place was tapped too early
  board_->setEnableBets(true);
  EXPECT_FALSE(sees("game.doubleBtn")) << "while the dice roll";
}

TEST_F(BoardTest, DiceShowTheRollAndRingsTheUsesLeft) {
  const auto dice = find<DiceGraphics>(board_, "game.myDice");
  const auto rings = [&] {
    return dice->at(0).as<Clip>()->label() + " " + dice->at(1).as<Clip>()->label();
  };
  start(5, 3);
  roll();
  EXPECT_EQ(find<Clip>(dice, "dots1")->frame(), 5);
  EXPECT_EQ(find<Clip>(dice, "dots2")->frame(), 3);
  tapColumn(13);
  EXPECT_EQ(rings(), "none half");

  // The first roll of a match is never a double, so this finds one for Black's first turn.
  do {
    // White's turn is passed with an empty list, so the second newMove gives Black's first roll.
    board_->load(world().random().below(10000));
    board_->newMove();
    board_->movePieces(List<std::int32_t>::make(), {});
    board_->newMove();
  } while (logic_->currBgMove()->dices.toString() != "2-2");
  board_->setColor(false);
  nextTurn();
  roll();
  // A double gives four uses, two for each die. A ring goes from full to half to none, and the
  // first die is spent before the second.
  for (const char* expected : {"full full", "half full", "none full", "none half"}) {
    EXPECT_EQ(rings(), expected);
    tapColumn(14);
  }
}

TEST_F(BoardTest, DiceComeToRestWhenTicksComeEarly) {
  start(6, 1);
  board_->rollDice({});
  for (std::int32_t tick = 0; tick < 120; ++tick) {
    pass(10);
    world().stage().dispatch(DisplayEvent(DisplayEvent::FRAME));
  }
  EXPECT_TRUE(board_->takesMoves());
}

TEST_F(BoardTest, DiceComeToRestAndShowTheRollWhenFramesComeLate) {
  setFrameRate(1);  // one frame skips the whole roll, with the frame at which the dots are set
  start(5, 3);
  std::int32_t rests = 0;
  board_->rollDice({board_, [&] { ++rests; }});
  pass(4000);
  EXPECT_EQ(rests, 1);
  EXPECT_TRUE(board_->takesMoves());
  EXPECT_EQ(find<Clip>(board_, "dots1")->frame(), 5);
  EXPECT_EQ(find<Clip>(board_, "dots2")->frame(), 3);
}

TEST_F(BoardTest, CupThrowsTheDiceAndItsUseIsReported) {
  std::vector<std::pair<std::int32_t, bool>> used;
  board_->setOnItemUsed(
      {board_, [&](std::int32_t id, bool isMine) { used.emplace_back(id, isMine); }});
  start(6, 1);
  const Ref<Clip> cup = Art::create("cup");
  board_->setMyCup(cup, 7);
  board_->setOpCup(Art::create("cup"), 8);
  roll();
  // The second that roll waits is not enough with a cup: no column is open until the throw ends.
  // Only the player's own item, 7, is reported.
  EXPECT_THAT(available(), IsEmpty());
  pass(700);
  EXPECT_THAT(available(), ElementsAre(2, 13, 18, 20));
  EXPECT_FALSE(cup->stage());
  EXPECT_THAT(used, ElementsAre(std::pair{7, true}));
}

}  // namespace
}  // namespace bg
