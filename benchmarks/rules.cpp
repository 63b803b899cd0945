#include "rules/board_analyzer.h"
#include "rules/turns/possible_cells.h"
#include "runtime/world/world.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <vector>

namespace bg {
namespace {

class InWorld : public benchmark::Fixture {
 protected:
  static Ref<BackGammonBoard> newGame(std::int32_t seed) {
    const auto board = make<BackGammonBoard>();
    board->load(seed);
    return board;
  }

  /// Plays the open turn at random.
  void playTurn(BackGammonBoard& board) {
    while (!board.isFinalMove()) {
      const VectorCell& cells = board.getPossibleCells();
      const std::int32_t any = world_.random().below(static_cast<std::int32_t>(cells.size()));
      board.chooseCell(cells[static_cast<std::size_t>(any)]);
    }
    board.finishedMove();
  }

 private:
  SystemClock clock_;
  World world_{{clock_}};
  World::Entered inside_{world_};
};

/// What the board view asks when a turn opens, in the middle of a thousand games.
BENCHMARK_F(InWorld, choicesOfTurn)(benchmark::State& state) {
  std::vector<Ref<BackGammonBoard>> boards;
  for (std::int32_t seed = 1; seed <= 1000; ++seed) {
    boards.push_back(newGame(seed));
    while (boards.back()->currMoveNum() < 20) {
      boards.back()->newMove();
      playTurn(*boards.back());
    }
  }
  std::size_t next = 0;
  for (auto _ : state) {
    const Ref<BackGammonBoard>& board = boards[next++ % boards.size()];
    board->newMove();
    make<PossibleCells>(board)->calc();
  }
}

/// The forced-move analysis of every turn in ten thousand games.
BENCHMARK_DEFINE_F(InWorld, isOneOptionLeft)(benchmark::State& state) {
  std::clock_t slowest = 0;  // CPU time, so that a busy machine does not count
  for (auto _ : state) {
    for (std::int32_t seed = 1; seed <= 10000; ++seed) {
      const Ref<BackGammonBoard> board = newGame(seed);
      const auto analyzer = make<BoardAnalyzer>(board);
      while (board->getGameResult().isInProgress()) {
        board->newMove();
        const std::clock_t start = std::clock();
        analyzer->isOneOptionLeft();
        slowest = std::max(slowest, std::clock() - start);
        playTurn(*board);
      }
    }
  }
  state.counters["slowest_us"] = 1e6 * static_cast<double>(slowest) / CLOCKS_PER_SEC;
}
BENCHMARK_REGISTER_F(InWorld, isOneOptionLeft)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace bg
