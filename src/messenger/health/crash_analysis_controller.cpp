/*
 * Feeds the crash diary and reports the previous run's diary if that run crashed. At the start it
 * sends any crash data, records the opening of the app and subscribes to the tracked events. Each
 * of these then passes through track, which adds the event with memory and frame rate and stores
 * the diary. A normal exit empties the stored diary, so one found at the next start means that the
 * run ended without an exit.
 */
#include "messenger/health/crash_analysis_controller.h"

#include "app/app.h"
#include "app/debug/bg_console.h"
#include "app/edition/environment.h"
#include "app/screens/screens.h"
#include "framework/logs/logger.h"
#include "messenger/health/crash_analysis_service.h"
#include "messenger/health/fps.h"
#include "messenger/health/memory_controller.h"
#include "messenger/health/memory_wrapper.h"
#include "model/error_reporter.h"
#include "runtime/device/device.h"

namespace bg {

namespace {

namespace Action = CrashAnalysisActionsEnum;
namespace Format = CrashAnalysisArgumentsEnum;

const PerWorld<Logger> crashAnalysisControllerLog{"CrashAnalysisController", 100};

/// An event that goes into the diary, and the keys of its data that fill the format.
struct Tracked {
  Ref<EventDispatcher> source;
  const char* event;
  const char* action;
  const char* format = "";
  std::vector<const char*> keys = {};

  List<Value> valuesIn(const Event& raised) const {
    auto values = List<Value>::make();
    // The cast throws for an event that is not an AppEvent. The device events have no keys in the
    // table, so the loop never reaches the cast for them.
    for (const char* key : keys) values.add(dynamic_cast<const AppEvent&>(raised).data[key]);
    return values;
  }
};

std::vector<Tracked> trackedEvents() {
  const Ref<EventDispatcher> shared = Inject<EventDispatcher>();
  const Ref<EventDispatcher> app = App::bus();
  const Ref<EventDispatcher> device = &World::current().device();
  return {
      {shared, AppEvent::LOGIN, Action::USER_LOGIN, Format::USER_LOGIN, {"isGuest", "userID"}},
      {shared,
       AppEvent::STATES_TRANSITION,
       Action::STATE_CHANGE,
       Format::STATE_CHANGE,
       {"prev_state", "curr_state"}},
      {app, AppEvent::POPUP_OPENED, Action::POPUP_OPEN, Format::ID, {"id"}},
      {app, AppEvent::POPUP_CLOSED, Action::POPUP_CLOSED, Format::ID, {"id"}},
      {app, AppEvent::ANE_CREATED, Action::ANE_CREATED, Format::ID, {"id"}},
      {app, AppEvent::ANE_USED, Action::ANE_USED, Format::ANE_USED, {"id", "action"}},
      {app,
       AppEvent::ANE_RESULT,
       Action::ANE_RESULT,
       Format::ANE_RESULT,
       {"id", "action", "result"}},
      {device, DeviceEvent::ACTIVATE, Action::APPLICATION_ACTIVATE},
      {device, DeviceEvent::DEACTIVATE, Action::APPLICATION_DEACTIVATE},
  };
}

}  // namespace

void CrashAnalysisController::postConstruct() {
  if (diary_->crashData()) {
    crashAnalysisControllerLog->info("postConstruct: yup, we have a crash");
    sendCrashReport();
  } else {
    crashAnalysisControllerLog->info("postConstruct: no everything was ok");
  }
  const Text system = Environment::getDevicePlatform() + " " + Environment::os();
  // Must be the first entry, before any listener can add one: when the diary is full, the service
  // drops the second entry and keeps the first, so the system and version stay in the report.
  track(Action::APPLICATION_OPEN, Format::APPLICATION_OPEN,
        valuesOf(system, Environment::isMirvo(), Environment::device(), Environment::getVersion()));
  subscribe();
}

void CrashAnalysisController::subscribe() {
  for (Tracked& each : trackedEvents()) {
    const Ref<EventDispatcher> source =
        std::exchange(each.source, nullptr);  // or it would hold itself
    // Captures a copy of the entry, because the table is a temporary that is gone after the loop.
    const auto write = [this, each](const Event& event) {
      track(each.action, each.format, each.valuesIn(event));
    };
    source->listen(each.event, {this, write});
  }
  // A second listener for this event, next to the one that writes it into the diary.
  Inject<EventDispatcher>()->listen(AppEvent::STATES_TRANSITION,
                                    {this, &CrashAnalysisController::showCrashNotice});
  World::current().device().listen(DeviceEvent::EXITING, {this, &CrashAnalysisController::onExit});
}

// Calls the service directly, without memory, frame rate or a write. The count is raised first, so
// the first reset is logged as 1.
void CrashAnalysisController::resetApp() {
  diary_->trackEvent(Action::APPLICATION_RESET, Format::APPLICATION_RESET, valuesOf(++resets_));
}

void CrashAnalysisController::track(const char* action, const char* format,
                                    const List<Value>& values) {
  // The exit empties only the stored diary, while the entries stay in memory. One more write would
  // store them all again, and the next start would report a crash.
  if (hasEnded_) return;
  diary_->trackEvent(action, format, values);
  // Each event therefore takes three entries of the diary's limited space.
  diary_->trackEvent(Action::MEMORY, Format::MEMORY,
                     valuesOf(collector_->isGCRunned(), memory_->freeMemoryString(),
                              memory_->appMemoryString(), memory_->vexelPlayerMemoryString()));
  // Only this last entry asks for a write, so the three are stored together in one go. The casts
  // cut off fractions: 59.8 is logged as 59.
  diary_->trackEvent(Action::FRAMERATE, Format::FRAMERATE,
                     valuesOf(static_cast<std::int32_t>(fps_->currentFrameRate()),
                              static_cast<std::int32_t>(fps_->averageFrameRate())),
                     {.writeAtOnce = true});
}

void CrashAnalysisController::sendCrashReport() {
  std::string diary;
  // Each entry becomes one line of the form "id | time | action | info".
  for (const CrashEntry& entry : diary_->crashData()) {
    diary += std::to_string(entry.id) + " | " + entry.time_stamp + " | " + entry.action + " | " +
             entry.info + "\n";
  }
  ErrorReporter::post({.message = "Application crash!", .log = diary});
  // The report is sent in every environment, the notice is meant for all but production.
  isNoticeDue_ = !Environment::isProduction();
}

void CrashAnalysisController::showCrashNotice(const AppEvent& transition) {
  // Transitions to other screens leave the notice due, so it waits for the lobby. It is cleared
  // below and appears once per run.
  if (!isNoticeDue_ || transition.data["curr_state"] != Value(Screens::LOBBY)) return;
  isNoticeDue_ = false;
  BgConsole::show();
  BgConsole::clear();
  BgConsole::print("App crashed in previous session.");
}

void CrashAnalysisController::onExit() {
  crashAnalysisControllerLog->info("onExit");
  // Stops track for good before the stored diary is emptied, so the emptying is final.
  hasEnded_ = true;
  diary_->clean();
}

}  // namespace bg
