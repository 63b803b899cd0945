#pragma once

#include "runtime/core/event.h"
#include "tournaments/data/tournament_data.h"
#include "tournaments/data/tournament_notification.h"

namespace bg {

// The hub's calls, as events of the shared dispatcher. Each is built from the call's arguments.

class TournamentUpdateMessage final : public Event {
 public:
  static constexpr const char* ID = "TournamentHub.tournamentUpdate";

  explicit TournamentUpdateMessage(const Value& arguments);

  Ref<TournamentData> tournamentData;
};

class TournamentNotificationMessage final : public Event {
 public:
  static constexpr const char* ID = "TournamentHub.tournamentNotification";

  explicit TournamentNotificationMessage(const Value& arguments);

  TournamentNotification message;
};

}  // namespace bg
