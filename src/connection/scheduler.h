#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>

namespace bg {

/// Runs what the server has sent in bursts, a few messages every 30 ms. Until a burst has ended,
/// new pictures wait, and so does what the messages make the client send.
class Scheduler final {
 public:
  static constexpr std::size_t TASKS_BUNCH = 6;
  static constexpr std::int32_t SPLIT_INTERVAL_MILLI = 30;
  static constexpr std::int32_t MAX_PROCESSING_TIME = 50000;  ///< a longer burst is logged

  /// The task is called with the argument, in its turn.
  using Task = Callback<const Value&>;
  static void submit(const Text& name, const Task& task, const Value& argument);
  static bool isProcessing();
  /// What waits never runs.
  static void iOS_Reset();

  /// Tells when a burst begins and when it has ended; there is another one after each reset.
  static Ref<EventDispatcher> events();
  static constexpr const char* STARTED_PROCESSING = "StartedProcessing";
  static constexpr const char* FINISHED_PROCESSING = "FinishedProcessing";
};

}  // namespace bg
