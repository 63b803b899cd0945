#pragma once

#include "match/screen/game_session.h"
#include "protocol/notifications.h"

namespace bg {

/// Shows the players' chat lines and taunts in the panel and the bubbles, and lets the bot talk.
class GameChat final : public ScreenPart {
 public:
  explicit GameChat(Ref<GameSession> shared);

  void got_chat(const Got_chat& chat);
  /// The bot may say something a few seconds into its turn.
  void botTurnStarted();

 private:
  static bool isShown();
  void showText(const Ref<User>& sender, const Text& text);
  void show(const Ref<User>& sender, const Text& received);
  void toggleMute();
};

}  // namespace bg
