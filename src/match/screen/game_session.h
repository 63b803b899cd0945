#pragma once

#include "config/locations/tournament_location.h"
#include "match/controller/bg_game.h"
#include "match/screen/view/game_view.h"
#include "popups/game_screen.h"

namespace bg {

/// What all parts of one game screen share. Only StateGame changes it.
struct GameSession final : Object {
  Weak<GameScreen> screen;
  Ref<GameView> view;
  Ref<BGGame> game;
  Ref<Level> level;  ///< as it was when the screen opened
  Ref<User> myUser;
  Ref<User> opUser;
  List<std::int32_t> playerIds;  ///< against the bot, only the player's
  bool isSingle = false;

  std::int32_t totalMatches = 0;  ///< started on this screen
  std::int32_t turnNumber = 0;    ///< turns started in the current match
  bool isGameInProgress = false;

  bool isMe(std::int32_t userId) const { return userId == myUser->id; }
  bool isTournamentLocation() const { return level.is<TournamentLocation>(); }
};

/// One subject of the game screen. Once disposed, it hears nothing and its delayed calls are off.
class ScreenPart : public Object, public IDisposable {
 public:
  explicit ScreenPart(Ref<GameSession> shared) : session(std::move(shared)) {}
  void dispose() override { ui.dispose(); }

 protected:
  GameView& view() const { return *session->view; }

  const Ref<GameSession> session;
  Controls ui;
};

/// How most popups of the game screen open.
inline ShowOptions dimAndPopIn() {
  return {.background = true, .tween = true};
}

}  // namespace bg
