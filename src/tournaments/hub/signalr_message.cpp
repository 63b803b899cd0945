/*
 * Reads one reply frame of the hub into flags, a groups token and the list of calls that it
 * carries.
 */
#include "tournaments/hub/signalr_message.h"

#include "framework/records/from_json.h"

namespace bg {

AbstractSignalrMessage::AbstractSignalrMessage(const Value& frame) : rawData(frame) {
  using namespace SignalRMessageEnum;
  // An acknowledgement is read no further: its other fields keep their defaults, and it is no
  // ping.
  if (!frame[COUNTER_FIELD].isNull()) {
    isConfirm = true;
    counter = fromJson<std::int32_t>(frame[COUNTER_FIELD]);
    return;
  }
  needsReconnect = fromJson<std::int32_t>(frame[RECONNECT_FIELD]) == 1;
  isDisconnected = fromJson<std::int32_t>(frame[DISCONNECTED_FIELD]) == 1;
  groupsToken = fromJson<Text>(frame[GROUPS_FIELD]);
  if (!frame[POLLING_DELAY_FIELD].isNull()) {
    pollingDelay = fromJson<double>(frame[POLLING_DELAY_FIELD]);
  }
  for (const Value& call : fromJson<List<Value>>(frame[MESSAGE_FIELD])) {
    calls.push_back({fromJson<Text>(call[HUB_FIELD]), fromJson<Text>(call[METHOD_FIELD]),
                     call[ARGUMENTS_FIELD]});
  }
  // A frame that only asks for a reconnection has no calls either, and counts as a ping too.
  isPing = calls.empty();
}

}  // namespace bg
