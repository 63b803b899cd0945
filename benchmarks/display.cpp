/*
 * Times two opposite kinds of frame on the same scene: one where all 400 pictures move, and one
 * where just a text changes. Board builds the scene and draws it once, so the first full drawing
 * is not measured. Both benchmarks then alternate a change with a draw.
 */
#include "benchmarks/tablet.h"
#include "runtime/display/drawing.h"
#include "runtime/display/text/text_field.h"

#include <benchmark/benchmark.h>

namespace bg {
namespace {

/// A background, 400 pictures of 60 x 60, and a clock above them.
class Board : public Tablet {
 public:
  Board() {
    const auto back = make<Container>();
    back->drawing()
        ->fillGradient({0, 0}, {0, 1050}, {{0x205030}, {0x103020, 1, 1}})
        .rect({0, 0, 1400, 1050});
    stage().add(back);
    for (int i = 0; i < 400; ++i) {
      const auto piece = make<Container>();
      // Gives fourteen greys, from 0x111111 for i = 0 to 0xEEEEEE for i = 13.
      piece->drawing()->fill(0x111111U * (i % 14 + 1)).circle({0, 0}, 30);
      // The bar makes a turn visible, which a plain circle would not.
      piece->drawing()->fill(0xFFFFFF).rect({-10, -2, 20, 4});
      if (i % 10 == 1) piece->setAlpha(0.5);
      stage().add(piece);
      pieces_.push_back(piece);
    }
    clock_ = make<TextField>("0", TextFormat{.size = 30, .colour = 0xFFFFFF});
    clock_->moveTo(650, 500);
    stage().add(clock_);
    movePieces();
    draw();
  }

  void movePieces() {
    ++frame_;
    for (int i = 0; i < 400; ++i) {
      DisplayObject& piece = *pieces_[static_cast<std::size_t>(i)];
      // Twenty columns and twenty rows; the last piece starts from (1294, 952), and the shifts of
      // up to 39 and 29 keep it on the screen.
      piece.moveTo(40 + i % 20 * 66 + frame_ % 40, 40 + i / 20 * 48 + frame_ % 30);
      if (i % 10 == 2) piece.setScale(0.8 + frame_ % 20 * 0.02);
      if (i % 10 == 3) piece.setRotation(frame_ * 5);
    }
  }
  void tick() { clock_->setText(std::to_string(++frame_)); }

 private:
  std::vector<Ref<DisplayObject>> pieces_;
  Ref<TextField> clock_;
  int frame_ = 0;
};

void frameInWhichEverythingMoves(benchmark::State& state) {
  Board board;
  for (auto _ : state) {
    board.movePieces();
    board.draw();
  }
}
BENCHMARK(frameInWhichEverythingMoves)->Unit(benchmark::kMillisecond);

void frameInWhichAClockTicks(benchmark::State& state) {
  Board board;
  for (auto _ : state) {
    board.tick();
    board.draw();
  }
}
BENCHMARK(frameInWhichAClockTicks)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg
