#pragma once

#include "room/client/events.h"
#include "room/game/agreement_data.h"

namespace bg {

/// Builds the player's texts about matches and users, with HTML line breaks.
namespace Message2String {

Text getMessageGotPaused(const Got_paused& pause);
Text getMessageBetChangedSucceeded(const BetChanged& change);
Text getMessageBetChangedFailed(const Got_reserved_stakes& failed);
Text getMessageGot_Punished(const GotPunished& punished);
Text getMessageAgreement(const AgreementData& agreement);
Text gameOver2String(const Got_match_over_info& info);

/// The text for any of these records but the last.
Text textOf(const Record& record);

}  // namespace Message2String

}  // namespace bg
