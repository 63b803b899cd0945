#pragma once

#include "app/helpers/time_measure.h"
#include "config/document/xml_records.h"
#include "connection/room_client.h"
#include "connection/server_connection.h"
#include "framework/timers/my_timeout.h"

#include <cstdint>

namespace bg {

/// The room client's reconnection policy: a lost session is resumed after a pause, as long as the
/// server keeps it.
class ServerConnectionListenerImpl final : public Object, public ServerConnection::Listener {
 public:
  static constexpr std::int32_t MAX_RETRY_COUNT = 10;
  static constexpr std::int32_t RETRY_INTERVAL_FROM_SECONDS = 2;
  static constexpr std::int32_t RETRY_INTERVAL_TO_SECONDS = 5;
  static constexpr std::int32_t RETRY_CONNECTION_EXTRA_TIME =
      2;  ///< the seconds that an attempt may take

  /// A room's servers, and the arguments that they expect.
  struct Target {
    Text all_java_ips;
    XML_extra_args extra_args;
    Text connection_id = {};  ///< of a session to resume
  };

  /// Connects at once.
  ServerConnectionListenerImpl(const Target& target, const Ref<RoomClient>& mainGraphics);

  /// Reconnects for another room.
  void reset(const Target& target, const Ref<RoomClient>& mainGraphics);
  void closeConnection();
  /// For an app reset; this object is not used afterwards.
  void AppReset();

  const Text& all_java_ips() const { return target_.all_java_ips; }
  const Ref<ServerConnection>& serverConnection() const { return serverConnection_; }

  // Called by the connection.
  void got_connected(const Text& reconnectId) override;
  void got_could_not_connect() override;
  void got_connection_lost() override;
  void got_connection_closed(const Text& reason) override;

 protected:
  void created() override;

 private:
  void do_connect();
  void connectSoon();

  Target target_;
  Weak<RoomClient> mainGraphics_;
  Ref<ServerConnection> serverConnection_;
  TrackDisplayMessage connectionLost_;
  MyTimeout attemptToConnect_{"attemptToConnect"};
  std::int32_t retry_count_ = 0;
  TimeMeasure connected_on_;        ///< the time of the first connection
  TimeMeasure lost_connection_on_;  ///< set while the connection is lost
};

}  // namespace bg
