/*
 * Keeps log lines in memory and turns them into text for dumps. A logged line goes through
 * limitedLog(), which formats it at once only if a debug output is set, and then into the logger's
 * bounded history with its values unformatted. Loggers register themselves in one shared list, and
 * a shared counter numbers their lines, which lets a dump merge the separate histories back into
 * one sequence.
 */
#include "framework/logs/logger.h"

#include "framework/records/qdrjson.h"
#include "framework/texts.h"
#include "runtime/data/date.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

class LiveText final : public Object, public Printable {
 public:
  explicit LiveText(Text (*text)()) : text_(text) {}
  Text toString() const override { return text_(); }

 private:
  Text (*text_)();
};

}  // namespace

Logger::Logger(std::string_view name, std::int32_t maxTraces)
    : history_(std::make_shared<History>(History{std::string(name), maxTraces, {}})) {
  // The history's maximum is set only here, so an override has no effect on a logger that already
  // exists.
  const auto other = all->MAX_TRACES.find(name);
  if (other != all->MAX_TRACES.end()) history_->maxTraces = other->second;
  all->ALL_LOGGERS.push_back(*this);
  if (all->ALL_LOGGERS.size() <= all->MAX_LOGGERS_NUM) return;
  std::vector<Text> names;
  for (const Logger& logger : all->ALL_LOGGERS) names.push_back(logger.toString());
  throw Error("Passed MAX_LOGGERS_NUM! ALL_LOGGERS=" + StaticFunctions::join(names, ","));
}

void Logger::limitedLog(std::int32_t maxTraceLen, const char* level, List<Value> obj) {
  if (isOff()) return;
  // Must come before keep(), which moves the values away.
  if (all->debugOutput) {
    all->debugOutput(name(), std::string(level) + " " + name() + " " + QDRJSON::logText(obj));
  }
  keep(maxTraceLen, level, std::move(obj));
}

// Bypasses the debug output, which would call the function at once, perhaps while the object it
// reports on is still being constructed. Here it is only stored, and LiveText calls it when the
// line is formatted.
void Logger::live(Text (*text)()) {
  if (isOff()) return;
  keep(all->MAX_TRACE_LEN, "INFO", valuesOf(make<LiveText>(text)));
}

void Logger::keep(std::int32_t maxTraceLen, const char* level, List<Value> obj) {
  All& shared = *all;
  limitedPush(history_->traces,
              {maxTraceLen, level, ++shared.CURR_TRACE_ID, World::current().clock().date(),
               history_->name, std::move(obj), shared.LINE_INDENT},
              history_->maxTraces);
}

namespace StaticFunctions {

namespace {

struct Channels {
  Logger tmp{"TMP", 80};
  Logger api{"API", 20};
  Logger always{"ALWAYS", 100};
  Logger msg{"MSG", 20};
  Logger store{"STORE", 50};
};
const PerWorld<Channels> channels{};

Text lineText(const LoggerLine& line) {
  // An indent of 9 gives six tabs, and a negative one gives none.
  const auto depth = static_cast<std::size_t>(std::clamp(line.indent, 0, 6));
  return dateText(line.traceTime) + "\t(" + line.level + ")\t" + std::string(depth, '\t') +
         std::string(line.loggerName) + "\t" + QDRJSON::logText(line.obj);
}

}  // namespace

Text getTraces() {
  return getTracesOfLoggers(Logger::all->ALL_LOGGERS, MAX_TOTAL);
}

Text getTracesOfLoggers(const std::vector<Logger>& loggers, std::int32_t maxTotal) {
  // Copied, since values may log while they are turned into text.
  const std::vector<Logger> asked = loggers;
  // The copied lines only view their logger's name, so they rely on `asked` keeping the histories
  // alive.
  std::vector<LoggerLine> lines;
  for (const Logger& logger : asked) {
    lines.insert(lines.end(), logger.getMyTraces().begin(), logger.getMyTraces().end());
  }
  std::sort(lines.begin(), lines.end(), [](const LoggerLine& one, const LoggerLine& other) {
    return one.traceId > other.traceId;
  });

  std::vector<Text> texts;
  std::size_t total = 0;
  // Walks from the newest line back, so that the oldest are lost when space runs out. The line
  // that reaches the limit is dropped with all before it: for a limit of 100 and lengths of 40, 50
  // and 30, the totals are 40, 90 and 120, and the newest two stay. Separators are not counted.
  for (const LoggerLine& line : lines) {
    const Text text = cutString(lineText(line), line.maxLen);
    total += unitCount(text);
    if (total >= static_cast<std::size_t>(maxTotal)) break;
    texts.push_back(text);
  }
  std::reverse(texts.begin(), texts.end());
  return "[" + join(texts, ",\n") + "]";
}

Text cutString(const Text& text, std::int32_t toSize) {
  const auto size = static_cast<std::size_t>(std::max(toSize, 0));
  // A cheap test that spares short texts the conversion; the cut itself counts UTF-16 units. With
  // toSize 20, a text of 25 units keeps its first 20 and the note says len=25.
  if (text.size() < size) return text;
  const std::u16string units = toUnits(text);
  if (units.size() < size) return text;
  return fromUnits(units.substr(0, size)) +
         "... (string cut from len=" + std::to_string(units.size()) + ")";
}

void setClipboard(const Text& text) {
  debugPrint("Setting in clipboard message:" + cutString(text, 20));
  World::current().device().setClipboard(text);
}

void debugPrint(const Text& line) {
  if (Logger::all->debugOutput) Logger::all->debugOutput("", line);
}

void tmpTrace(const Value& value) {
  channels->tmp.log(value);
}
void apiTrace(const Value& value) {
  channels->api.log(value);
}
void alwaysTrace(const Value& value) {
  channels->always.log(value);
}
void msgTrace(const Value& value) {
  channels->msg.log(value);
}
void storeTrace(const Value& value) {
  channels->store.log(value);
}

}  // namespace StaticFunctions

}  // namespace bg
