#pragma once

#include "match/screen/game_session.h"

namespace bg {

class EntryEvent;

/// What the game view's buttons and the players' pictures do, resigning included.
class GameControls final : public ScreenPart {
 public:
  explicit GameControls(Ref<GameSession> shared);

 private:
  void wireButtonRow(const ButtonRow& row);
  void wirePicture(const Ref<Avatar>& picture, const Ref<UserDetails>& card);
  void toggleStore();
  void toggleFullScreen();
  void gotEntry(const EntryEvent& entry);
  void askToResign();
  void resign();
};

}  // namespace bg
