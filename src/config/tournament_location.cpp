/*
 * Reads the fields shared by all locations first, then the tournament's own.
 */
#include "config/tournament_location.h"

#include "framework/records/from_json.h"

namespace bg {

void TournamentLocation::update(const Value& json) {
  readFields<Level>(*this, json);
  readFields(*this, json);
}

}  // namespace bg
