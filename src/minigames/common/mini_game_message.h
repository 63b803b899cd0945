#pragma once

#include "app/i_disposable.h"
#include "runtime/display/clip.h"
#include "runtime/tween/delayed_call.h"

namespace bg {

/// The clip that tells the result of one play: it starts after a pause, and is held at its end.
class MiniGameMessage final : public Container, public IDisposable {
 public:
  MiniGameMessage(const Ref<Clip>& clip, const Text& sound, double holdSeconds = 2);
  /// The message for "Win", "Tie", "Lose" or "Blackjack".
  static Ref<MiniGameMessage> forResult(std::string_view result, double holdSeconds = 2);

  void play(const Callback<>& onComplete);
  /// Removes the message, which never calls back afterwards.
  void dispose() override;

 private:
  void start();
  void hold();

  const Ref<Clip> clip_;
  const Text sound_;
  const double holdSeconds_;
  Callback<> onComplete_;
  Pending next_;
};

}  // namespace bg
