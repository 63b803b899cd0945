/*
 * Computes easing curves that start at 0 and end at 1.
 */
#include "runtime/tween/ease.h"

#include <cmath>

namespace bg::ease {

double linear(double part) {
  return part;
}

double quadOut(double part) {
  return part * (2 - part);
}

double expoIn(double part) {
  // The power alone would start at 2^-10, about 0.001, instead of 0.
  return part <= 0 ? 0 : std::exp2(10 * (part - 1));
}

double expoOut(double part) {
  return 1 - expoIn(1 - part);
}

Ease backOut(double overshoot) {
  return [overshoot](double part) {
    // Runs from -1 to 0.
    const double left = part - 1;
    return left * left * ((overshoot + 1) * left + overshoot) + 1;
  };
}

}  // namespace bg::ease
