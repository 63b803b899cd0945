#include "app/services/factory.h"
#include "benchmarks/tablet.h"
#include "config/static_config.h"
#include "match/board/board_container.h"
#include "match/board/cell_graphics.h"
#include "runtime/art/art.h"
#include "runtime/input/input.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace bg {
namespace {

/// A board at its size on a tablet, drawn in software, with the player's dice rolled.
class TabletBoard : public Tablet {
 public:
  TabletBoard() {
    Art::setDevice("tablet");
    Factory::create(make<OfflineFactory>());
    StaticConfig->my_user = make<User>();
    StaticConfig->my_user->addWin();  // the first match shows no highlights
    const auto logic = make<BackGammonBoard>();
    board_ = make<BoardContainer>(logic, make<BoardAnalyzer>(logic));
    board_->moveTo(700, 525);
    board_->setScale(1.6);
    stage().add(board_);
    board_->setAsset(Art::create("boards/royal_palace"));
    board_->reset();
    board_->setColor(true);
    board_->load(1);
    board_->newMove();
    roll();
    while (!board_->takesMoves()) frame();
  }

  void roll() {
    board_->deactivateAllCells();
    board_->setTurn(true, false);
    board_->rollDice({board_, &BoardContainer::showPossibleCells});
  }
  BoardContainer& board() { return *board_; }

 private:
  Ref<BoardContainer> board_;
};

/// Must stay under 5 ms.
void frameWithADraggedPiece(benchmark::State& state) {
  TabletBoard tablet;
  Input::current().press(tablet.board().getCellGraphics(13)->getBox(0)->localToGlobal({}));
  double turn = 0;
  for (auto _ : state) {
    turn += 0.1;
    Input::current().move({700 + 380 * std::cos(turn), 525 + 260 * std::sin(turn)});
    tablet.frame();
  }
  if (!Input::current().dragged()) state.SkipWithError("no piece is in hand");
}
BENCHMARK(frameWithADraggedPiece)->Unit(benchmark::kMillisecond);

/// Must stay under 5 ms.
void frameWithRollingDice(benchmark::State& state) {
  TabletBoard tablet;
  for (auto _ : state) {
    if (tablet.board().takesMoves()) tablet.roll();
    tablet.frame();
  }
}
BENCHMARK(frameWithRollingDice)->Unit(benchmark::kMillisecond);

/// Must stay under 1 ms, which is 3 % of a core.
void frameOfAWaitingBoard(benchmark::State& state) {
  TabletBoard tablet;
  for (auto _ : state) tablet.frame();
}
BENCHMARK(frameOfAWaitingBoard)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg
