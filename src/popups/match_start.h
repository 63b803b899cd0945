#pragma once

#include "runtime/core/object.h"

namespace bg {

class Level;
class PopupManager;

/// Starts a new search for an opponent, for modules that come before the lobby, which implements
/// it. The outcome is a fresh game screen, or "PlayBoardNoCoins" or "PlayBoardFailed" on the app
/// bus.
///
///     Level::locations->currentLevel = level;
///     MatchStart::instance()->play(level, view_->msmGame());
class MatchStart : public Object {
 public:
  static Ref<MatchStart> instance();
  static void setInstance(const Ref<MatchStart>& start);

  /// The manager shows the waiting and search popups.
  virtual void play(const Ref<Level>&, const Ref<PopupManager>&) {}
  /// Ends a search that is under way, without an outcome. The player stays where the player is.
  virtual void cancel() {}
};

}  // namespace bg
