/*
 * Times one popup symbol in three situations: shown on a new tablet, shown again after being
 * detached, and created repeatedly on the same tablet. The benchmarks share FreshTablet, whose
 * show must come before hide or countObjects, because those use the clip that show creates. Setup
 * and teardown run with the timer paused.
 */
#include "runtime/art/art.h"

#include "benchmarks/tablet.h"

#include <benchmark/benchmark.h>

namespace bg {
namespace {

constexpr const char* symbol = "end_game_popup";

/// A tablet that has shown nothing yet.
class FreshTablet : public Tablet {
 public:
  FreshTablet() { Art::setDevice("tablet"); }

  void show() {
    popup_ = Art::create(symbol);
    popup_->moveTo(700, 525);
    stage().add(popup_);
  }
  void hide() { popup_->detach(); }
  double countObjects() const { return count(*popup_); }

 private:
  static double count(const Container& container) {
    double objects = 0;
    for (const Ref<DisplayObject>& child : container.children()) {
      // Adds one for the child itself and then everything below it, so a container holding two
      // leaves counts as 3.
      objects += 1 + (child.is<Container>() ? count(*child.as<Container>()) : 0);
    }
    return objects;
  }

  Ref<Clip> popup_;
};

void symbolForTheFirstTime(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    auto tablet = std::make_unique<FreshTablet>();
    state.ResumeTiming();
    tablet->show();
    tablet->draw();
    state.PauseTiming();
    state.counters["objects"] = tablet->countObjects();
    // The tablet's world is current while it lives, so this one has to be gone before the next
    // iteration builds another.
    tablet.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(symbolForTheFirstTime)->Unit(benchmark::kMillisecond);

/// The part of the above that any frame costs in which it appears.
void frameThatShowsIt(benchmark::State& state) {
  FreshTablet tablet;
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
  FreshTablet tablet;
  for (auto _ : state) {
    tablet.show();
    // Drawing stays outside the measure, which leaves creating, placing and adding the clip.
    state.PauseTiming();
    tablet.draw();
    tablet.hide();
    state.ResumeTiming();
  }
}
BENCHMARK(symbolOnceItIsCached)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg
