#pragma once

#include "runtime/display/geometry.h"

#include <string_view>

namespace bg {

/// Reads the numbers in an attribute of an SVG file. None may be beyond the limit: the libraries
/// that draw take minutes for a giant one, or end the program.
class SvgNumbers {
 public:
  static constexpr double LIMIT = 20'000;

  explicit SvgNumbers(std::string_view text) : rest_(text) {}

  /// Whether a number comes next, behind blanks and a comma.
  bool more();
  /// An Error when there is none.
  double next();
  /// One of the two flags of an arc, which may stand without a blank before the next number.
  bool flag();
  /// What comes next when it is no number: a command, a bracket, a unit; 0 at the end.
  char mark();
  /// All letters that come next.
  std::string_view word();

 private:
  void skipBlanks();
  std::string_view rest_;
};

/// The way that a pen goes, measured generously.
struct SvgOutline {
  double length = 0;
  double corners = 0;
  Rect box;  ///< around it
};

SvgOutline measurePath(std::string_view path);
SvgOutline measurePoints(std::string_view points);

/// What a `transform` does.
Matrix readTransform(std::string_view transform);

}  // namespace bg
