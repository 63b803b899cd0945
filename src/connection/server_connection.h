#pragma once

#include "app/helpers/time_measure.h"
#include "config/document/xml_records.h"
#include "config/messages/track_display_message.h"
#include "connection/artificial_delay.h"
#include "connection/codec/saved_objects_map.h"
#include "connection/server_channel.h"
#include "connection/transport/connection_state.h"
#include "connection/transport/my_connection.h"
#include "connection/value_writer.h"
#include "framework/timers/my_timeout.h"

#include <cstdint>
#include <deque>
#include <optional>
#include <vector>

namespace bg {

/// The client's link to a game server: finds one that answers, opens or resumes a session, and
/// carries the channels' messages. It reports its state to its owner, which decides how to react.
class ServerConnection final : public Object, private ValueWriter::Line {
 public:
  static constexpr std::int32_t CHECK_RECONNECT = 5000;
  static constexpr std::int32_t WARN_TIMERS_MILLI = 15000;
  static constexpr std::int32_t VEXEL_SEND_ALIVE_EVERY_MILLI = 30000;
  static constexpr std::int32_t VEXEL_SEND_ALIVE_IF_QUITE_FOR_MILLI = 15000;
  static constexpr std::int32_t WARN_NETWORK_IS_SLOW = 30000;
  static constexpr std::int32_t RECONNECT_AFTER_MILLI = 40000;
  static constexpr std::int32_t LEAVE_SOCKET_AFTER_MILLI = 6000;
  static constexpr std::int32_t WAIT_AFTER_FREEZE_MILLI = 3000;
  static constexpr std::int32_t DELAY_ESTABLISH_SECONDS = 120;
  static constexpr std::int32_t MAX_FREEZE_MILLI_AFTER_JAVA_CONNECT = 70000;

  class Listener {
   public:
    virtual ~Listener() = default;
    /// The id can resume the session later.
    virtual void got_connected(const Text& reconnectId) = 0;
    virtual void got_could_not_connect() = 0;
    /// The session can be resumed.
    virtual void got_connection_lost() = 0;
    virtual void got_connection_closed(const Text& reason) = 0;
  };
  ServerConnection(const Ref<Listener>& callback, const Ref<MessageDisplay>& mainGraphics);

  /// Once at start-up.
  static void initAll();

  /// Tries the addresses, "host:port:socket" or "host:port:polling" each, until one answers. With
  /// an id it resumes that session, else it opens a new one.
  void do_connect(const Text& server_urls, const Text& reconnectId,
                  const XML_extra_args& extra_args);
  /// Drops the connection and the session.
  void reset();
  /// The same for an app reset; this object is not used afterwards.
  void iOS_Reset();

  bool isConnected() const override { return isUp_; }
  /// Whether this client has stood still, as on a sleeping device, for so long that the server may
  /// have dropped it without a word. It stays true until the next connection.
  bool isStale() const;
  bool isLongPolling() const { return connectedToProtocol_ == POLLING; }
  bool isMySocket() const { return connectedToProtocol_ == SOCKET; }
  bool isReconnecting() const { return firstMessage_ && firstMessage_->isReconnecting; }
  bool didDisconnect() const { return debug_lastDisconnectedOn_.isTimeSet(); }
  const Text& getIPProtocol() const { return connectedToIpPortProtocol_; }

  /// Assigns the channel its number.
  void do_create_channel(const Ref<ServerChannel>& channel);
  /// Stops delivery for that number, which is never reused.
  void clearChannelId(std::int32_t callback_channel_id);
  /// Sends a request at the end of the running error zone or frame, or as soon as there is a
  /// session.
  void call_api_message(std::int32_t operationId, const Record& message,
                        std::int32_t callback_channel_id);

  struct Shared : Object {
    Text vexel_url = "";        ///< the client's own address, with its launch parameters
    Callback<> unloadFunction;  ///< runs when the page that hosts the app closes
    std::vector<Weak<ServerConnection>> all_opened_connections;
    void pageCloses();
  };
  static inline const PerWorld<Shared> shared{};

 private:
  static constexpr const char* SOCKET = "socket";
  static constexpr const char* POLLING = "polling";

  // Connecting.
  void forgetPass();
  void letGo();
  void try_connect();
  std::int32_t patience(std::int32_t usual) const;
  void connectHandler(const Ref<ConnectionState>& state, bool succeeded);
  void transportOpened();
  void transportClosed();
  void gotConnectMsg(const Text& reconnectId);
  void gotNoAnswer();
  void linkBroke(const Text& why);
  void disconnected(const Text& reason = {});
  bool takePollSlot();
  void scheduleWarmUp(const Text& entry);

  // While connected.
  void sendAliveMessage();
  void checkLostConnection();
  void warnLateTimers() const;

  // Message routing; see message_routing.cpp.
  void dataHandler(const Bytes& payload);
  void handleEnvelope(const MainMessages& main);
  void handleMessage(const Record& message);
  void deliver(const TopGotApiMessage& message);
  /// Null when no channel has that number.
  Ref<ServerChannel> channelOf(std::int32_t number) const;
  void write(const Record& message);
  void frameEnded();
  void processingDone();
  Bytes encode(const Record& message) override;
  void send(const Bytes& payload) override;
  std::int32_t getWaitingCount() const override;

  Weak<Listener> callback_;
  TrackDisplayMessage networkIsSlow_;
  Ref<ArtificialDelay> delayToJava_;
  Ref<ArtificialDelay> delayFromJava_;
  std::vector<Weak<ServerChannel>> all_channels_;  ///< each holds this connection

  // The session, which outlives its transports.
  Ref<ValueWriter> valueWriter_;
  std::optional<std::int32_t>
      brokenAt_;                  ///< the count of received messages at the last unreadable frame
  bool hasQueuedWrites_ = false;  ///< since the last flush

  // The current pass over the addresses.
  std::deque<Text> server_urls_;  ///< still to be tried
  std::optional<TopDoConnect> firstMessage_;
  Text try_reconnect_to_connection_id_;
  Text connectedToServerIP_;  ///< its host
  Text connectedToProtocol_;
  Text connectedToIpPortProtocol_;

  // The current attempt and its connection.
  bool did_attempt_connect_ = false;
  bool isUp_ = false;
  bool called_got_connected_ = false;  ///< the handshake is answered
  double lastHeardDate_ = 0;  ///< milliseconds since 1970: the app's clock stands still in sleep
  Ref<ConnectionState> connState_;
  Ref<MyConnection> myConnection_;
  Ref<SavedObjectsMap> savedObjectsMap_;

  MyTimeout handshake_{"waitForHandshake"};
  MyInterval keepAlive_{"sendAliveMessage"};
  MyInterval lostConnectionInterval_{"checkLostConnection"};
  std::optional<MyInterval> writeToSharedObj_;

  TimeMeasure lastRanCheckLostConnection_;
  TimeMeasure lastGotAlive_;
  TimeMeasure debug_lastSentOn_;
  TimeMeasure debug_lastDisconnectedOn_;
};

}  // namespace bg
