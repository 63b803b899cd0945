/*
 * Adds a name, logging and a retired state to Timer. The listener registry retires a timer through
 * deleteTimer; after that, starting, resetting or changing it fails an assertion. Live timers are
 * also kept in a weak list, from which the log of all timers is built.
 */
#include "framework/timers/rt3_timer.h"

#include "framework/errors/assertions.h"
#include "framework/texts.h"
#include "framework/timers/listeners.h"

#include <vector>

namespace bg {

namespace {

struct Timers {
  Timers() { log.live(&RT3_Timer::getTimersLog); }
  std::vector<Weak<RT3_Timer>> all;
  Logger log{"ALL_TIMERS", 5};
  Logger steps{"TIMERS", 50};
};
const PerWorld<Timers> timers{};

bool isOver(const Weak<RT3_Timer>& timer) {
  return timer.gone() || timer.lock()->removed();
}

}  // namespace

RT3_Timer::RT3_Timer(const Text& name, double delay, std::int32_t repeatCount)
    : Timer(delay > 0 ? delay : 1, repeatCount), name_(name) {
  General::assert_(delay > 0, "RT3_Timer: illegal delay=", delay, " name=", name,
                   " repeatCount=", repeatCount);
}

void RT3_Timer::created() {
  // Each new timer sweeps out those destroyed or retired, so the list does not grow with every
  // timeout.
  std::erase_if(timers->all, isOver);
  timers->all.emplace_back(this);
}

void RT3_Timer::start() {
  assertUsable();
  timers->steps.info(valuesOf(name_, "started"));
  Timer::start();
}

void RT3_Timer::stop() {
  // Returning before the check lets a retired timer that no longer runs be stopped without an
  // error.
  if (!running()) return;
  assertUsable();
  timers->steps.info(valuesOf(name_, "stoped"));
  Timer::stop();
}

void RT3_Timer::reset() {
  assertUsable();
  timers->steps.info(valuesOf(name_, "reset"));
  Timer::reset();
}

void RT3_Timer::setDelay(double delay) {
  assertUsable();
  StaticFunctions::assert_(delay > 0, "RT3_Timer: illegal delay=", delay, "in timer", name_);
  Timer::setDelay(delay);
}

Text RT3_Timer::toString() const {
  // Reads like "poll every 500 millis, WITH listeners RUNNING 2/5"; the count is left out for
  // endless timers.
  std::string text = name_ + " every " + numberText(delay()) + " millis, ";
  text += RT3_vs_RT2::myHasAnyEventListener(*this) ? "WITH listeners" : "without listeners";
  if (!running()) return text + " not running";
  text += " RUNNING";
  if (repeatCount() == 0) return text;
  return text + " " + std::to_string(currentCount()) + "/" + std::to_string(repeatCount());
}

Text RT3_Timer::getTimersLog() {
  List<Text> texts = List<Text>::make();
  for (const Weak<RT3_Timer>& timer : timers->all) {
    if (!isOver(timer)) texts.add(timer.lock()->toString());
  }
  return "all timers info:\n\t\t\t" +
         StaticFunctions::join(StaticFunctions::sortAndCountOccurrences(texts), "\n\t\t\t");
}

void RT3_Timer::deleteTimer() {
  assertUsable();
  removed_ = true;
}

void RT3_Timer::assertUsable() const {
  // Returns early because the message below, with its toString(), would otherwise be built on
  // every call.
  if (!removed_) return;
  StaticFunctions::assert_(
      false, "Can't use an RT3_Timer after you removed all listeners! name=", toString());
}

}  // namespace bg
