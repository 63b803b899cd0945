#pragma once

#include "messenger/health/crash_diary.h"

namespace bg {

struct CrashTrackOptions {
  bool writeAtOnce = false;
};

/// Keeps this run's diary and its copy on the device. A copy that is still there at the next start,
/// and does not end in the background, shows a crash.
class CrashAnalysisService final : public Object {
 public:
  /// The whole diary is written at every event, so a long run keeps only its first entry and the
  /// latest ones.
  static constexpr std::size_t MAX_ENTRIES = 1000;

  /// Reads and deletes the diary of the previous run.
  CrashAnalysisService();

  /// The previous run's entries if it crashed, else null.
  const List<CrashEntry>& crashData() const { return crashData_; }

  /// The values replace "{0}", "{1}" and so on in the format.
  void trackEvent(const Text& action, const Text& format = "", const List<Value>& values = nullptr,
                  const CrashTrackOptions& options = {});
  void writeData();
  /// Deletes the stored copy.
  void clean();

 private:
  List<CrashEntry> crashData_;
  List<Value> entries_ = List<Value>::make();  // as they are stored
  std::int32_t nextId_ = 0;
};

}  // namespace bg
