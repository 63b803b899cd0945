#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>

namespace bg {

/// Runs the server's messages in bursts, a few every 30 ms, and more of a long queue. Picture loads
/// and outgoing messages wait until a burst has ended.
class Scheduler final {
 public:
  static constexpr std::size_t TASKS_BUNCH = 6;
  /// The part of a long queue that each step takes. Otherwise another player could fill the queue
  /// faster than it empties, and this one would lose a match by answering late.
  static constexpr std::size_t QUEUE_SHARE = 50;
  static constexpr std::int32_t SPLIT_INTERVAL_MILLI = 30;
  static constexpr std::int32_t MAX_HOLDING_TIME = 1000;
  static constexpr std::int32_t MAX_PROCESSING_TIME = 50000;  ///< a longer burst is logged

  /// The task is called with the argument when its turn comes.
  using Task = Callback<const Value&>;
  static void submit(const Text& name, const Task& task, const Value& argument);
  static bool isProcessing();
  /// Whether outgoing messages wait for the end of the burst. They do so for a second at most,
  /// since an opponent who never stops chatting keeps a burst running.
  static bool holdsMessages();
  /// Drops all pending tasks.
  static void iOS_Reset();

  /// Dispatches the start and end of each burst. A reset replaces this dispatcher.
  static Ref<EventDispatcher> events();
  static constexpr const char* STARTED_PROCESSING = "StartedProcessing";
  static constexpr const char* FINISHED_PROCESSING = "FinishedProcessing";
};

}  // namespace bg
