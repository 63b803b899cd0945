#include "config/locations/tournament_location.h"

#include "framework/records/from_json.h"

namespace bg {

void TournamentLocation::update(const Value& json) {
  readFields<Level>(*this, json);
  readFields(*this, json);
  unlockPrice = fromJson<std::int32_t>(json["unlock_price"]);
  if (!json["offers"].isList()) offers = nullptr;
  // A tournament has none of these, whatever its description says.
  minBet = maxBet = 0;
  freeMatch = false;
  effects = List<EffectData>::make();
}

}  // namespace bg
