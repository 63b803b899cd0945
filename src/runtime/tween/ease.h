#pragma once

#include <functional>

namespace bg {

/// Maps the elapsed share of a tween's time to its progress, both from 0 to 1.
using Ease = std::function<double(double)>;

namespace ease {

double linear(double part);
double quadOut(double part);
double expoIn(double part);
double expoOut(double part);
/// Overshoots the goal and settles back; by default by a tenth of the distance.
Ease backOut(double overshoot = 1.70158);

}  // namespace ease

}  // namespace bg
