/*
 * Builds the hub's two events from the first argument of a call, with an Error when it is null.
 */
#include "tournaments/data/tournament_messages.h"

#include "framework/records/from_json.h"

namespace bg {

TournamentUpdateMessage::TournamentUpdateMessage(const Value& arguments) : Event(ID) {
  if (arguments[0].isNull()) throw Error("TournamentUpdateMessage there is no arguments!");
  // Incomplete data throws from this constructor too, so no half-filled event comes about.
  tournamentData = make<TournamentData>(arguments[0]);
}

TournamentNotificationMessage::TournamentNotificationMessage(const Value& arguments) : Event(ID) {
  if (arguments[0].isNull()) throw Error("TournamentNotification data is null!");
  readWhole(message, arguments[0]);
}

}  // namespace bg
