/*
 * Queues actions and starts one timer for each. A timer runs the oldest waiting action, not its
 * own, so if the second timer fires first, the first action still runs first.
 */
#include "connection/artificial_delay.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/texts.h"

namespace bg {

ArtificialDelay::ArtificialDelay(const Text& minMaxStr) {
  if (minMaxStr.isNull()) return;
  const std::size_t middle = minMaxStr.find('-');
  if (middle != Text::npos) {
    minDelayMilli_ = General::string2Int(minMaxStr.substr(0, middle));
    maxDelayMilli_ = General::string2Int(minMaxStr.substr(middle + 1));
  }
  // A text without a hyphen leaves both delays at 0 and fails here, as does "0-500".
  General::assert_(minDelayMilli_ != 0 && maxDelayMilli_ != 0, "Illegal minMaxStr=", minMaxStr);
}

void ArtificialDelay::delayAction(const Callback<>& func) {
  if (!hasDelay()) return func();
  waiting_.push_back(func);
  ErrorHandler::myTimeout("ArtificialDelay", {this, &ArtificialDelay::runOldest},
                          StaticFunctions::random(minDelayMilli_, maxDelayMilli_ + 1));
}

void ArtificialDelay::runOldest() {
  const Callback<> func = waiting_.front();
  // Removed before it runs, so the queue is already up to date if the action calls delayAction.
  waiting_.pop_front();
  func();
}

}  // namespace bg
