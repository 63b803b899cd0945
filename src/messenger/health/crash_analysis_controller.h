#pragma once

#include "app/app_event.h"
#include "runtime/inject/inject.h"

#include <cstdint>

namespace bg {

class CrashAnalysisService;
class FPS;
class MemoryController;
class MemoryWrapper;

/// Writes what the app does into the crash diary, and reports the previous run if it crashed.
class CrashAnalysisController final : public Object, public Injected {
 public:
  void postConstruct() override;
  void preDestroy() override { hasEnded_ = true; }
  /// Counts a session reset; the entry is stored with the next event.
  void resetApp();

 private:
  void subscribe();
  void sendCrashReport();
  /// Adds the entry, the memory and the frame rate, and stores the diary.
  void track(const char* action, const char* format, const List<Value>& values);
  void showCrashNotice(const AppEvent& transition);
  void onExit();

  Inject<CrashAnalysisService> diary_;
  Inject<MemoryController> collector_;
  Inject<MemoryWrapper> memory_;
  Inject<FPS> fps_;
  std::int32_t resets_ = 0;
  bool isNoticeDue_ = false;
  bool hasEnded_ = false;  // an entry after the exit would look like a crash
};

}  // namespace bg
