#include "localserver/game/bot/evaluation.h"

#include <benchmark/benchmark.h>

namespace bg::local {
namespace {

/// One reply of the bot service where it has the most plays: fifteen blots and a double 1.
void BotReply(benchmark::State& state) {
  BoardView board;
  for (int point = 7; point < 7 + Pieces::COUNT; ++point) board.own.at[point] = 1;
  board.other.at[24] = 2;
  board.other.at[3] = 13;
  for (auto _ : state) {
    benchmark::DoNotOptimize(bestPlay(board, {1, 1}));
    benchmark::DoNotOptimize(winningChance(board));
  }
}
BENCHMARK(BotReply)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg::local
