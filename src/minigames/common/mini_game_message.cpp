/*
 * Plays a result clip once: after a pause the sound and the clip start together, the last frame is
 * held, and then the caller is called back. Both waits are kept in next_, so dispose can stop the
 * message at either stage.
 */
#include "minigames/common/mini_game_message.h"

#include "app/sounds/sound_manager.h"
#include "runtime/art/art.h"

namespace bg {

namespace {

constexpr double PAUSE_SECONDS = 1;

struct Look {
  const char* result;
  const char* symbol;
  const char* sound;
};
constexpr Look LOOKS[] = {{"Win", "mini_game_win", "minigame_win"},
                          {"Tie", "mini_game_tie", "minigame_tie"},
                          {"Lose", "mini_game_lose", "minigame_lose"},
                          {"Blackjack", "mini_game_blackjack", "minigame_big_win"}};

}  // namespace

MiniGameMessage::MiniGameMessage(const Ref<Clip>& clip, const Text& sound, double holdSeconds)
    : clip_(clip), sound_(sound), holdSeconds_(holdSeconds) {
  clip_->stopAt(1);
  add(clip_);
}

Ref<MiniGameMessage> MiniGameMessage::forResult(std::string_view result, double holdSeconds) {
  for (const Look& look : LOOKS) {
    if (result != look.result) continue;
    return make<MiniGameMessage>(Art::create(look.symbol), look.sound, holdSeconds);
  }
  // "None" ends up here too, so a caller must sort out unplayed hands first.
  throw Error("A mini-game has no result " + std::string(result));
}

void MiniGameMessage::play(const Callback<>& onComplete) {
  onComplete_ = onComplete;
  // The clip is hidden during the pause, since its first frame would otherwise give the result
  // away early.
  clip_->setVisible(false);
  next_ = callLater(PAUSE_SECONDS, {this, &MiniGameMessage::start});
}

void MiniGameMessage::start() {
  SoundManager::instance()->playSoundSfx(sound_);
  clip_->setVisible(true);
  clip_->onFrame(clip_->frameCount(), {this, &MiniGameMessage::hold});
  clip_->playFrom(1);
}

void MiniGameMessage::hold() {
  clip_->stop();
  next_ = callLater(holdSeconds_, onComplete_);
}

void MiniGameMessage::dispose() {
  // Cancels whichever wait is pending, the pause or the hold.
  next_.cancel();
  clip_->stop();
  onComplete_ = nullptr;
  detach();
}

}  // namespace bg
