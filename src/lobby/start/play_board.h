#pragma once

#include "lobby/start/match_request.h"

namespace bg {

class Level;
class PopupManager;

/// Turns the choice of a location into a running match: refreshes the room, checks the balance,
/// leaves earlier channels, loads the board, and finds a bot or a person. It ends in the game
/// screen, or with "PlayBoardNoCoins" or "PlayBoardFailed" on the app bus.
///
///     Level::locations->currentLevel = level;
///     PlayBoard::getInstance()->play(level, msm_, {.matchString = matchString});
class PlayBoard final : public Object {
 public:
  PlayBoard();
  ~PlayBoard() override;

  static Ref<PlayBoard> getInstance();
  /// Drops the instance; its pending steps end without effect.
  static void dispose();

  /// Replaces a start that is under way. Without a popup manager no popup is shown.
  void play(const Ref<Level>& level, const Ref<PopupManager>& msm,
            const MatchRequest& request = {});

 private:
  class Steps;

  Ref<Steps> steps_;  ///< of the last start; once they are dropped, late answers reach nobody
  bool isDisposed_ = false;
};

}  // namespace bg
