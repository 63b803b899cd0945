#pragma once

#include "runtime/world/timer.h"

#include <cstdint>

namespace bg {

struct TokensAnimationParams {
  std::int32_t from = 0;
  std::int32_t to = 0;
  Callback<std::int32_t> onUpdate;  ///< gets each value to show, and `to` as the last one
  Callback<std::int32_t> onComplete;
};

/// Counts a displayed amount from one value to another in one second.
///
///     TokensAnimation::addAnimation(this, {.from = 0, .to = prize, .onUpdate = {this, &P::show}});
class TokensAnimation final : public Object {
 public:
  /// The context, usually the view that shows the amount, is held weakly.
  static void addAnimation(const Ref<Object>& context, const TokensAnimationParams& params);
  /// Stops all counts of that context.
  static void removeAll(const Object* context);

  TokensAnimation(const Ref<Object>& context, TokensAnimationParams params);

 private:
  void tick();
  void complete();

  const Weak<Object> context_;
  const TokensAnimationParams params_;
  const Ref<Timer> timer_;
  bool isStopped_ = false;
};

}  // namespace bg
