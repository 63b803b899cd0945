#pragma once

#include "match/controller/entry_event.h"
#include "match/screen/game_session.h"

namespace bg {

/// What the screen tells and offers the player as turns start: who begins, the tips for rolling and
/// doubling, and now and then a mini-game.
class GameHints final : public ScreenPart {
 public:
  explicit GameHints(Ref<GameSession> shared);

  void firstTurn(std::int32_t userId);
  void showRollTip();
  void showDoubleTip();

 private:
  void tryOpenMiniGames();
  void gotEntry(const EntryEvent& entry);
};

}  // namespace bg
