#pragma once

#include "match/controller/entry_event.h"
#include "match/screen/game_session.h"

namespace bg {

class XPMessageLevelUp;

/// Awards XP for what the player does in a match, and shows the gains and the level-ups.
class XpAwards final : public ScreenPart {
 public:
  explicit XpAwards(Ref<GameSession> shared);

  /// Floats the XP of a match's result up beside the player's picture.
  void showResultXp(std::int32_t amount);
  /// Shows the level-ups that have come. While double or nothing is rolled, they wait.
  void showLevelUps();
  void dispose() override;

 private:
  void gotEntry(const EntryEvent& entry);
  void addXP(const Text& ruleName, std::int32_t count = 1);
  /// With a room, the gain begins at that place and is no wider.
  void showXpAnimation(std::int32_t amount, Point place, double room = 0);
  void updateXP();
  void showLevelUp(const XPMessageLevelUp& levelUp);
};

}  // namespace bg
