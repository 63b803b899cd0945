#pragma once

#include "runtime/data/value.h"

#include <string_view>

namespace bg {

/// One negotiated connection to the hub. The service and its transport share it. All durations are
/// milliseconds.
class SignalRSettings final : public Object {
 public:
  explicit SignalRSettings(const Value& negotiateReply);

  /// The query of every request of that transport. It holds secrets: never log it.
  Dict transportQuery(std::string_view transport) const;

  Text url;  ///< the base address, with its final slash
  Text connectionData;
  Text connectionToken;
  Text protocolVersion;

  double keepAliveTimeout;
  double slowConnectionTimeout;
  double reconnectTimeout;  ///< between two attempts to reconnect
  double disconnectTimeout;
  double connectionTimeout;  ///< the longest life of one poll
  double trasportConnectTimeout;
  double longPollDelay;
  bool tryWebSockets;

  Text messageId;  ///< the cursor from which the next poll resumes
  Text groupToken = "";
};

}  // namespace bg
