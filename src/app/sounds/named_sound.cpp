/*
 * Plays one recording and steers its newest playback, which is held weakly, so one that has ended
 * needs no clean-up.
 */
#include "app/sounds/named_sound.h"

#include "runtime/tween/tween.h"
#include "runtime/world/world.h"

namespace bg {

void NamedSound::play(Playback::Wishes wishes) {
  // A fade still running would pull the new playback down and then stop it, so it ends here
  // together with the old playback.
  if (!fade_.isOver()) stop();
  volume_ = wishes.volume;
  // Only the wish is silenced; volume_ keeps the requested value for when the mute is lifted.
  if (isMuted_) wishes.volume = 0;
  playback_ = World::current().sound().play(recording_, wishes);
}

void NamedSound::stop() {
  fade_.cancel();
  if (const Ref<Playback> playback = std::exchange(playback_, nullptr).lock()) playback->stop();
}

void NamedSound::fadeOut(double seconds) {
  if (playback_.gone()) return;
  fade_ = tween<&NamedSound::volume_>(this, 0, seconds,
                                      {.ease = ease::linear,
                                       .update = {this, &NamedSound::apply},
                                       .complete = {this, &NamedSound::stop}});
}

void NamedSound::setVolume(double volume) {
  volume_ = volume;
  apply();
}

void NamedSound::mute(bool isMuted) {
  isMuted_ = isMuted;
  apply();
}

void NamedSound::apply() {
  if (const Ref<Playback> playback = playback_.lock()) playback->setVolume(isMuted_ ? 0 : volume_);
}

}  // namespace bg
