/*
 * Runs the wheels of the slot machine and the overlays of its winning lines. startSpin clears the
 * last win and starts the wheels one after another, and step then moves them on every frame.
 * setWheelSymbols hands each wheel the symbols to end on, and when the last wheel reports that it
 * is done, the owner is called back and can use showWin.
 */
#include "minigames/slots/reels.h"

#include "runtime/display/display_event.h"

#include <string>

namespace bg::Slots {

namespace {
constexpr double START_INTERVAL_SECONDS = 0.25;
}

Reels::Reels(const Ref<Container>& playfield, const Callbacks& callbacks)
    : ui(playfield), allStopped_(callbacks.allStopped) {
  for (std::int32_t id = 1; id <= SlotsConst::NUM_SYMBOLS; ++id) symbols_.emplace_back(id);
  for (std::int32_t id = 1; wheels_.size() < SlotsConst::NUM_WHEELS; ++id) {
    const auto wheel = ui.own(make<Wheel>(id, ui.get("wheel_" + std::to_string(id)), symbols_));
    playfield->add(wheel);
    ui.on(wheel, SlotsEvent::SPIN_DONE, {this, &Reels::wheelStopped});
    wheels_.push_back(wheel);
  }
  for (std::int32_t number = 1; number <= SlotsConst::NUM_LINES; ++number) {
    const auto clip = ui.get("lineNumbers/line_" + std::to_string(number));
    lines_.push_back(ui.own(make<Line>(clip, callbacks.lineReplayed)));
  }
  // The wheels were added to the playfield after the art's own parts, so the line overlays have to
  // be raised above them.
  ui.get("lineNumbers")->toTop();
}

void Reels::startSpin() {
  isSpinError_ = false;
  stoppedCount_ = 0;
  for (const Ref<Line>& line : lines_) line->stopAnimation();
  for (const Ref<Wheel>& wheel : wheels_) wheel->stopAnimation();
  // The wheels start at 0, 0.25 and 0.5 seconds.
  wheels_[0]->roll();
  ui.later(START_INTERVAL_SECONDS, {wheels_[1], &Wheel::roll});
  ui.later(2 * START_INTERVAL_SECONDS, {wheels_[2], &Wheel::roll});
  ui.on(ui.art(), DisplayEvent::FRAME, {this, &Reels::step});
}

void Reels::setWheelSymbols(const List<std::int32_t>& matrix) {
  for (std::size_t i = 0; i < SlotsConst::NUM_WHEELS; ++i) {
    // The matrix is stored row by row, three to a row, so the first wheel takes entries 0, 3 and
    // 6.
    wheels_[i]->addFinalSymbols({matrix[i], matrix[i + 3], matrix[i + 6]});
  }
}

void Reels::step() {
  for (const Ref<Wheel>& wheel : wheels_) wheel->updatePosition(isSpinError_);
}

void Reels::wheelStopped() {
  // The frame listener stays until the last wheel is done, as it moves all of them.
  if (++stoppedCount_ < SlotsConst::NUM_WHEELS) return;
  ui.art()->unlisten(DisplayEvent::FRAME, {this, &Reels::step});
  allStopped_();
}

void Reels::showWin(const WinningLine& win) {
  const auto index = static_cast<std::size_t>(win.index - 1);
  lines_.at(index)->showAnimation();
  // A big win lights its symbol on three wheels, any other on the first two.
  for (std::size_t i = 0; i < (win.isBigWin() ? 3 : 2); ++i) {
    wheels_[i]->animateSymbol(SlotsConst::LINES_IN_WHEELS[index][i]);
  }
}

}  // namespace bg::Slots
