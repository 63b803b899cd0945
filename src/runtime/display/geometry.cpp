/*
 * Computes distances, rectangle overlaps and affine transforms. Matrices come from Matrix::of(),
 * are chained by products that apply the right-hand one first, and are undone by inverse().
 */
#include "runtime/display/geometry.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace bg {

double distance(Point from, Point to) {
  return std::hypot(to.x - from.x, to.y - from.y);
}

Rect Rect::common(const Rect& other) const {
  const double left = std::max(x, other.x);
  const double top = std::max(y, other.y);
  // Negative sizes become 0: spans 0 to 10 and 20 to 30 give left 20 and width 0.
  return {left, top, std::max(0.0, std::min(right(), other.right()) - left),
          std::max(0.0, std::min(bottom(), other.bottom()) - top)};
}

Rect Rect::joined(const Rect& other) const {
  if (empty()) return other;
  if (other.empty()) return *this;
  const double left = std::min(x, other.x);
  const double top = std::min(y, other.y);
  return {left, top, std::max(right(), other.right()) - left,
          std::max(bottom(), other.bottom()) - top};
}

Matrix Matrix::of(Point place, double scaleX, double scaleY, double rotation) {
  // Skips sine and cosine, so unrotated matrices have exact entries.
  if (rotation == 0) return {scaleX, 0, 0, scaleY, place.x, place.y};
  const double angle = rotation * std::numbers::pi / 180;
  const double sine = std::sin(angle);
  const double cosine = std::cos(angle);
  return {cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, place.x, place.y};
}

Rect Matrix::operator*(const Rect& rect) const {
  // Takes the smaller product for each term, which covers negative factors: a = -2 on x from 1 to
  // 4 gives left -8 and width 6.
  const double left =
      std::min(a * rect.x, a * rect.right()) + std::min(c * rect.y, c * rect.bottom());
  const double top =
      std::min(b * rect.x, b * rect.right()) + std::min(d * rect.y, d * rect.bottom());
  return {left + tx, top + ty, std::abs(a) * rect.width + std::abs(c) * rect.height,
          std::abs(b) * rect.width + std::abs(d) * rect.height};
}

Matrix Matrix::operator*(const Matrix& other) const {
  // The other's offset is a point to this matrix, so it is scaled and turned as well.
  const Point place = *this * Point{other.tx, other.ty};
  return {a * other.a + c * other.b,
          b * other.a + d * other.b,
          a * other.c + c * other.d,
          b * other.c + d * other.d,
          place.x,
          place.y};
}

Matrix Matrix::inverse() const {
  const double size = a * d - b * c;
  // A scale of 0 squeezes the plane flat, which can't be undone; dividing would give infinities.
  if (size == 0) return {0, 0, 0, 0, 0, 0};
  return {
      d / size, -b / size, -c / size, a / size, (c * ty - d * tx) / size, (b * tx - a * ty) / size};
}

}  // namespace bg
