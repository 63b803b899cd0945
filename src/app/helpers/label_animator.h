#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/clip.h"

namespace bg {

/// Plays one section of a clip: from its label to the frame before the next one.
class LabelAnimator final : public Object {
 public:
  explicit LabelAnimator(Ref<Clip> asset) : asset_(std::move(asset)) {}

  /// At the end it either loops, or stops and calls back.
  void play(const Text& label, bool loop = false, const Callback<>& onComplete = {});
  /// Calls back once when the clip reaches the label. Replaces an earlier such callback.
  void onEvent(const Text& label, const Callback<>& onEvent);
  /// Stops without calling back; on the label, if one is given.
  void stop(const Text& label = {});
  /// Later calls do nothing.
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
