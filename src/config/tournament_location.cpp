#include "config/tournament_location.h"

#include "framework/from_json.h"

namespace bg {

void TournamentLocation::update(const Value& json) {
  readFields<Level>(*this, json);
  readFields(*this, json);
}

}  // namespace bg
