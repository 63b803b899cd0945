#pragma once

#include <functional>

namespace bg {

/// How far a tween has come, from 0 to 1, after that part of its time.
using Ease = std::function<double(double)>;

namespace ease {

double linear(double part);
double quadOut(double part);
double expoIn(double part);
double expoOut(double part);
double expoInOut(double part);
/// Runs past the goal and settles back on it; the usual overshoot is a tenth of the way.
Ease backOut(double overshoot = 1.70158);

}  // namespace ease

}  // namespace bg
