/*
 * Queues tasks and runs them in order, a limited number per timer step, so that a long queue is
 * spread over many steps. The first task submitted while idle starts a burst, which pauses
 * RT3_Loader; the step that finds the queue empty ends it. The static functions forward to the
 * current Bursts object, and a reset puts a new one in place before it ends the old.
 */
#include "connection/scheduler.h"

#include "app/helpers/time_measure.h"
#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/loading/rt3_loader.h"
#include "framework/timers/my_timeout.h"

#include <algorithm>
#include <deque>

namespace bg {

namespace {

const PerWorld<Logger> submitted{"SCHEDULER_SUBMIT", 20};
const PerWorld<Logger> processed{"SCHEDULER_PROCESSED", 20};
const PerWorld<Logger> schedulerErrors{"SCHEDULER-ERRORS", 10};
const PerWorld<std::int32_t> lastTaskId{0};

struct TaskInfo {
  Text name;
  Scheduler::Task task;
  Value argument;
  std::int32_t taskId;
};

/// The scheduler's state between two resets.
class Bursts final : public EventDispatcher {
 public:
  void submit(const TaskInfo& task) {
    allTasks_.push_back(task);
    if (isProcessing()) return;
    RT3_Loader::enterPause();
    // Set before the event goes out, so a listener that submits another task only adds to the
    // queue and starts no second burst.
    startedProcessing_.setTime();
    tick_.start({this, &Bursts::tick}, Scheduler::SPLIT_INTERVAL_MILLI);
    dispatch(Event(Scheduler::STARTED_PROCESSING));
  }

  bool isProcessing() const { return startedProcessing_.isTimeSet(); }

  bool holdsMessages() const {
    return isProcessing() && !startedProcessing_.havePassed(Scheduler::MAX_HOLDING_TIME);
  }

  void end() {
    tick_.clear();
    watchdog_.clear();
    allTasks_.clear();
    endBurst();
  }

 protected:
  void created() override {
    // The check runs every 25 seconds, so a burst that exceeds the limit is first logged 50 to 75
    // seconds after its start.
    watchdog_.start({this, &Bursts::checkMaxProcessingTime}, Scheduler::MAX_PROCESSING_TIME / 2);
  }

 private:
  void tick() {
    if (allTasks_.empty()) {
      tick_.clear();
      endBurst();
      return dispatch(Event(Scheduler::FINISHED_PROCESSING));
    }
    // A task may throw, or reset this scheduler.
    const std::size_t bunch =
        std::max(Scheduler::TASKS_BUNCH, allTasks_.size() / Scheduler::QUEUE_SHARE);
    // Fixed before the loop, so tasks that these tasks submit wait for a later step. With 1000
    // queued, 1000 / 50 gives 20; with 200 the share is only 4, and the minimum of 6 applies.
    std::size_t left = std::min(allTasks_.size(), bunch);
    for (; left > 0 && !allTasks_.empty(); --left) {
      // A copy, because the entry leaves the queue before its task runs.
      const TaskInfo info = allTasks_.front();
      allTasks_.pop_front();
      processed->info("Processing task id=", info.taskId, info.name, " args=", info.argument);
      ErrorHandler::catchErrors("SchedulerWrapper", [&] { info.task(info.argument); });
    }
  }

  void endBurst() {
    // Keeps exitPause() paired with enterPause() when end() is called while idle.
    if (!isProcessing()) return;
    startedProcessing_.clearTime();
    RT3_Loader::exitPause();
  }

  void checkMaxProcessingTime() {
    if (startedProcessing_.havePassed(Scheduler::MAX_PROCESSING_TIME)) {
      schedulerErrors->info("Passed MAX_PROCESSING_TIME: ", startedProcessing_.toString());
    }
  }

  std::deque<TaskInfo> allTasks_;
  TimeMeasure startedProcessing_;
  MyInterval tick_{"JavaConnection.splitMessageInterval"};
  MyInterval watchdog_{"Scheduler.checkMaxProcessingTime"};
};

/// Replaced as a whole on reset, since the old one may still be running.
struct Current {
  Ref<Bursts> bursts = make<Bursts>();
};
const PerWorld<Current> current{};

}  // namespace

void Scheduler::submit(const Text& name, const Task& task, const Value& argument) {
  General::assert_(!name.isNull() && task, "submit arguments must not be null!", name);
  const std::int32_t taskId = ++*lastTaskId;
  submitted->info("Submitted task id=", taskId, name);
  // Held here because a listener of the start event may reset the scheduler, which replaces the
  // current object.
  const Ref<Bursts> bursts = current->bursts;
  bursts->submit({name, task, argument, taskId});
}

bool Scheduler::isProcessing() {
  return current->bursts->isProcessing();
}

bool Scheduler::holdsMessages() {
  return current->bursts->holdsMessages();
}

Ref<EventDispatcher> Scheduler::events() {
  return current->bursts;
}

void Scheduler::iOS_Reset() {
  const Ref<Bursts> before = std::exchange(current->bursts, make<Bursts>());
  before->end();
}

}  // namespace bg
