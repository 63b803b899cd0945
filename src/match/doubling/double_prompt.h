#pragma once

#include "match/doubling/double_prompt_popup.h"

namespace bg {

/// The hint of one match that suggests doubling. It looks at the race on one turn drawn in advance,
/// and shows if the player is ahead then.
class DoublePrompt final : public Object {
 public:
  // The lead in pips, both included.
  static constexpr std::int32_t MIN_PIP_COUNT = 5;
  static constexpr std::int32_t MAX_PIP_COUNT = 40;
  // The turn is drawn from the first up to, but without, the second.
  static constexpr std::int32_t MIN_MOVES_COUNT = 4;
  static constexpr std::int32_t MAX_MOVES_COUNT = 8;

  /// `onClose` runs when the player taps the bubble's close button.
  explicit DoublePrompt(Callback<> onClose);

  /// Counts one turn on which the player may double. Takes the pip counts.
  void checkEnabling(std::int32_t myScore, std::int32_t opScore);
  bool isEnabled() const { return isEnabled_; }

  void show(const Button& doubleBtn);
  bool isActive() const { return bubble_ != nullptr; }
  void hide();

 private:
  const Callback<> onClose_;
  const std::int32_t targetTurn_;
  std::int32_t turns_ = 0;
  bool isEnabled_ = false;
  Ref<DoublePromptPopup> bubble_;
};

}  // namespace bg
