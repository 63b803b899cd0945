#include "model/api/balance_check.h"

#include "app/edition/globals.h"
#include "runtime/device/device.h"
#include "runtime/network/network.h"
#include "runtime/world/world.h"

#include <utility>

namespace bg {

namespace {

constexpr double LONGEST_ANSWER = 15;  // seconds
constexpr double REST = 20;            // seconds after a question that found no answer

}  // namespace

BalanceCheck::BalanceCheck(Callback<> ask) : ask_(std::move(ask)) {
  World::current().device().listen(DeviceEvent::NETWORK_CHANGE, {this, &BalanceCheck::ask});
}

/// A reply that another balance has overtaken may hold an older one.
void BalanceCheck::answered(std::int64_t request, bool hasBalance) {
  if (hasBalance) {
    const bool isOvertaken = request < balanceStep_;
    balanceStep_ = ++step_;
    if (isOvertaken) {
      doubtStep_ = step_;
    } else if (request > doubtStep_) {
      doubtStep_ = 0;
    }
  }
  if (request == question_) {
    if (!hasBalance) return rest();
    question_ = 0;
    wait_.cancel();
  }
  ask();
}

void BalanceCheck::failed(std::int64_t request) {
  if (request == question_) rest();
  doubt();
}

void BalanceCheck::doubt() {
  doubtStep_ = ++step_;
  ask();
}

void BalanceCheck::forget() {
  doubtStep_ = question_ = 0;
  wait_.cancel();
}

/// One fault often raises several doubts at once: the next frame asks for all of them.
void BalanceCheck::ask() {
  if (doubtStep_ != 0 && wait_.isOver()) wait_ = callLater(0, {this, &BalanceCheck::send});
}

/// A network that comes back asks again; a new session brings its own balance.
void BalanceCheck::send() {
  if (Globals->guid().empty() || !World::current().network().online()) return;
  ask_();
  question_ = step_;
  wait_ = callLater(LONGEST_ANSWER, {this, &BalanceCheck::rest});
}

void BalanceCheck::rest() {
  question_ = 0;
  wait_.cancel();
  wait_ = callLater(REST, {this, &BalanceCheck::ask});
}

}  // namespace bg
