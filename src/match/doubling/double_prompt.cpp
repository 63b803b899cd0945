/*
 * Picks one turn of the match to compare the pip counts and keeps the verdict, while its owner
 * decides when to show the bubble.
 */
#include "match/doubling/double_prompt.h"

#include "app/services/kont_agent.h"
#include "runtime/world/world.h"

namespace bg {

// The draw adds 0 to 3 to 4, so the target is turn 4, 5, 6 or 7.
DoublePrompt::DoublePrompt(Callback<> onClose)
    : onClose_(std::move(onClose)),
      targetTurn_(MIN_MOVES_COUNT +
                  World::current().random().below(MAX_MOVES_COUNT - MIN_MOVES_COUNT)) {}

void DoublePrompt::checkEnabling(std::int32_t myScore, std::int32_t opScore) {
  // Fewer pips is better: 90 against 100 is a lead of 10, which enables the hint.
  const std::int32_t lead = opScore - myScore;
  if (++turns_ == targetTurn_) isEnabled_ = lead >= MIN_PIP_COUNT && lead <= MAX_PIP_COUNT;
}

void DoublePrompt::show(const Button& doubleBtn) {
  bubble_ = make<DoublePromptPopup>(onClose_);
  bubble_->moveTo({doubleBtn.x() + doubleBtn.width() / 2, doubleBtn.y() + doubleBtn.height() - 10});
  doubleBtn.parent()->add(bubble_);
  KontAgent::trackEvent("Double", "prompt show");
}

void DoublePrompt::hide() {
  if (bubble_) std::exchange(bubble_, nullptr)->dispose();
}

}  // namespace bg
