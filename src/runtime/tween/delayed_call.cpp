/*
 * Wraps a callback in a frame task that runs it once, and finds such tasks again by the callback's
 * owner.
 */
#include "runtime/tween/delayed_call.h"

namespace bg {

namespace {

class DelayedCall final : public FrameTask {
 public:
  explicit DelayedCall(Callback<> call) : call_(std::move(call)) {}
  const Callback<>& call() const { return call_; }

 protected:
  void act(double) override {
    // Comes first, so that a callback that throws is not called again.
    finish();
    call_();
  }

 private:
  Callback<> call_;
};

}  // namespace

Pending callLater(double seconds, Callback<> call) {
  return FrameClock::current().add(make<DelayedCall>(std::move(call)), seconds);
}

Pending callAfterFrames(std::int32_t frames, Callback<> call) {
  return FrameClock::current().add(make<DelayedCall>(std::move(call)), 0, frames);
}

void cancelCalls(const Object* owner) {
  for (const Ref<FrameTask>& task : FrameClock::current().tasks()) {
    const auto delayed = task.as<DelayedCall>();
    // Cancelling only marks the task, so the list stays intact during the loop.
    if (delayed && delayed->call().belongsTo(owner)) delayed->cancel();
  }
}

}  // namespace bg
