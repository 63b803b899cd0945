#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace bg {

/// Any values as a list.
template <class... Args>
List<Value> valuesOf(const Args&... args) {
  std::vector<Value> values;
  values.reserve(sizeof...(args));
  (values.emplace_back(args), ...);
  return List<Value>(std::move(values));
}

/// One log line. It keeps its values, and formats them only when it is read.
struct LoggerLine {
  std::int32_t maxLen;  ///< the length at which its text is cut
  const char* level;
  std::int32_t traceId;  ///< counts all lines of all loggers
  Date traceTime;
  std::string_view loggerName;
  List<Value> obj;
  std::int32_t indent;
};

/// A named log that keeps its last lines in memory, for the dump that travels with error reports.
///
///     const PerWorld<Logger> roomChannelLog{"RoomChannelLogger", 100};
///     roomChannelLog->info("got_sit user=", userId);
///
/// Copies share one log, whose lines outlive the object that wrote them.
class Logger final {
 public:
  /// Keeps nothing when the maximum is 0 or less.
  Logger(std::string_view name, std::int32_t maxTraces);

  template <class... Args>
  void info(const Args&... values) {
    add(all->MAX_TRACE_LEN, "INFO", values...);
  }
  template <class... Args>
  void log(const Args&... values) {
    info(values...);
  }
  template <class... Args>
  void debug(const Args&... values) {
    add(all->MAX_TRACE_LEN, "DEBUG", values...);
  }
  template <class... Args>
  void warn(const Args&... values) {
    add(all->MAX_TRACE_LEN, "WARN", values...);
  }
  template <class... Args>
  void error(const Args&... values) {
    add(all->MAX_TRACE_LEN, "ERROR", values...);
  }
  template <class... Args>
  void hugeLog(const Args&... values) {
    add(all->MAX_HUGE_LEN, "INFO", values...);
  }
  template <class... Args>
  void unlimitedLog(const Args&... values) {
    add(INT32_MAX, "DEBUG", values...);
  }
  void limitedLog(std::int32_t maxTraceLen, const char* level, List<Value> obj);
  /// Adds a line for dumps only, whose text the function computes at each dump.
  void live(Text (*text)());

  const std::string& name() const { return history_->name; }
  /// The kept lines, oldest first.
  const std::deque<LoggerLine>& getMyTraces() const { return history_->traces; }
  Text toString() const { return "Logger " + name(); }

  /// Appends an element; a full list first loses its oldest.
  template <class Element>
  static void limitedPush(std::deque<Element>& list, Element element, std::int32_t maxSize) {
    if (!list.empty() && std::ssize(list) >= maxSize) list.pop_front();
    list.push_back(std::move(element));
  }
  /// The calls that led here; empty, because a C++ program does not know them.
  static Text getStackTrace() { return ""; }

  /// What all loggers share.
  struct All {
    bool TURN_OFF_ALL = false;
    std::size_t MAX_LOGGERS_NUM = 200000;
    std::int32_t MAX_TRACE_LEN = 200000;
    std::int32_t MAX_HUGE_LEN = 7000000;
    std::vector<Logger> ALL_LOGGERS;
    std::map<std::string, std::int32_t, std::less<>>
        MAX_TRACES;  ///< overrides of the maximum, by logger name
    std::int32_t CURR_TRACE_ID = 0;
    std::int32_t LINE_INDENT = 0;
    /// Receives every line with its logger's name, which is empty for debugPrint(). When unset, no
    /// line is formatted.
    std::function<void(std::string_view logger, const Text& line)> debugOutput;
  };
  static inline const PerWorld<All> all{};

 private:
  struct History {
    std::string name;
    std::int32_t maxTraces;
    std::deque<LoggerLine> traces;
  };

  template <class... Args>
  void add(std::int32_t maxLen, const char* level, const Args&... values) {
    if (!isOff()) limitedLog(maxLen, level, valuesOf(values...));
  }

  bool isOff() const { return all->TURN_OFF_ALL || history_->maxTraces <= 0; }
  void keep(std::int32_t maxTraceLen, const char* level, List<Value> obj);

  std::shared_ptr<History> history_;
};

namespace StaticFunctions {

/// The newest lines of all loggers in chronological order, up to MAX_TOTAL characters.
Text getTraces();
Text getTracesOfLoggers(const std::vector<Logger>& loggers, std::int32_t maxTotal);
inline constexpr std::int32_t MAX_TOTAL = 200000;

/// The text, or its beginning with a note of its length.
Text cutString(const Text& text, std::int32_t toSize);

void setClipboard(const Text& text);

/// Writes to the debug output only.
void debugPrint(const Text& line);

// The framework's general logs, for one value.
void tmpTrace(const Value& value);
void apiTrace(const Value& value);
void alwaysTrace(const Value& value);
void msgTrace(const Value& value);
void storeTrace(const Value& value);

}  // namespace StaticFunctions

namespace General {

template <class... Args>
void tmpTrace(const Args&... values) {
  StaticFunctions::tmpTrace(valuesOf(values...));
}
template <class... Args>
void apiTrace(const Args&... values) {
  StaticFunctions::apiTrace(valuesOf(values...));
}
template <class... Args>
void alwaysTrace(const Args&... values) {
  StaticFunctions::alwaysTrace(valuesOf(values...));
}
template <class... Args>
void msgTrace(const Args&... values) {
  StaticFunctions::msgTrace(valuesOf(values...));
}
template <class... Args>
void storeTrace(const Args&... values) {
  StaticFunctions::storeTrace(valuesOf(values...));
}

}  // namespace General

}  // namespace bg
