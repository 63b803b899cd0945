#pragma once

#include "runtime/core/callback.h"
#include "runtime/tween/delayed_call.h"

#include <cstdint>

namespace bg {

/// Sees to it that the balance in the app ends as the server's, although replies are lost and
/// overtake each other. While the balance is in doubt, one question at a time asks for it.
class BalanceCheck final : public Object {
 public:
  /// `ask` sends a request for the own balance.
  explicit BalanceCheck(Callback<> ask);

  /// Numbers a request that is being sent.
  std::int64_t sent() { return ++step_; }
  /// A reply, with or without the own balance. Only one whose request was sent after the last doubt
  /// settles it.
  void answered(std::int64_t request, bool hasBalance);
  /// A reply is lost, and what it would have told of the balance with it.
  void failed(std::int64_t request);
  /// The balance may have changed unseen.
  void doubt();
  /// Forgets doubt and question when the session ends.
  void forget();

 private:
  void ask();
  void send();
  void rest();

  const Callback<> ask_;
  std::int64_t step_ = 0;         // counts requests, balances and doubts in their order
  std::int64_t balanceStep_ = 0;  // of the latest balance
  std::int64_t doubtStep_ = 0;    // of the last doubt; 0: settled
  std::int64_t question_ = 0;     // the request that is waited for; 0: none
  Pending wait_;                  // for the frame, the reply, or the end of the rest
};

}  // namespace bg
