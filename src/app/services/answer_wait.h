#pragma once

#include "runtime/tween/delayed_call.h"

namespace bg {

struct AnswerWaitOptions {
  bool coinsAtStake = false;  ///< giving up also asks the server for the balance again
};

/// The time-out of whatever shows a shade or locks its controls until the server answers.
///
///     ui.answer().begin({this, &SlotPopup::unlock}, {.coinsAtStake = true});
///     ui.answer().end();     // in the handler of the answer
///     ui.answer().giveUp();  // in the handler of the failure
class AnswerWait final : public Object {
 public:
  static constexpr double SECONDS = 15;

  /// `wayOut` runs once, unless `end()` comes first. Replaces a wait that is running.
  void begin(const Callback<>& wayOut, const AnswerWaitOptions& options = {});
  /// The answer has come. No effect when nothing waits.
  void end();
  /// Takes the way out now. No effect when nothing waits.
  void giveUp();
  bool isWaiting() const { return static_cast<bool>(wayOut_); }

 private:
  Callback<> wayOut_;
  AnswerWaitOptions options_;
  Pending timeout_;
};

}  // namespace bg
