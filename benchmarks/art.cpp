#include "runtime/art/art.h"

#include "runtime/display/render/renderer.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

#include <benchmark/benchmark.h>

namespace bg {
namespace {

constexpr const char* symbol = "end_game_popup";

/// A tablet that has shown nothing yet.
class Tablet {
 public:
  Tablet() : inside_(world_) { Art::setDevice("tablet"); }

  void show() {
    popup_ = Art::create(symbol);
    popup_->moveTo(700, 525);
    world_.stage().add(popup_);
  }
  void draw() { renderer_.draw(); }
  void hide() { popup_->detach(); }
  double countObjects() const { return count(*popup_); }

 private:
  static double count(const Container& container) {
    double objects = 0;
    for (const Ref<DisplayObject>& child : container.children()) {
      objects += 1 + (child.is<Container>() ? count(*child.as<Container>()) : 0);
    }
    return objects;
  }

  HandClock time_;
  World world_{{.clock = time_, .width = 1400, .height = 1050, .dpi = 160}};
  World::Entered inside_;
  Renderer renderer_{world_.stage(), Screen({1400, 1050}, nullptr)};
  Ref<Clip> popup_;
};

void symbolForTheFirstTime(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    auto tablet = std::make_unique<Tablet>();
    state.ResumeTiming();
    tablet->show();
    tablet->draw();
    state.PauseTiming();
    state.counters["objects"] = tablet->countObjects();
    tablet.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(symbolForTheFirstTime)->Unit(benchmark::kMillisecond);

/// The part of the above that any frame costs in which it appears.
void frameThatShowsIt(benchmark::State& state) {
  Tablet tablet;
  tablet.show();
  tablet.draw();
  for (auto _ : state) {
    state.PauseTiming();
    tablet.hide();
    tablet.draw();
    state.ResumeTiming();
    tablet.show();
    tablet.draw();
  }
}
BENCHMARK(frameThatShowsIt)->Unit(benchmark::kMillisecond);

void symbolOnceItIsCached(benchmark::State& state) {
  Tablet tablet;
  for (auto _ : state) {
    tablet.show();
    state.PauseTiming();
    tablet.draw();
    tablet.hide();
    state.ResumeTiming();
  }
}
BENCHMARK(symbolOnceItIsCached)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg
