#pragma once

#include "runtime/data/value.h"

#include <cstdint>
#include <vector>

namespace bg {

/// The keys of frames and invocations.
namespace SignalRMessageEnum {
inline constexpr const char* COUNTER_FIELD = "I";
inline constexpr const char* MESSAGE_FIELD = "M";
inline constexpr const char* MESSAGE_ID = "C";
inline constexpr const char* HUB_FIELD = "H";
inline constexpr const char* METHOD_FIELD = "M";
inline constexpr const char* ARGUMENTS_FIELD = "A";
inline constexpr const char* RECONNECT_FIELD = "T";
inline constexpr const char* DISCONNECTED_FIELD = "D";
inline constexpr const char* GROUPS_FIELD = "G";
inline constexpr const char* POLLING_DELAY_FIELD = "L";
}  // namespace SignalRMessageEnum

namespace SignalRHubsEnum {
inline constexpr const char* TOURNAMENT = "TournamentHub";
}  // namespace SignalRHubsEnum

/// One call from the hub to the client.
struct HubCall {
  Text hub;
  Text method;
  Value messageArguments;

  /// "TournamentHub.tournamentUpdate"
  Text key() const { return hub + "." + method; }
};

/// One reply frame of the hub: an acknowledgement, a keep-alive, or hub calls.
struct AbstractSignalrMessage {
  explicit AbstractSignalrMessage(const Value& frame);

  Value rawData;
  bool isConfirm = false;
  std::int32_t counter = 0;  ///< of the invocation that it acknowledges
  bool isPing = false;
  bool needsReconnect = false;
  bool isDisconnected = false;
  Text groupsToken;
  double pollingDelay = -1;
  std::vector<HubCall> calls;
};

}  // namespace bg
