/*
 * Runs counting animations, each driven by its own timer of 50 ticks of 20 ms. The list of running
 * counts owns them until they complete or removeAll() stops them for their context.
 */
#include "model/player/tokens_animation.h"

#include "runtime/core/per_world.h"

#include <vector>

namespace bg {

namespace {

constexpr std::int32_t TICKS = 50;
constexpr double TICK_MILLISECONDS = 20;

const PerWorld<std::vector<Ref<TokensAnimation>>> running;

}  // namespace

void TokensAnimation::addAnimation(const Ref<Object>& context,
                                   const TokensAnimationParams& params) {
  running->push_back(make<TokensAnimation>(context, params));
}

void TokensAnimation::removeAll(const Object* context) {
  for (const Ref<TokensAnimation>& count : *running) {
    if (count->context_.lock() != context) continue;
    count->timer_->stop();
    // Only marked here and erased after the loop, because erasing would invalidate the iteration.
    // complete() reads the mark as well.
    count->isStopped_ = true;
  }
  std::erase_if(*running, [](const Ref<TokensAnimation>& count) { return count->isStopped_; });
}

TokensAnimation::TokensAnimation(const Ref<Object>& context, TokensAnimationParams params)
    : context_(context), params_(std::move(params)), timer_(make<Timer>(TICK_MILLISECONDS, TICKS)) {
  timer_->listen(Timer::TICK, {this, &TokensAnimation::tick});
  timer_->listen(Timer::COMPLETE, {this, &TokensAnimation::complete});
  timer_->start();
}

void TokensAnimation::tick() {
  // The cast comes before the subtraction, which could overflow in 32 bits. From 0 to 1000 the
  // step is 20, so the tenth tick shows 200.
  const double step = (static_cast<double>(params_.to) - params_.from) / TICKS;
  params_.onUpdate(wrapToInt(params_.from + timer_->currentCount() * step));
}

void TokensAnimation::complete() {
  params_.onUpdate(params_.to);
  // onUpdate may have called removeAll(), and a stopped count must not report completion.
  if (!isStopped_) params_.onComplete(params_.to);
  // Comes last, as the list may hold the last lasting reference to this object.
  std::erase(*running, Ref<TokensAnimation>(this));
}

}  // namespace bg
