#pragma once

#include "runtime/art/svg_file.h"
#include "runtime/art/svg_numbers.h"
#include "runtime/art/svg_place.h"

#include <optional>
#include <unordered_map>
#include <vector>

namespace bg {

/// Goes through a drawing as it will be drawn, each `use` in full, and refuses what would take too
/// long: the time goes with the length of all outlines, the area in them and the number of dashes.
class SvgWeighing {
 public:
  /// An Error says which of the limits of art/README.md the file is beyond.
  explicit SvgWeighing(const SvgFile& file) : file_(file) { reachOf({{file.root()}}); }

  /// A box around all that a picture of these pieces can cover. An Error when they are beyond the
  /// limits there: an object is drawn without its own scale.
  Rect reachOf(const std::vector<SvgPiece>& pieces);

 private:
  /// What an element passes on to those in it.
  struct Style {
    Matrix matrix;
    bool outlined = false;
    double width = 1;
    double miter = 4;  ///< how far a pointed corner may reach, in halves of the width
    double dash = 0;
  };
  struct Load {
    int elements = 0;
    int sounds = 0;
    double lines = 0;
    double paint = 0;
    Rect reach;
  };

  void weigh(const SvgPlace::Group& element, Style style, int depth);
  void weighChildren(pugi::xml_node parent, const Style& style, int depth);
  /// Adds to a style what an element says.
  void enter(const SvgPlace::Group& element, Style& style, int depth);
  void draw(const SvgOutline& outline, const Style& style);
  const std::optional<SvgOutline>& outlineOnce(pugi::xml_node shape);

  const SvgFile& file_;
  std::unordered_map<std::size_t, std::optional<SvgOutline>> outlines_;
  Load load_;
};

}  // namespace bg
