/*
 * Keeps a per-world stack of named zones and lists of pending timers, and turns errors and freezes
 * into reports. A Zone pushes an entry when built and pops one in leave, which catchErrors reaches
 * only if the function returned; after an error the entry stays for later stack traces. Each zone
 * start also measures the time since the previous one to detect freezes. Timeouts leave their list
 * on firing or clearing, intervals on clearing. Reports pass through alwaysTraceAndSendReport,
 * where didReportError limits them.
 */
#include "framework/errors/error_handler.h"

#include "framework/errors/assertions.h"
#include "framework/errors/my_error_handler.h"
#include "framework/logs/profiler.h"
#include "framework/records/qdrjson.h"
#include "framework/rt3_vs_rt2.h"
#include "framework/texts.h"
#include "framework/timers/listeners.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

/// The most stack entries kept of those left behind by errors.
constexpr std::size_t MAX_LEFT_BEHIND = 100;

struct ZoneEntry {
  std::int64_t id;
  Text name;
  std::int32_t time;
  List<Value> args;
};

struct Ongoing {
  Ref<RT3_Timer> timer;
  Text zoneName;
  std::int32_t milliseconds;
};

// The field running counts the Zone objects alive, while stack can be longer, because errors leave
// entries behind.
struct ErrorZones final : Object {
  std::vector<ZoneEntry> stack;
  std::int64_t lastId = 0;
  std::int32_t running = 0;
  std::vector<Ongoing> ongoingIntervals;
  std::vector<Ongoing> ongoingTimeouts;
  Logger reports{"ErrorReport", 10};
  Logger timers{"myTimeouts", 10};
  Logger freezes{"FreezeLog", 10};
  std::int32_t freezeCount = 0;
};
const PerWorld<ErrorZones> zones{};

std::int32_t now() {
  return wrapToInt(static_cast<double>(World::now()));
}

void report(const Text& message, const List<Value>& args) {
  ErrorHandler::alwaysTraceAndSendReport(message, args);
}

// Compares the start of this zone with the previous start. With the default limits, a gap of 80000
// ms exceeds 10000, so it is logged as 80 seconds and passed to the callback; it also lies between
// 70000 and 300000, so it is reported unless IGNORE_FREEZE_BUG is set. From 300000 on nothing is
// reported, and later automatic reports are suppressed too.
void checkForFreeze() {
  auto& shared = *ErrorHandler::shared;
  const std::int32_t last = shared.LAST_CATCH_ERRORS_ON;
  if (last < 0) return;
  const std::int32_t time = now();
  // Stored before the callback and the report run, so that a zone started by either measures its
  // gap from now and does not detect the same freeze again.
  shared.LAST_CATCH_ERRORS_ON = time;
  const std::int32_t gap = time - last;
  if (gap <= shared.FREEZING_BUCKETS_MILLI) return;

  zones->freezes.info("Vexel Freeze no. ", ++zones->freezeCount, " for ", gap / 1000, " seconds");
  shared.LAST_FROZE_ON = time;
  if (shared.FREEZE_CALLBACK) shared.FREEZE_CALLBACK(gap);
  if (gap <= shared.MAX_FREEZE_TIME_MILLI) return;
  if (gap >= shared.IGNORE_FREEZE_LONGER_THAN) {
    shared.didReportError = true;
  } else if (!shared.IGNORE_FREEZE_BUG) {
    report("The vexel froze!", valuesOf("LAST_CATCH_ERRORS_ON=", last, " now=", time));
  }
}

/// Texts as they are, lists joined by commas, nothing for null.
Text plainText(const Value& value) {
  if (value.isNull()) return "";
  if (!value.isList()) return StaticFunctions::textOf(value);
  std::vector<Text> texts;
  // Nested lists are flattened by the recursion: a list of "a" and a list of "b" and "c" gives
  // "a,b,c".
  for (const Value& item : value.as<List<Value>>()) texts.push_back(plainText(item));
  return StaticFunctions::join(texts, ",");
}

Text entryText(const ZoneEntry& entry) {
  return entry.name + ",t:," + std::to_string(entry.time) + ",args=," + plainText(entry.args);
}

void addOngoing(std::vector<Ongoing>& ongoing, const char* reason, const Ongoing& entry) {
  ongoing.push_back(entry);
  zones->timers.info(valuesOf(reason, entry.zoneName, entry.timer, entry.milliseconds));
}

// Looks the timer up by identity, then requires the name it was set with. An unknown timer or a
// different name throws before the list is changed.
void remove(std::vector<Ongoing>& ongoing, const char* reason, const Text& zoneName,
            const Ref<RT3_Timer>& timer) {
  const auto found = std::find_if(ongoing.begin(), ongoing.end(),
                                  [&](const Ongoing& entry) { return entry.timer == timer; });
  const bool isThere = found != ongoing.end();
  // Guards the iterator: for an unknown timer it equals end() and must not be dereferenced, so the
  // message shows null.
  const Value info = isThere ? valuesOf(found->zoneName, found->milliseconds) : Value();
  General::assert_(isThere && found->zoneName == zoneName, "there is no such zoneName!",
                   "reason=", reason, " zoneName=", zoneName, " info=", info);
  zones->timers.info(valuesOf(reason, zoneName, timer, found->milliseconds));
  ongoing.erase(found);
}

Text timersText(const std::vector<Ongoing>& ongoing) {
  std::string text;
  for (const Ongoing& entry : ongoing) {
    text += "\n\t" + QDRJSON::stringify(valuesOf(entry.zoneName, entry.milliseconds));
  }
  return text;
}

}  // namespace

ErrorHandler::Zone::Zone(std::string_view name, const List<Value>& args) {
  Profiler::started("catchErrors");
  std::vector<ZoneEntry>& stack = zones->stack;
  // Trimming waits until no zone is running, when all entries are leftovers; otherwise a running
  // zone could lose its own. The oldest go first: of 103 entries, the first 3 are erased.
  if (zones->running == 0 && stack.size() > MAX_LEFT_BEHIND) {
    stack.erase(stack.begin(), stack.end() - MAX_LEFT_BEHIND);
  }
  id_ = ++zones->lastId;
  // Pushed before the freeze check, so that a stack trace taken during the check already includes
  // this zone.
  stack.push_back({id_, name, now(), args});
  checkForFreeze();
  // Counted last: if the freeze callback throws, the constructor fails and no destructor runs to
  // undo the increment.
  ++zones->running;
}

// Runs on a normal return and during unwinding alike, so the count stays right even when leave was
// skipped.
ErrorHandler::Zone::~Zone() {
  --zones->running;
}

// DO_AFTER_CATCH runs while this zone is still on the stack, from a local copy that remains valid
// if the callback replaces the shared one.
void ErrorHandler::Zone::leave() const {
  const Callback<> afterwards = shared->DO_AFTER_CATCH;
  afterwards();
  std::vector<ZoneEntry>& stack = zones->stack;
  const ZoneEntry popped = std::move(stack.back());
  stack.pop_back();
  // The ids differ when an inner zone left its entry on top. If zone 8 failed inside zone 7 and
  // the error was caught there, zone 7 pops entry 8, and the report shows entry 7 as toInsert and
  // entry 8 as poped.
  if (popped.id != id_ && !shared->didReportError) {
    const auto own = std::ranges::find(stack, id_, &ZoneEntry::id);
    report("BAD stack behaviour (multithreaded vexel?)",
           valuesOf("my_stack_trace=", getStackTraces(), "toInsert=",
                    own == stack.end() ? Text() : entryText(*own), "poped=", entryText(popped)));
  }
  Profiler::ended("catchErrors");
}

Ref<RT3_Timer> ErrorHandler::myTimeout(const Text& zoneName, const Callback<>& func,
                                       std::int32_t milliseconds) {
  const auto fire = [zoneName, func](RT3_Timer& timer) {
    // Taken off the list before the call, so that a function that throws leaves no fired timer
    // listed as pending.
    remove(zones->ongoingTimeouts, "myTimeout ticked", zoneName, &timer);
    func();
  };
  const auto timer = RT3_vs_RT2::unwrappedSetTimeout(zoneName, {&*zones, fire}, milliseconds);
  addOngoing(zones->ongoingTimeouts, "myTimeout set", {timer, zoneName, milliseconds});
  return timer;
}

Ref<RT3_Timer> ErrorHandler::myInterval(const Text& zoneName, const Callback<>& func,
                                        std::int32_t milliseconds) {
  const auto tick = [zoneName, func](RT3_Timer& timer) {
    // The tick is bound to the zones object, not to the target of func, so it can still run once
    // func is dead and clear the interval, which would otherwise go on ticking.
    if (func.dead()) return myClearInterval(zoneName, &timer);
    func();
  };
  const auto timer = RT3_vs_RT2::unwrappedSetInterval(zoneName, {&*zones, tick}, milliseconds);
  addOngoing(zones->ongoingIntervals, "myInterval set", {timer, zoneName, milliseconds});
  return timer;
}

void ErrorHandler::myClearTimeout(const Text& zoneName, const Ref<RT3_Timer>& timer) {
  // The check comes first: with a wrong name this throws and the timer keeps running.
  remove(zones->ongoingTimeouts, "myTimeout cleared", zoneName, timer);
  RT3_vs_RT2::unwrappedClearTimeout(zoneName, timer);
}

void ErrorHandler::myClearInterval(const Text& zoneName, const Ref<RT3_Timer>& timer) {
  remove(zones->ongoingIntervals, "myInterval cleared", zoneName, timer);
  RT3_vs_RT2::unwrappedClearInterval(zoneName, timer);
}

std::int32_t ErrorHandler::alwaysTraceAndSendReport(const Text& message, const Value& args,
                                                    bool userGeneratedBug) {
  zones->reports.log(valuesOf(message, args));
  // A suppressed report has been logged by now. A user-generated one passes this test, but it also
  // sets the flag and so silences later automatic reports.
  if (shared->didReportError && !userGeneratedBug) return -1;
  // Set before sending, so that an error raised while sending cannot trigger another automatic
  // report.
  shared->didReportError = true;
  MyErrorHandler::sendReport(message);
  return -1;
}

void ErrorHandler::handleError(const Error& error, const Value& args) {
  report("handleError: " + RT3_vs_RT2::error2String(error), valuesOf(" catching-arguments=", args));
}

void ErrorHandler::startLogMemoryInterval() {
  myInterval("logMemoryInterval", {&*zones, [] { RT3_vs_RT2::logMemory(); }}, MEM_INTERVAL_MILLI);
  // Replaces the initial -1 and so turns freeze detection on. The interval's own zones, 5000 ms
  // apart, keep an idle world below the default gap of 10000 ms.
  shared->LAST_CATCH_ERRORS_ON = now();
}

Text ErrorHandler::getStackTraces() {
  std::vector<Text> texts;
  for (const ZoneEntry& entry : zones->stack) texts.push_back(entryText(entry));
  return "\t" + StaticFunctions::join(texts, ",\n\t");
}

Text ErrorHandler::getOngoingTimers() {
  return "My stack traces:\n" + getStackTraces() +
         "\n\n\nMy ongoingIntervals:" + timersText(zones->ongoingIntervals) +
         "\n\n\nMy ongoingTimeouts:\n" + timersText(zones->ongoingTimeouts) + "\n\n";
}

}  // namespace bg
