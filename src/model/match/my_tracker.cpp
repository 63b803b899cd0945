/*
 * Measures two independent waits, each with its own start mark and one-shot timer, and sends their
 * outcomes to analytics. A start sets the mark; the first end or the time-out reports the seconds
 * passed and clears it. Later ends then find no mark and send nothing, so callers may end a wait
 * without knowing whether it still runs.
 */
#include "model/match/my_tracker.h"

#include "app/helpers/time_measure.h"
#include "app/services/kont_agent.h"
#include "runtime/world/timer.h"
#include "runtime/world/world.h"

#include <string>

namespace bg {

namespace {

constexpr std::int64_t TIMEOUT_SECONDS = 12;

Text hourInUTC() {
  // Whole hours since the epoch, modulo 24: 90,000,000 ms are 25 hours, which gives "1".
  const auto milliseconds = static_cast<std::int64_t>(World::current().clock().date().milliseconds);
  return std::to_string(milliseconds / 3'600'000 % 24);
}

class Wait final : public Object {
 public:
  explicit Wait(const char* timeoutEvent) {
    const auto timeOut = [this, timeoutEvent] {
      // Reports the fixed limit instead of the measured time. stop() follows, as it clears the
      // mark that the report needs.
      report(timeoutEvent, TIMEOUT_SECONDS);
      stop();
    };
    timer_->listen(Timer::COMPLETE, {this, timeOut});
  }

  /// A second start moves the mark, but not the time-out.
  void start(const char* event) {
    mark_.setTime();
    timer_->start();
    KontAgent::trackEvent(event, hourInUTC());
  }
  void report(const char* event) const { report(event, mark_.secondsPassed()); }
  void end(const char* event) {
    report(event);
    stop();
  }

 private:
  void report(const char* event, std::int64_t seconds) const {
    // Without a mark nothing was started, or it has already ended.
    if (mark_.isTimeSet()) KontAgent::trackEvent(event, std::to_string(seconds), hourInUTC());
  }
  void stop() {
    mark_.clearTime();
    // Readies the timer for the next start, and keeps it from reporting a time-out for a wait that
    // has ended.
    timer_->reset();
  }

  TimeMeasure mark_;
  const Ref<Timer> timer_ = make<Timer>(TIMEOUT_SECONDS * 1000.0, 1);
};

const PerWorld<Wait> bet{"Bet Fail Timeout"};
const PerWorld<Wait> moveCoins{"MoveCoins Timeout"};

}  // namespace

void MyTracker::betStarted() {
  bet->start("Bet Started");
}

void MyTracker::betSuccess() {
  bet->end("Bet Success");
}

void MyTracker::betFailed() {
  bet->end("Bet Fail Callback");
}

void MyTracker::gameEnded() {
  bet->end("Bet Fail EndGame");
}

void MyTracker::moveCoinsStarted() {
  moveCoins->start("Move Coins Started");
}

void MyTracker::moveCoinsFinished() {
  moveCoins->end("MoveCoins Success");
}

void MyTracker::windowClosed() {
  bet->report("Bet Fail BrowserClosed");
  moveCoins->report("MoveCoins BrowserClosed");
}

}  // namespace bg
