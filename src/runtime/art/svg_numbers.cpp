/*
 * Reads numbers, flags and letters from SVG attribute text and measures or multiplies what they
 * describe. SvgNumbers is a cursor that shortens its view with each read, so calls have to follow
 * the order of the text. Pen steps through a path with it, adding up length and corners while
 * Around grows the box. Point lists and transforms use the same cursor, and malformed input ends
 * in an Error.
 */
#include "runtime/art/svg_numbers.h"

#include "runtime/core/error.h"
#include "runtime/data/number.h"

#include <cctype>
#include <cmath>
#include <limits>
#include <numbers>
#include <string>

namespace bg {

namespace {

// A comma counts as a blank, so "1,2" and "1 2" read alike.
bool isBlank(char letter) {
  return letter == ' ' || letter == ',' || letter == '\n' || letter == '\r' || letter == '\t';
}

// A sign or a dot also begins a number, so in "3-4" a second number follows the 3 without a blank.
bool beginsNumber(char letter) {
  return (letter >= '0' && letter <= '9') || letter == '-' || letter == '.' || letter == '+';
}

/// Accumulates the bounding box of points.
class Around {
 public:
  void add(Point point, double radius = 0) {
    left_ = std::min(left_, point.x - radius);
    top_ = std::min(top_, point.y - radius);
    right_ = std::max(right_, point.x + radius);
    bottom_ = std::max(bottom_, point.y + radius);
  }
  Rect box() const {
    // The edges start out crossed over, and remain so only if no point was added.
    if (left_ > right_) return {};
    return {left_, top_, right_ - left_, bottom_ - top_};
  }

 private:
  static constexpr double far = std::numeric_limits<double>::max();
  double left_ = far;
  double top_ = far;
  double right_ = -far;
  double bottom_ = -far;
};

/// Measures a `path`. A curve's length is bounded by that of its control polygon.
class Pen {
 public:
  explicit Pen(std::string_view path) : numbers_(path) {}

  SvgOutline follow() {
    // Something other than a command, such as a digit at the start of the path, also comes out of
    // mark and makes draw throw.
    while (const char mark = numbers_.mark()) {
      const auto letter = static_cast<unsigned char>(mark);
      const char command = static_cast<char>(std::toupper(letter));
      relative_ = std::islower(letter) != 0;
      if (command == 'Z') {
        lineTo(start_);
      } else if (command == 'M') {
        // A relative first move counts from the origin, where at_ begins. Further pairs after the
        // move are lines: "M0 0 5 0" draws one to (5, 0).
        start_ = at_ = point();
        way_.corners += 1;
        around_.add(at_);
        while (numbers_.more()) draw('L');
      } else {
        // A command needs its numbers at least once and repeats while more follow, so "L1 2 3 4"
        // draws two lines.
        do draw(command);
        while (numbers_.more());
      }
    }
    way_.box = around_.box();
    return way_;
  }

 private:
  void draw(char command) {
    switch (command) {
      case 'L':
      case 'T':
        return lineTo(point());
      case 'H':
        return lineTo({numbers_.next() + (relative_ ? at_.x : 0), at_.y});
      case 'V':
        return lineTo({at_.x, numbers_.next() + (relative_ ? at_.y : 0)});
      // The count is that of the points to read, of which the last is the curve's end.
      case 'C':
        return curve(3);
      case 'S':
      case 'Q':
        return curve(2);
      case 'A':
        return arc();
      default:
        throw Error("has a path with an unknown command");
    }
  }

  Point point() {
    const double x = numbers_.next();
    const double y = numbers_.next();
    return relative_ ? at_ + Point{x, y} : Point{x, y};
  }

  void lineTo(Point to) {
    way_.length += distance(at_, to);
    way_.corners += 1;
    at_ = to;
    around_.add(at_);
  }

  void curve(int points) {
    // at_ stays at the curve's start until the loop is over, because point() measures relative
    // control points from it.
    Point last = at_;
    Point next = at_;
    for (int i = 0; i < points; ++i) {
      next = point();
      way_.length += distance(last, next);
      around_.add(next);
      last = next;
    }
    way_.corners += 4;
    at_ = next;
  }

  // The rotation and the sweep flag are read just to move on. Equal radii without the large flag
  // add the chord twice: a half circle of radius 5 counts 20, above its true 15.7. Otherwise the
  // second part is the circumference of a circle as wide as the largest of both diameters and the
  // chord.
  void arc() {
    const double width = 2 * std::abs(numbers_.next());
    const double height = 2 * std::abs(numbers_.next());
    numbers_.next();
    const bool large = numbers_.flag();
    numbers_.flag();
    const Point from = at_;
    lineTo(point());
    const double chord = distance(from, at_);
    const bool around = large || width != height;
    const double bow = around ? std::numbers::pi * std::max({width, height, chord}) : chord;
    way_.length += bow;
    around_.add(at_, bow / 2);
    way_.corners += 4;
  }

  SvgNumbers numbers_;
  SvgOutline way_;
  Around around_;
  Point at_;
  Point start_;
  bool relative_ = false;
};

// The caller has taken the opening bracket and checks the closing one, so surplus numbers make it
// throw.
Matrix readStep(std::string_view name, SvgNumbers& numbers) {
  if (name == "matrix") {
    Matrix matrix;
    for (double* each : {&matrix.a, &matrix.b, &matrix.c, &matrix.d, &matrix.tx, &matrix.ty}) {
      *each = numbers.next();
    }
    return matrix;
  }
  const double first = numbers.next();
  // A missing second number means 0 here but repeats the first for scale: scale(2) doubles both
  // directions.
  if (name == "translate") return Matrix::of({first, numbers.more() ? numbers.next() : 0});
  if (name == "scale") return Matrix::of({}, first, numbers.more() ? numbers.next() : first);
  if (name == "skewX") return {.c = std::tan(first * std::numbers::pi / 180)};
  if (name == "skewY") return {.b = std::tan(first * std::numbers::pi / 180)};
  if (name != "rotate") throw Error("has a transform that is none");
  if (!numbers.more()) return Matrix::of({}, 1, 1, first);
  const double x = numbers.next();
  const double y = numbers.next();
  // The right factor applies first: it brings the centre to the origin, and the left one rotates
  // and moves it back. So rotate(90 10 10) leaves the point (10, 10) in place.
  return Matrix::of({x, y}, 1, 1, first) * Matrix::of({-x, -y});
}

}  // namespace

void SvgNumbers::skipBlanks() {
  while (!rest_.empty() && isBlank(rest_[0])) rest_.remove_prefix(1);
}

bool SvgNumbers::more() {
  skipBlanks();
  return !rest_.empty() && beginsNumber(rest_[0]);
}

double SvgNumbers::next() {
  if (!more()) throw Error("lacks a number");
  if (rest_[0] == '+') rest_.remove_prefix(1);
  const std::optional<double> number = takeNumber(rest_);
  if (!number) throw Error("has a broken number");
  // Exactly 20000 still passes, with either sign.
  if (std::abs(*number) > LIMIT) {
    throw Error("has a number beyond " + std::to_string(static_cast<int>(LIMIT)));
  }
  return *number;
}

// Takes a single character, so in "0110" two calls read 0 and 1 and leave 10 as the next number.
bool SvgNumbers::flag() {
  skipBlanks();
  if (rest_.empty() || (rest_[0] != '0' && rest_[0] != '1')) throw Error("has a broken arc");
  const bool set = rest_[0] == '1';
  rest_.remove_prefix(1);
  return set;
}

// Digits are handed out too, which lets callers notice a surplus number by a result other than 0.
char SvgNumbers::mark() {
  skipBlanks();
  if (rest_.empty()) return 0;
  const char found = rest_[0];
  rest_.remove_prefix(1);
  return found;
}

// Returns an empty view, not an Error, when no letter follows; readTransform ends its loop on
// that.
std::string_view SvgNumbers::word() {
  skipBlanks();
  std::size_t size = 0;
  while (size < rest_.size() && std::isalpha(static_cast<unsigned char>(rest_[size])) != 0) ++size;
  const std::string_view found = rest_.substr(0, size);
  rest_.remove_prefix(size);
  return found;
}

// "3px 4" gives 7 and an empty list 0.
double sumOfNumbers(std::string_view list) {
  SvgNumbers numbers(list);
  double sum = 0;
  while (numbers.more()) {
    sum += numbers.next();
    numbers.word();
  }
  return sum;
}

SvgOutline measurePath(std::string_view path) {
  return Pen(path).follow();
}

SvgOutline measurePoints(std::string_view points) {
  SvgNumbers numbers(points);
  SvgOutline way;
  Around around;
  Point start;
  Point last;
  while (numbers.more()) {
    const double x = numbers.next();
    // An odd count of numbers throws here, as y is missing.
    const Point next{x, numbers.next()};
    if (way.corners == 0) start = last = next;
    way.length += distance(last, next);
    way.corners += 1;
    around.add(next);
    last = next;
  }
  if (numbers.mark() != 0) throw Error("has a broken number");
  // The way back to the start is included: "0,0 3,0 3,4" measures 3 + 4 + 5 = 12.
  way.length += distance(last, start);
  way.box = around.box();
  return way;
}

Matrix readTransform(std::string_view transform) {
  SvgNumbers numbers(transform);
  Matrix matrix;
  for (std::string_view name = numbers.word(); !name.empty(); name = numbers.word()) {
    if (numbers.mark() != '(') throw Error("has a transform that is none");
    // Later steps apply first: translate(10) scale(2) takes x = 1 to 2 and then to 12.
    matrix = matrix * readStep(name, numbers);
    if (numbers.mark() != ')') throw Error("has a transform that is none");
  }
  if (numbers.mark() != 0) throw Error("has a transform that is none");
  return matrix;
}

}  // namespace bg
