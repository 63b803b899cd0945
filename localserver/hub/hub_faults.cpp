/*
 * Holds the one fault that is in force and hands it out to a caller that can act it out. A new
 * order replaces the one before.
 */
#include "localserver/hub/hub_faults.h"

#include "runtime/world/world.h"

namespace bg::local {

namespace {

constexpr const char* RANDOM = "random";
constexpr std::int32_t ONE_IN = 5;

}  // namespace

void HubFaults::order(const HubFault& fault) {
  const List<Text> known{EMPTY, RECONNECT, DISCONNECT, DROP, NO_ACKNOWLEDGEMENT, SILENCE, RANDOM};
  if (!fault.hub.empty() && !known.contains(fault.hub)) throw Error("No such fault: " + fault.hub);
  ordered_ = fault;
}

Text HubFaults::take(const List<Text>& possible) {
  Text fault = ordered_.hub;
  if (fault == RANDOM) {
    const List<Text> passing{EMPTY, RECONNECT, DROP, NO_ACKNOWLEDGEMENT};
    Random& random = World::current().random();
    // Four times in five a random order does nothing; otherwise it picks one of the four above,
    // which may still not suit the caller.
    if (random.below(ONE_IN) != 0) return nullptr;
    fault = passing[static_cast<std::size_t>(random.below(4))];
  }
  if (!possible.contains(fault)) return nullptr;
  // Only a fault that is handed out counts. The order is cleared when the count reaches 0, because
  // an order with 0 times has no limit.
  if (ordered_.times > 0 && --ordered_.times == 0) ordered_ = {};
  return fault;
}

}  // namespace bg::local
