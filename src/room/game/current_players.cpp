/*
 * Follows who is still playing from the start and end messages that pass to the game. A start sets
 * both lists, and ends take players out until nobody is left. A null stillPlaying_ means that no
 * match is in progress, which the assertions rely on.
 */
#include "room/game/current_players.h"

#include "framework/collections/lists.h"
#include "protocol/game_api.h"

#include <algorithm>

namespace bg {

void CurrentPlayers::gotMessage(const Record& message) {
  if (message.is<API_GotMatchStarted>()) {
    assertInProgress(false, message);
    const auto& started = message.as<API_GotMatchStarted>();
    allPlayers_ = started.allPlayerIds.copy();
    // Some may have finished before this start: players 1, 2 and 3 with 2 finished leave 1 and 3.
    stillPlaying_ = StaticFunctions::subtractArray(allPlayers_, started.finishedPlayerIds);
  } else if (message.is<API_GotMatchEnded>()) {
    assertInProgress(true, message);
    finishedPlayerIds(message.as<API_GotMatchEnded>().finishedPlayerIds);
  }
}

void CurrentPlayers::finishedPlayerIds(const List<std::int32_t>& userIds) {
  stillPlaying_ = StaticFunctions::subtractArray(stillPlaying_, userIds);
  // Null, not empty, marks the end of the match. From players 1 and 3, the end of 1 leaves it in
  // progress; the end of 3 then clears both lists.
  if (stillPlaying_.empty()) stillPlaying_ = allPlayers_ = nullptr;
}

bool CurrentPlayers::isAllInPlayers(const List<std::int32_t>& userIds) const {
  StaticFunctions::assert_(
      isInProgress(),
      "playerIds used in a DoAll command are no longer playing - the match has already ended! "
      "playerIds=",
      userIds);
  StaticFunctions::assert_(!userIds.empty(),
                           "used an empty array of playerIds in a DoAll command.");
  // One id that has finished, or never played, makes the result false.
  return std::all_of(userIds.begin(), userIds.end(),
                     [this](std::int32_t userId) { return stillPlaying_.contains(userId); });
}

void CurrentPlayers::assertInProgress(bool expected, const Record& message) const {
  StaticFunctions::assert_(isInProgress() == expected, "assertInProgress", "The game must ",
                           expected ? "" : "not", " be in progress when passing msg=", message);
}

Text CurrentPlayers::toString() const {
  return QDRJSON::instanceToString("CurrentPlayers",
                                   {{"allPlayers", allPlayers_}, {"stillPlaying", stillPlaying_}});
}

}  // namespace bg
