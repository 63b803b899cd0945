/*
 * Keeps the crash diary in memory and in a cookie, and decides at the start whether the previous
 * run crashed. The constructor reads the cookie left by that run, keeps it as crash data if the
 * run ended in the foreground, and empties it. New entries collect in memory until a write stores
 * the whole list.
 */
#include "messenger/health/crash_analysis_service.h"

#include "app/services/cookie.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "framework/texts.h"
#include "runtime/world/world.h"

#include <ctime>

namespace bg {

namespace {

const PerWorld<Logger> crashAnalysisServiceLog{"CrashAnalysisService", 1000};

// Puts each value in place of its index: "{0}/{1}" with 3 and 5 gives "3/5". A null list leaves
// the format as it is.
Text filled(Text format, const List<Value>& values) {
  for (std::size_t index = 0; values && index < values.size(); ++index) {
    format = StaticFunctions::replaceAll(format, "{" + std::to_string(index) + "}",
                                         StaticFunctions::textOf(values[index]));
  }
  return format;
}

Text timeStamp() {
  // Milliseconds are split for localtime_r: 12345 gives 12 seconds, and the remaining 345 go to
  // the end of the text. Numbers are not padded, so five past nine reads "9:5".
  const auto now = static_cast<std::int64_t>(World::current().clock().date().milliseconds);
  const auto seconds = static_cast<std::time_t>(now / 1000);
  std::tm local{};
  localtime_r(&seconds, &local);
  return filled("{0}.{1}.{2} {3}:{4}:{5} {6}",
                valuesOf(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour,
                         local.tm_min, local.tm_sec, static_cast<std::int32_t>(now % 1000)));
}

bool endsInForeground(const List<CrashEntry>& entries) {
  // Starts as true, so a diary with neither event counts as foreground. The last of the two events
  // decides: after a final DEACTIVATE the system may have ended the app in the background, which
  // is no crash.
  bool isActive = true;
  for (const CrashEntry& entry : entries) {
    crashAnalysisServiceLog->info("updateCrashData message: " + std::to_string(entry.id) + " | " +
                                  entry.action + " | " + entry.info);
    if (entry.action == CrashAnalysisActionsEnum::APPLICATION_ACTIVATE) isActive = true;
    if (entry.action == CrashAnalysisActionsEnum::APPLICATION_DEACTIVATE) isActive = false;
  }
  crashAnalysisServiceLog->info("updateCrashData active: ", isActive);
  return isActive;
}

}  // namespace

CrashAnalysisService::CrashAnalysisService() {
  auto previous = fromJson<List<CrashEntry>>(Cookie::read(Cookie::CRASH_LOG));
  std::erase_if(previous.edit(), [](const CrashEntry& entry) { return entry.action.empty(); });
  if (previous.empty()) return;
  if (endsInForeground(previous)) crashData_ = previous;
  // Empties the cookie in both cases, so that the same diary is not judged again at the next
  // start.
  clean();
}

void CrashAnalysisService::trackEvent(const Text& action, const Text& format,
                                      const List<Value>& values, const CrashTrackOptions& options) {
  // Ids go on counting when entries are dropped, so a gap in them shows how many are gone.
  const std::int32_t id = nextId_++;
  const Text time = timeStamp();
  const Text info = filled(format, values);
  crashAnalysisServiceLog->info("trackEvent: " + std::to_string(id) + " | " + time + " | " +
                                action + " | " + info);
  // Drops the second entry and keeps the first, which describes the start of the run.
  if (entries_.size() == MAX_ENTRIES) entries_.edit().erase(entries_.edit().begin() + 1);
  entries_.add(Dict{{"id", id}, {"time_stamp", time}, {"action", action}, {"info", info}});
  if (options.writeAtOnce) writeData();
}

void CrashAnalysisService::writeData() {
  Cookie::write(Cookie::CRASH_LOG, entries_);
}

void CrashAnalysisService::clean() {
  Cookie::write(Cookie::CRASH_LOG, nullptr);
}

}  // namespace bg
