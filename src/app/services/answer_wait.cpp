/*
 * Runs a way out after a time limit, unless end() comes first.
 */
#include "app/services/answer_wait.h"

#include "app/services/factory.h"

namespace bg {

void AnswerWait::begin(const Callback<>& wayOut, const AnswerWaitOptions& options) {
  end();
  wayOut_ = wayOut;
  options_ = options;
  timeout_ = callLater(SECONDS, {this, &AnswerWait::giveUp});
}

void AnswerWait::end() {
  timeout_.cancel();
  wayOut_ = nullptr;
}

void AnswerWait::giveUp() {
  if (!isWaiting()) return;
  // Copied because end() clears wayOut_; clearing first lets the way out begin a new wait.
  const Callback<> wayOut = wayOut_;
  end();
  if (options_.coinsAtStake) service()->doubtBalance();
  wayOut();
}

}  // namespace bg
