#pragma once

#include "app/helpers/time_measure.h"
#include "config/messages/track_display_message.h"
#include "framework/timers/my_timeout.h"
#include "protocol/game_api.h"
#include "protocol/notifications.h"
#include "room/channel/channel.h"
#include "runtime/data/handles.h"

#include <cstddef>
#include <cstdint>
#include <deque>
#include <map>

namespace bg {

/// Keeps the game from flooding the server: holds stores back while too many are in flight, and
/// warns the player when the opponent is slow. The server echoes each store as a state change, in
/// order, and verifies a change once all clients have answered it.
class UnverifiedServerMirror final : public Object {
 public:
  static constexpr std::size_t MAX_DO_STORE = 10;  ///< stores in flight without an echo
  static constexpr std::size_t MAX_UNVERIFIED_STATE_CHANGE = 50;
  static constexpr std::int32_t WARN_UNVERIFIED_MILLIS = 15000;

  UnverifiedServerMirror(const Ref<Channel>& channel, const Ref<MessageDisplay>& display);

  /// Receives what the game sends to the server.
  void calledMessage(const Record& message);
  /// Must see every server message before the game does.
  void gotServerCallback(const Record& message) { deliver(*this, message); }
  /// Drops all stores that are in flight or held back.
  void rolledBack();
  void dispose();

  Text toString() const;

  void got_new_match(const Got_new_match&);
  void gotStateChanged(const API_GotStateChanged& change);
  void got_state_change_verified(const Got_state_change_verified& verified);
  void got_match_over_info(const Got_match_over_info& info);

 private:
  struct UnverifiedEntry {
    Record msg;
    TimeMeasure insertedOn;
  };

  void addUnverified(std::int32_t msgNum, const Record& message);
  void removeEchoed(const List<ServerEntry>& entries);
  void checkDelayedStores();
  void checkOpponentIsSlow();

  Ref<Channel> channel_;
  TrackDisplayMessage opponentSlowMsg_;
  MyInterval checkInterval_{"Check OpponentNetworkIsSlow"};
  std::deque<API_DoStoreState> waitingDoStores_;  // sent, not echoed
  std::map<std::int32_t, UnverifiedEntry> unverifiedStateChanges_;
  std::deque<API_DoStoreState> delayedStores_;
};
HANDLES(UnverifiedServerMirror, got_new_match, gotStateChanged, got_state_change_verified,
        got_match_over_info)

}  // namespace bg
