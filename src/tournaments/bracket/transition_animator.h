#pragma once

#include "app/helpers/label_animator.h"

namespace bg {

/// The frame labels of a match panel's animation and of the lines that lead to it.
namespace MatchAnimationsEnum {
inline constexpr const char* BEFORE_SHOW = "#BeforeShow";
inline constexpr const char* SHOW_FRAME = "#ShowFrame";
inline constexpr const char* SHOWN = "#Shown";
/// The label at which the panel's own animation begins during a line's.
inline constexpr const char* START_NEXT_FRAME = "#Event_StartNext";
}  // namespace MatchAnimationsEnum

/// Lights up one match of the bracket: first the two lines that lead to it, then its panel.
class TransitionAnimator final : public Object {
 public:
  /// A line may be null.
  TransitionAnimator(const Ref<Clip>& top, const Ref<Clip>& bottom, const Ref<Clip>& frame,
                     Text name);

  /// Plays once; the callback gets the name.
  void play(const Callback<const Text&>& onComplete);
  void dispose();

 private:
  void show(const Ref<LabelAnimator>& clip, const Callback<>& onShown = {});
  void showFrame();

  const Ref<LabelAnimator> top_;
  const Ref<LabelAnimator> bottom_;
  const Ref<LabelAnimator> frame_;
  const Text name_;
  const bool hasLines_;
  bool isPlaying_ = false;
  Callback<const Text&> onComplete_;
};

}  // namespace bg
