/*
 * Compares the rules with recorded cases, one JSON object a line: the dice of a seed, the choices
 * in a position and whole games. Each case names a seed, from which the rolls follow, so a board
 * can be brought to the recorded state and asked what it offers. Choices and Games share the
 * number form of a roll from Vectors. Both set the custom opening on the class before they make
 * their board.
 */
#include "rules/board_analyzer.h"
#include "rules/dice/history_random.h"
#include "tests/rules/rules_test.h"

namespace bg {
namespace {

class Vectors : public RulesTest {
 protected:
  // A roll as two digits, the bigger die first: 6-1 becomes 61.
  static std::int32_t number(const Dices& dices) {
    return 10 * dices.biggerDice + dices.smallerDice;
  }
};

TEST_F(Vectors, DiceFollowFromTheSeed) {
  for (const Value& line : readCases("dice.jsonl")) {
    HistoryRandom random = HistoryRandom::backgammonRandom(line["seed"].as<std::int32_t>());
    const auto values = line["values"].as<Columns>();
    const auto dice = line["dice"].as<Columns>();
    for (std::int32_t turn = 0; turn < 40; ++turn) {
      const std::int32_t value = random.nextInt(turn);
      ASSERT_EQ(value, values[static_cast<std::size_t>(turn)]) << "seed " << random.nextInt(0);
      ASSERT_EQ(number(Dices(value)), dice[static_cast<std::size_t>(turn)]);
    }
  }
}

/// Every choice in a position: what is offered, in which order, and what it does.
class Choices : public Vectors {
 protected:
  // After the 6 of a 6-1 is used, 1 is left; a 3-3 with two steps to go has 6 left.
  static std::int32_t pipsLeft(const CurrMove& move) {
    const Dices& dices = move.dices;
    if (dices.isDouble()) return dices.biggerDice * move.getDoubleRemain();
    return dices.biggerDice * move.getDiceRemain(1) + dices.smallerDice * move.getDiceRemain(2);
  }

  // Source and target of each action in one flat list, in the order of the step, as after() reads
  // it.
  static Columns movedBy(const MoveStep& step) {
    Columns moved = Columns::make();
    for (const Action& action : step.actions) {
      moved.add(action.src->position.col);
      moved.add(action.target->position.col);
    }
    return moved;
  }

  // Works out the expected position from the counts alone, so the board is checked against a
  // second calculation.
  static BoardState after(const Columns& position, const Columns& moved) {
    std::vector<std::int32_t> counts = position.items();
    for (std::size_t i = 0; i < moved.size(); i += 2) {
      std::int32_t& from = counts[static_cast<std::size_t>(moved[i])];
      // The sign tells whose piece moves: 5 becomes 4 and adds 1 to the target, -5 becomes -4 and
      // adds -1. A source at 0 would be taken for Black's, so the pairs must come in order.
      const std::int32_t one = from > 0 ? 1 : -1;
      from -= one;
      counts[static_cast<std::size_t>(moved[i + 1])] += one;
    }
    return stateOf(Columns(counts));
  }

  static void check(const Value& line) {
    const auto position = line["pos"].as<Columns>();
    BackGammonBoard::setCustomOpen(stateOf(position));
    const auto board = make<BackGammonBoard>(OpeningType::Custom);
    // An empty turn uses up a roll, so the seed and the number of skipped turns together determine
    // the dice.
    const std::vector<Columns> skipped(static_cast<std::size_t>(line["skip"].as<std::int32_t>()),
                                       Columns::make());
    board->load(line["seed"].as<std::int32_t>(), List<Columns>(skipped));
    board->newMove();
    const auto sources = line["sources"].as<Columns>();
    EXPECT_EQ(board->getCurrColor().shortName(), line["side"].as<Text>());
    EXPECT_EQ(columnsOf(board->getPossibleCells()).items(), sources.items());
    if (board->currBgMove()) {
      EXPECT_EQ(number(board->currBgMove()->dices), line["dice"].as<std::int32_t>());
      EXPECT_EQ(board->currBgMove()->mustUseBothDice, line["both"].as<std::int32_t>() == 1);
      EXPECT_EQ(board->currBgMove()->mustUseBigDice, line["big"].as<std::int32_t>() == 1);
    }

    std::map<std::int32_t, std::vector<std::int32_t>> targets;
    // A play holds the source, the target, the pips left afterwards, the columns of the pieces
    // moved and the columns offered next.
    for (const Value& play : line["plays"].as<List<Value>>()) {
      const auto source = play[0].as<std::int32_t>();
      const auto target = play[1].as<std::int32_t>();
      targets[source].push_back(target);
      // Opens the turn afresh, so that each play starts from the same position and roll.
      board->undoMove();
      board->newMove();
      board->chooseCell(board->getCell2(source));
      const MoveStep step = board->chooseCell(board->getCell2(target));
      EXPECT_EQ(pipsLeft(*board->currBgMove()), play[2].as<std::int32_t>());
      EXPECT_EQ(movedBy(step).items(), play[3].as<Columns>().items());
      EXPECT_EQ(columnsOf(step.possibleCells).items(), play[4].as<Columns>().items());
      EXPECT_EQ(BoardState::createFromLogic(*board), after(position, movedBy(step)));
    }

    board->undoMove();
    board->newMove();
    for (const std::int32_t source : sources) {
      // The source itself is expected after its targets. Choosing it a second time drops the
      // choice, which the second check below uses to return to the full list of sources.
      targets[source].push_back(source);
      EXPECT_EQ(columnsOf(choose(board, {source})).items(), targets[source]);
      EXPECT_EQ(columnsOf(choose(board, {source})).items(), sources.items());
    }

    const auto analyzer = make<BoardAnalyzer>(board);
    // No choice is open at this point, so the analyzer judges the whole turn. The record holds
    // null where more than one way is left.
    EXPECT_EQ(analyzer->isOneOptionLeft(), !line["forced"].isNull());
    if (!line["forced"].isNull()) {
      EXPECT_EQ(analyzer->getMoves().items(), line["forced"].as<Columns>().items());
    }
  }
};

TEST_F(Choices, AreOfferedInOrder) {
  for (const char* file : {"choices.jsonl", "refused.jsonl"}) {
    int number = 0;
    for (const Value& line : readCases(file)) {
      SCOPED_TRACE(std::string(file) + ":" + std::to_string(++number));
      ASSERT_NO_THROW(check(line));
      if (HasFailure()) return;
    }
  }
}

class Games : public Vectors {
 protected:
  static void play(const Value& game) {
    BackGammonBoard::setCustomOpen(standard());
    const auto opening = OpeningType::byName(game["opening"].as<Text>());
    const auto board = make<BackGammonBoard>(opening);
    const auto analyzer = make<BoardAnalyzer>(board);
    const auto seed = game["seed"].as<std::int32_t>();
    board->load(seed);

    auto saved = List<Columns>::make();
    bool isPassedOver = false;
    // An item starts with the roll, or 0 for a player who is passed over, then 1 for a forced turn
    // and the scores of White and Black after it. The chosen columns follow from index 4.
    for (const Value& item : game["turns"].as<List<Value>>()) {
      const auto turn = item.as<Columns>();
      EXPECT_EQ(isPassedOver, turn[0] == 0);
      if (turn[0] != 0) {
        const Columns columns(std::vector<std::int32_t>(turn.begin() + 4, turn.end()));
        board->newMove();
        EXPECT_EQ(number(board->currBgMove()->dices), turn[0]);
        EXPECT_EQ(analyzer->isOneOptionLeft(), turn[1] == 1);
        if (turn[1] == 1) {
          EXPECT_EQ(analyzer->getMoves().items(), columns.items());
        }
        choose(board, columns);
        EXPECT_EQ(Board::userMove2Array(board->getCurrentMove()).items(), columns.items());
        saved.add(columns);
      }
      // finishedMove must not be called for a turn that nobody played. The flag is then false, so
      // two passed turns in a row would fail the check above.
      isPassedOver = turn[0] != 0 && board->finishedMove();
      EXPECT_EQ(board->getPlayerScore(PlayerColor::White), turn[2]);
      EXPECT_EQ(board->getPlayerScore(PlayerColor::Black), turn[3]);
    }

    const GameResult result = board->getGameResult();
    EXPECT_TRUE(result.isWin());
    EXPECT_EQ(result.winningColor().shortName(), game["winner"].as<Text>());
    EXPECT_EQ(result.price(result.winningColor()), game["level"].as<std::int32_t>());
    const auto places = placesOf(board);
    for (std::size_t id = 0; id < places.size(); ++id) {
      // The record names the piece at each height of a column, so two pieces of one colour that
      // changed places are noticed, too.
      const auto [column, height] = places[id];
      EXPECT_EQ(game["stacks"][column][height], Value(id));
    }

    const auto again = make<BackGammonBoard>(opening);
    // Turns passed over were not saved, so the load has to find them by itself.
    again->load(seed, saved);
    EXPECT_EQ(placesOf(again), places);
  }
};

TEST_F(Games, MatchTheRecordedGames) {
  int number = 0;
  for (const Value& game : readCases("games.jsonl")) {
    SCOPED_TRACE("game " + std::to_string(++number));
    ASSERT_NO_THROW(play(game));
    if (HasFailure()) return;
  }
}

}  // namespace
}  // namespace bg
