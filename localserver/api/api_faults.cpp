/*
 * Keeps at most one ordered fault for a method name and applies it when a request is answered. An
 * order is checked and stored; an answer takes the fault that fits its method, counts it down, and
 * then replaces, delays, drops or holds back the reply. Held exchanges stay referenced until the
 * faults are cleared.
 */
#include "localserver/api/api_faults.h"

#include "runtime/world/world.h"

#include <optional>

namespace bg::local {

namespace {

/// What takes the place of the right answer; nothing for the other failures.
std::optional<ApiFaults::Reply> wrongReply(const Text& fail) {
  if (fail == "garbage") return {{HttpBody::text("<html>Be right back</html>", "text/html")}};
  if (fail == "expired") return {{HttpBody::json(Dict{{"status", "error"}, {"code", "401"}})}};
  // Text that is no number becomes 0 and so falls out of the range below, as an unknown word does.
  const std::int32_t status = wrapToInt(parseNumber(fail).value_or(0));
  if (status < 400 || status > 599) return std::nullopt;
  return {{HttpBody::text("Failed as ordered"), status}};
}

}  // namespace

void ApiFaults::order(const ApiFault& fault) {
  const Text& fail = fault.fail;
  const bool isKnown = fail.empty() || fail == "silence" || fail == "lost" || wrongReply(fail);
  if (!isKnown) throw Error("There is no failure " + fail);
  faults_[fault.api] = fault;
}

void ApiFaults::clear() {
  faults_.clear();
  unanswered_.clear();
}

void ApiFaults::answer(const Text& method, const Ref<HttpExchange>& exchange,
                       const std::function<Reply()>& carryOut) {
  const ApiFault fault = take(method);
  if (fault.fail == "silence") return unanswered_.push_back(exchange);
  const std::optional<Reply> wrong = wrongReply(fault.fail);
  // The operation runs here, before the delay, and not at all when a wrong reply takes its place.
  const auto send = [exchange, reply = wrong ? *wrong : carryOut(), isLost = fault.fail == "lost"] {
    if (!isLost) exchange->answer(reply.body, reply.status);
  };
  if (fault.delay <= 0) return send();
  World& world = World::current();
  world.clock().wakeAt(world.clock().now() + fault.delay, world, send);
}

ApiFault ApiFaults::take(const Text& method) {
  const auto found = faults_.find(faults_.contains(method) ? method : Text("all"));
  if (found == faults_.end()) return {};
  const ApiFault fault = found->second;
  // With times = 2 the second strike reaches 0 and erases the entry; an order with 0 is never
  // counted down.
  if (fault.times > 0 && --found->second.times == 0) faults_.erase(found);
  return fault;
}

}  // namespace bg::local
