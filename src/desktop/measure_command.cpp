#include "desktop/measure_command.h"

#include "app/app.h"
#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "runtime/display/stage.h"
#include "runtime/driver/driver.h"
#include "runtime/world/world.h"

#include <sys/resource.h>

#include <algorithm>
#include <ctime>
#include <iomanip>
#include <map>
#include <sstream>
#include <utility>
#include <vector>

namespace bg {

namespace {

/// A popup's opening includes the frames in which it grows and is then drawn sharp.
constexpr std::int32_t OPENING_FRAMES = 8;

/// A clock's time in milliseconds. CLOCK_THREAD_CPUTIME_ID counts what this thread has worked:
/// without waiting and other programs.
double timeOf(clockid_t clock) {
  timespec time{};
  ::clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

std::int64_t peakResidentMegabytes() {
  rusage usage{};
  ::getrusage(RUSAGE_SELF, &usage);
  return usage.ru_maxrss / 1024;
}

/// Times the frames that change the picture. A frame's time is all the work since the frame before:
/// answers, timers, input and drawing. Drawing counts for as long as it lasts, since other threads
/// may take part in it.
class FrameMeter final : public Object {
 public:
  FrameMeter() {
    World::current().frames().join(Frames::Phase::Draw, {this, &FrameMeter::endFrame});
    App::addEventListener(AppEvent::POPUP_OPENED, {this, &FrameMeter::popupOpened});
    App::addEventListener(AppEvent::CHANGE_STATE, {this, &FrameMeter::screenChanged});
  }

  /// Describes the frames so far, and forgets them.
  std::string takeReport(const Text& title) {
    std::vector<double> times = std::exchange(times_, {});
    if (times.empty()) return "";
    std::ranges::sort(times);
    std::ostringstream report;
    report << std::fixed << std::setprecision(1) << title << ": " << times.size()
           << " frames, median " << times[times.size() / 2] << " ms, 99 % "
           << times[times.size() * 99 / 100] << " ms, slowest " << times.back() << " ms; peak "
           << peakResidentMegabytes() << " MB\n";
    for (const auto& [view, time] : std::exchange(slowestOpenings_, {})) {
      report << std::setw(8) << time << " ms  " << view << '\n';
    }
    return report.str();
  }

 private:
  void popupOpened(const AppEvent& event) {
    popup_ = event.data["id"].as<Text>();
    openingFramesLeft_ = OPENING_FRAMES;
  }

  void screenChanged() { newScreen_ = classNameOf(typeid(*Screens::getState())); }

  /// A frame that enters a screen counts for the screen, even if a popup opens with it.
  void endFrame() {
    const double worked = timeOf(CLOCK_THREAD_CPUTIME_ID) - lastEnd_;
    const double begin = timeOf(CLOCK_MONOTONIC);
    const bool hasChanged = World::current().stage().draw();
    const double time = worked + timeOf(CLOCK_MONOTONIC) - begin;
    lastEnd_ = timeOf(CLOCK_THREAD_CPUTIME_ID);
    if (hasChanged) times_.push_back(time);
    if (!newScreen_.empty()) {
      noteOpening(std::exchange(newScreen_, {}), time);
    } else if (openingFramesLeft_ > 0) {
      noteOpening(popup_, time);
    }
    if (openingFramesLeft_ > 0) --openingFramesLeft_;
  }

  void noteOpening(const std::string& view, double time) {
    double& slowest = slowestOpenings_[view];
    slowest = std::max(slowest, time);
  }

  double lastEnd_ = timeOf(CLOCK_THREAD_CPUTIME_ID);
  std::vector<double> times_;
  std::map<std::string, double> slowestOpenings_;  // by the class of the screen or popup
  std::string newScreen_;                          // entered in this frame
  std::string popup_;
  std::int32_t openingFramesLeft_ = 0;
};

const PerWorld<FrameMeter> meter{};

}  // namespace

void addMeasureCommand() {
  Driver::current().add("measure", [](Driver::Command& command) {
    command.output = meter->takeReport(command.words);
    return true;
  });
}

}  // namespace bg
