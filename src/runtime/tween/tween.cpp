/*
 * Animates object properties as tasks of the frame clock. A tween holds its object weakly, reads
 * the start values in its first step, and then writes interpolated values through the getter and
 * setter pointers of its changes. Tweens that have started give up a property as soon as another
 * tween of the same object starts on it.
 */
#include "runtime/tween/tween.h"

#include "runtime/world/world.h"

namespace bg {

namespace {

using detail::Change;

class Tween final : public FrameTask {
 public:
  Tween(const Ref<Object>& object, std::vector<Change> changes, double seconds,
        TweenOptions options)
      : object_(object),
        changes_(std::move(changes)),
        seconds_(seconds),
        options_(std::move(options)) {}

  bool moves(const Object* object) const { return object_.lock() == object; }

 protected:
  void act(double elapsed) override {
    const Ref<Object> object = object_.lock();
    // The weak reference doesn't keep the object alive, so a tween whose object has gone just
    // ends.
    if (!object) return cancel();
    if (!started_) start(*object);
    if (isCancelled()) return;

    // With a duration of 0 the first step is already the last, so the division is skipped.
    const bool last = elapsed >= seconds_;
    if (last) finish();
    const double way = last ? 1 : options_.ease(elapsed / seconds_);
    for (const Change& change : changes_) {
      // From 10 to 30, a way of 0.25 writes 15; the last step writes the target itself, free of
      // rounding.
      change.set(*object, last ? change.to : change.from + way * (change.to - change.from));
    }
    options_.update();
    if (last && !isCancelled()) options_.complete();
  }

 private:
  void start(Object& object) {
    started_ = true;
    World::current().serve(options_.start);  // an error must not skip reading the start values
    if (isCancelled()) return;
    for (Change& change : changes_) {
      change.from = change.get(object);
      for (const Ref<FrameTask>& task : FrameClock::current().tasks()) {
        const auto other = task.as<Tween>();
        // A tween still in its delay keeps its changes and takes them over when it starts.
        if (other && other != this && other->started_ && other->moves(&object)) other->lose(change);
      }
    }
  }

  void lose(const Change& taken) {
    const auto isTaken = [&](const Change& change) { return change.set == taken.set; };
    if (std::erase_if(changes_, isTaken) > 0 && changes_.empty()) cancel();
  }

  Weak<Object> object_;
  std::vector<Change> changes_;
  double seconds_;
  TweenOptions options_;
  bool started_ = false;
};

}  // namespace

void cancelTweens(const Object* object) {
  for (const Ref<FrameTask>& task : FrameClock::current().tasks()) {
    const auto tween = task.as<Tween>();
    if (tween && tween->moves(object)) tween->cancel();
  }
}

Pending detail::startTween(const Ref<Object>& object, std::vector<Change> changes, double seconds,
                           TweenOptions options) {
  if (!object) throw Error("No object to move");
  // Read before the options are moved from, as the order of evaluating arguments isn't fixed.
  const double delay = options.delay;
  return FrameClock::current().add(
      make<Tween>(object, std::move(changes), seconds, std::move(options)), delay);
}

}  // namespace bg
