#pragma once

#include "runtime/data/record.h"
#include "runtime/network/server.h"

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

namespace bg::local {

/// What the API is told to do wrong: /faults?api=getCoins&fail=500&times=2.
struct ApiFault {
  /// The method, or the include file such as "xp_rules"; "all" for each without a fault of its own.
  Text api = "all";
  /// "silence", "garbage" (no JSON), "expired" (the body of an expired session), a status such as
  /// "401" or "500", or "lost" (carried out, then the connection closes). Empty: a right answer.
  Text fail;
  std::int32_t delay = 0;  ///< of the answer, in milliseconds
  std::int32_t times = 0;  ///< how many requests it strikes; 0: all
};
FIELDS(ApiFault, api, fail, delay, times)

/// Stands between requests and their answers, and spoils them as ordered.
class ApiFaults final : public Object {
 public:
  /// Replaces the fault of that method. An Error tells that there is no such failure.
  void order(const ApiFault& fault);
  /// Ends all faults, and closes the requests that met silence.
  void clear();

  struct Reply {
    HttpBody body;
    std::int32_t status = 200;
  };
  /// Answers with what `carryOut` returns, unless a fault strikes.
  void answer(const Text& method, const Ref<HttpExchange>& exchange,
              const std::function<Reply()>& carryOut);

 private:
  ApiFault take(const Text& method);

  std::map<std::string, ApiFault> faults_;
  std::vector<Ref<HttpExchange>> unanswered_;
};

}  // namespace bg::local
