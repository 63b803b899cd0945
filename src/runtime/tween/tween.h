#pragma once

#include "runtime/core/callback.h"
#include "runtime/tween/ease.h"
#include "runtime/tween/frame_clock.h"

#include <concepts>
#include <optional>
#include <vector>

namespace bg {

class DisplayObject;

/// Where a tween takes an object. What is left out stays as it is.
struct Goal {
  std::optional<double> x;
  std::optional<double> y;
  std::optional<double> scale;  ///< both at once
  std::optional<double> scaleX;
  std::optional<double> scaleY;
  std::optional<double> rotation;
  std::optional<double> alpha;
  std::optional<double> width;
  std::optional<double> height;
};

struct TweenOptions {
  double delay = 0;  ///< in seconds; until then nothing is touched
  Ease ease = ease::expoOut;
  Callback<> start;  ///< before it looks where the object stands
  Callback<> update;
  Callback<> complete;
};

/// Moves an object in so many seconds.
///
///     tween(snapshot_, {.alpha = 0}, 0.8, {.complete = {this, &StateMachine::removeSnapshot}});
///
/// When it starts to act, it takes its numbers over from the tweens that move them. One that has
/// lost all of them ends without a word.
Pending tween(const Ref<DisplayObject>& object, const Goal& goal, double seconds,
              TweenOptions options = {});

/// Ends all tweens of an object, also those that have not started.
void cancelTweens(const Object* object);
inline void cancelTweens(const Ref<Object>& object) {
  cancelTweens(object.get());
}

namespace detail {

/// One number on its way.
struct Change {
  double (*get)(Object&);
  void (*set)(Object&, double);
  double to;
  double from = 0;
};

Pending startTween(const Ref<Object>& object, std::vector<Change> changes, double seconds,
                   TweenOptions options);

template <auto field, class Class, class Number>
Change changeOf(Number Class::*, double to) {
  return {[](Object& object) { return static_cast<double>(dynamic_cast<Class&>(object).*field); },
          [](Object& object, double value) {
            dynamic_cast<Class&>(object).*field = static_cast<Number>(value);
          },
          to};
}

}  // namespace detail

/// Moves any other number of an object.
///
///     tween<&Wheel::turn_>(this, 400, 0.5, {.update = {this, &Wheel::draw}});
template <auto field, std::derived_from<Object> T>
requires std::invocable<decltype(field), T&> Pending tween(T* object, double to, double seconds,
                                                           TweenOptions options = {}) {
  return detail::startTween(object, {detail::changeOf<field>(field, to)}, seconds,
                            std::move(options));
}

}  // namespace bg
