#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/clip.h"

namespace bg {

/// Plays one section of a clip: from its label to the frame before the next one.
class LabelAnimator final : public Object {
 public:
  explicit LabelAnimator(Ref<Clip> asset) : asset_(std::move(asset)) {}

  /// At the end it begins again or, unless it loops, stops and calls.
  void play(const Text& label, bool loop = false, const Callback<>& onComplete = {});
  /// Calls once, when the clip comes to that label. There is one such call at a time.
  void onEvent(const Text& label, const Callback<>& onEvent);
  /// Nobody hears of an end. The clip rests on the label, if there is one.
  void stop(const Text& label = {});
  /// It does nothing afterwards.
  void dispose();

 private:
  void moved();

  Ref<Clip> asset_;
  Text current_;
  bool loop_ = false;
  bool playing_ = false;
  Callback<> onComplete_;
  Text event_;
  Callback<> onEvent_;
};

}  // namespace bg
