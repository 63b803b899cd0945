/*
 * Turns the hub's negotiation reply into the tokens and timeouts that a transport runs on, and
 * builds the query of its requests from them.
 */
#include "tournaments/hub/signalr_settings.h"

#include "app/edition/globals.h"
#include "framework/records/from_json.h"

#include <cmath>

namespace bg {

namespace {

// A value that reads as NaN becomes 0, so that no timeout derived from it is NaN.
double millisecondsOf(const Value& seconds) {
  const auto number = fromJson<double>(seconds);
  return std::isnan(number) ? 0 : number * 1000;
}

}  // namespace

// Two timeouts derive from keepAliveTimeout, which must stay declared before them: 20 s gives
// 20000, a slow mark of 13400 and a retry gap of 5000.
SignalRSettings::SignalRSettings(const Value& negotiateReply)
    : connectionToken(fromJson<Text>(negotiateReply["ConnectionToken"])),
      protocolVersion(fromJson<Text>(negotiateReply["ProtocolVersion"])),
      keepAliveTimeout(millisecondsOf(negotiateReply["KeepAliveTimeout"])),
      slowConnectionTimeout(keepAliveTimeout * 0.67),
      reconnectTimeout(keepAliveTimeout / 4),
      disconnectTimeout(millisecondsOf(negotiateReply["DisconnectTimeout"])),
      connectionTimeout(millisecondsOf(negotiateReply["ConnectionTimeout"])),
      trasportConnectTimeout(millisecondsOf(negotiateReply["TransportConnectTimeout"])),
      longPollDelay(millisecondsOf(negotiateReply["LongPollDelay"])),
      tryWebSockets(fromJson<bool>(negotiateReply["TryWebSockets"])) {}

// The constructor does not fill connectionData; set it before asking for a query.
Dict SignalRSettings::transportQuery(std::string_view transport) const {
  return {{"transport", transport},
          {"clientProtocol", protocolVersion},
          {"connectionToken", connectionToken},
          {"connectionData", connectionData},
          {"guid", Globals->guid()}};
}

}  // namespace bg
