/*
 * Installs a debug output that filters lines by logger name and writes them to standard error with
 * the time. For a single name it also listens for the program's exit, to list the loggers that did
 * log if the wanted one stayed silent.
 */
#include "framework/logs/print_log.h"

#include "framework/logs/logger.h"
#include "runtime/data/date.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

#include <iomanip>
#include <iostream>
#include <set>

namespace bg {

namespace {

/// Loggers are made at their first use, so only the end shows that a name was wrong.
void tellIfSilent(const std::string& loggerName) {
  std::set<std::string_view> names;
  for (const Logger& logger : Logger::all->ALL_LOGGERS) {
    if (!logger.getMyTraces().empty()) names.insert(logger.name());
  }
  if (names.contains(loggerName)) return;
  std::cerr << "Nothing was logged by " << loggerName << ", only by these:";
  for (const std::string_view name : names) std::cerr << "\n  " << name;
  std::cerr << std::endl;
}

}  // namespace

void printLog(const std::string& loggerName) {
  const bool isAll = loggerName == "all";
  // Replaces an output installed earlier. Lines from debugPrint() carry an empty logger name, so
  // "all" lets them through and a logger's name does not.
  Logger::all->debugOutput = [=](std::string_view logger, const Text& line) {
    if (!isAll && logger != loggerName) return;
    const Date date = World::current().clock().date();
    // The width holds for the next value only, so 7 milliseconds print as "007".
    std::cerr << timeText(date) << '.' << std::setw(3) << std::setfill('0')
              << static_cast<std::int64_t>(date.milliseconds) % 1000 << ' ' << line << std::endl;
  };
  if (isAll) return;
  Device& device = World::current().device();
  device.listen(DeviceEvent::EXITING, {&device, [=] { tellIfSilent(loggerName); }});
}

}  // namespace bg
