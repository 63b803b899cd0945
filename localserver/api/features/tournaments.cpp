// What the API knows of tournaments; the hub runs them.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"

namespace bg::local {

namespace {

struct TournamentTips {
  bool hasSeenTimer = false;
};
FIELDS(TournamentTips, hasSeenTimer)

Value timerTooltipShown(const Call& call) {
  call.account.save(TournamentTips{.hasSeenTimer = true});
  return nullptr;
}

void hideSeenTooltip(const Account& account, const Dict& config) {
  if (!account.load<TournamentTips>().hasSeenTimer) return;
  config["popups"]["tournamentTimerPopup"].as<Dict>().set("show", false);
}

}  // namespace

void addTournaments(Api& api) {
  api.add("EnterTournamentLobby", [](const Call&) { return Value(); });
  api.add("TournamentTimerTooltip", timerTooltipShown, REPLY_NOT_READ);
  api.addToConfig(hideSeenTooltip);
}

}  // namespace bg::local
