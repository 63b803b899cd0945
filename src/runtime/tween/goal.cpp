/*
 * Turns the properties set in a Goal into a list of changes, each with a getter, a setter and a
 * target value, and starts one tween for them all.
 */
#include "runtime/display/display_object.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

// The accessors are template arguments, so the lambdas need no captures. A property without a
// target adds no change and is left alone.
template <auto get, auto set>
void add(std::vector<detail::Change>& changes, const std::optional<double>& to) {
  if (!to) return;
  changes.push_back(
      {[](Object& object) { return (dynamic_cast<DisplayObject&>(object).*get)(); },
       [](Object& object, double value) { (dynamic_cast<DisplayObject&>(object).*set)(value); },
       *to});
}

}  // namespace

Pending tween(const Ref<DisplayObject>& object, const Goal& goal, double seconds,
              TweenOptions options) {
  using Shown = DisplayObject;
  std::vector<detail::Change> changes;
  add<&Shown::x, &Shown::setX>(changes, goal.x);
  add<&Shown::y, &Shown::setY>(changes, goal.y);
  // The scale of one axis wins over the common one: scale 2 with scaleX 3 gives 3 across and 2
  // down.
  add<&Shown::scaleX, &Shown::setScaleX>(changes, goal.scaleX ? goal.scaleX : goal.scale);
  add<&Shown::scaleY, &Shown::setScaleY>(changes, goal.scaleY ? goal.scaleY : goal.scale);
  add<&Shown::rotation, &Shown::setRotation>(changes, goal.rotation);
  add<&Shown::alpha, &Shown::setAlpha>(changes, goal.alpha);
  add<&Shown::width, &Shown::setWidth>(changes, goal.width);
  add<&Shown::height, &Shown::setHeight>(changes, goal.height);
  return detail::startTween(object, std::move(changes), seconds, std::move(options));
}

}  // namespace bg
