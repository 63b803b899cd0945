#pragma once

namespace bg {

struct Point {
  double x = 0;
  double y = 0;

  friend Point operator+(Point one, Point other) { return {one.x + other.x, one.y + other.y}; }
  friend Point operator-(Point one, Point other) { return {one.x - other.x, one.y - other.y}; }
  friend bool operator==(Point, Point) = default;
};

double distance(Point from, Point to);

struct Rect {
  double x = 0;
  double y = 0;
  double width = 0;
  double height = 0;

  double right() const { return x + width; }
  double bottom() const { return y + height; }
  Point centre() const { return {x + width / 2, y + height / 2}; }
  bool empty() const { return width <= 0 || height <= 0; }
  bool contains(Point point) const {
    return point.x >= x && point.x < right() && point.y >= y && point.y < bottom();
  }
  bool meets(const Rect& other) const { return !common(other).empty(); }

  /// The intersection; empty when there is none.
  Rect common(const Rect& other) const;
  /// The union's bounding box; an empty rectangle is ignored.
  Rect joined(const Rect& other) const;
  friend bool operator==(const Rect&, const Rect&) = default;
};

/// An affine transform: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
  double a = 1;
  double b = 0;
  double c = 0;
  double d = 1;
  double tx = 0;
  double ty = 0;

  /// Scales, then turns clockwise by degrees, then moves.
  static Matrix of(Point place, double scaleX = 1, double scaleY = 1, double rotation = 0);

  Point operator*(Point point) const {
    return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty};
  }
  /// The bounding box of the transformed rectangle.
  Rect operator*(const Rect& rect) const;
  /// Applies `other` first, then this one.
  Matrix operator*(const Matrix& other) const;
  /// The inverse; all zero when the matrix is singular.
  Matrix inverse() const;
  friend bool operator==(const Matrix&, const Matrix&) = default;
};

}  // namespace bg
