#pragma once

#include "runtime/display/geometry.h"

#include <string_view>

namespace bg {

/// Parses the numbers in an SVG attribute and enforces their limit: on huge values the drawing
/// libraries hang or crash.
class SvgNumbers {
 public:
  static constexpr double LIMIT = 20'000;

  explicit SvgNumbers(std::string_view text) : rest_(text) {}

  /// Whether a number follows, after any blanks and a comma.
  bool more();
  /// An Error when there is none.
  double next();
  /// Reads an arc flag, which need not be separated from the next number.
  bool flag();
  /// The next character if it starts no number (a command, bracket or unit); 0 at the end.
  char mark();
  /// Reads a run of letters.
  std::string_view word();

 private:
  void skipBlanks();
  std::string_view rest_;
};

/// The sum of a list of numbers, whatever their units.
double sumOfNumbers(std::string_view list);

/// An upper bound on the length and extent of an outline.
struct SvgOutline {
  double length = 0;
  double corners = 0;
  Rect box;  ///< the bounding box
};

SvgOutline measurePath(std::string_view path);
SvgOutline measurePoints(std::string_view points);

/// Parses a `transform` attribute.
Matrix readTransform(std::string_view transform);

}  // namespace bg
