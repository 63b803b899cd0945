#pragma once

#include "app/widgets/controls.h"
#include "social/leaderboard/leaderboard_move_up_notification.h"

namespace bg {

class BGLoaderEvent;

/// Shows a notice on the notifications layer when the server tells that the player has moved up in
/// the leaderboard, one at a time. Over the lobby a click on it opens the leaderboard.
class MovedUpNotices final : public Object {
 public:
  static Ref<MovedUpNotices> instance();

  void start();
  /// Fades the notice out, if one shows.
  void hide();

 private:
  void movedUp(const BGLoaderEvent& update);
  void clicked();
  void remove();

  Ref<LeaderboardMoveUpNotification> notice_;
  Controls ui;  // of the notice that shows
};

}  // namespace bg
