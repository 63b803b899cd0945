#pragma once

#include "runtime/core/callback.h"
#include "runtime/tween/ease.h"
#include "runtime/tween/frame_clock.h"

#include <concepts>
#include <optional>
#include <vector>

namespace bg {

class DisplayObject;

/// The target values of a tween. Unset ones stay unchanged.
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
  double delay = 0;  ///< in seconds; the object is untouched until then
  Ease ease = ease::expoOut;
  Callback<> start;  ///< runs before the start values are read
  Callback<> update;
  Callback<> complete;
};

/// Animates an object over that many seconds.
///
///     tween(notice_, {.alpha = 0}, 0.15, {.complete = {this, &MovedUpNotices::remove}});
///
/// When it starts, it takes its properties over from other tweens. A tween that loses all of them
/// ends without calling back.
Pending tween(const Ref<DisplayObject>& object, const Goal& goal, double seconds,
              TweenOptions options = {});

/// Cancels all tweens of an object, including those that have not started.
void cancelTweens(const Object* object);
inline void cancelTweens(const Ref<Object>& object) {
  cancelTweens(object.get());
}

namespace detail {

/// One animated property.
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

/// Animates any other numeric property of an object.
///
///     tween<&Wheel::turn_>(this, 400, 0.5, {.update = {this, &Wheel::draw}});
template <auto field, std::derived_from<Object> T>
requires std::invocable<decltype(field), T&> Pending tween(T* object, double to, double seconds,
                                                           TweenOptions options = {}) {
  return detail::startTween(object, {detail::changeOf<field>(field, to)}, seconds,
                            std::move(options));
}

}  // namespace bg
