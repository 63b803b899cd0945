#pragma once

#include "match/doubling/double_event.h"
#include "runtime/inject/inject.h"

namespace bg {

/// Mirrors the value of the doubling cube for other components.
class DoubleController final : public Object, public Injected {
 public:
  static constexpr std::int32_t STARTING_SCORE = 1;

  std::int32_t score() const { return score_; }

  void postConstruct() override {
    dispatcher_->listen(DoubleEvent::UPDATE_DOUBLE_SCORE, {this, &DoubleController::update});
  }

 private:
  void update(const DoubleEvent& event) { score_ = event.doubleCube; }

  Inject<EventDispatcher> dispatcher_;
  std::int32_t score_ = STARTING_SCORE;
};

}  // namespace bg
