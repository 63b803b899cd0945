#pragma once

#include "runtime/art/svg_file.h"
#include "runtime/art/svg_numbers.h"
#include "runtime/art/svg_place.h"

#include <optional>
#include <unordered_map>
#include <vector>

namespace bg {

/// Estimates the cost of drawing, each `use` in full, and refuses what would take too long. The
/// cost grows with outline length, covered area and the number of dashes.
class SvgWeighing {
 public:
  /// Throws an Error that names the limit of art/README.md that the file exceeds.
  explicit SvgWeighing(const SvgFile& file) : file_(file) { reachOf({{file.root()}}); }

  /// A bounding box of all that these pieces can cover. Throws when they exceed the limits on their
  /// own, since an object is drawn without its scale.
  Rect reachOf(const std::vector<SvgPiece>& pieces);

 private:
  /// The style that an element's content inherits.
  struct Style {
    Matrix matrix;
    bool outlined = false;
    double width = 1;
    double miter = 4;  ///< the miter limit, in half line widths
    double dash = 0;
  };
  struct Load {
    int elements = 0;
    int sounds = 0;
    std::size_t letters = 0;
    double lines = 0;
    double paint = 0;
    Rect reach;
  };

  void weigh(const SvgPlace::Group& element, Style style, int depth);
  void weighChildren(pugi::xml_node parent, const Style& style, int depth);
  void addText(std::string_view text);
  /// Applies an element's attributes to a style.
  void enter(const SvgPlace::Group& element, Style& style, int depth);
  void draw(const SvgOutline& outline, const Style& style);
  const std::optional<SvgOutline>& outlineOnce(pugi::xml_node shape);

  const SvgFile& file_;
  std::unordered_map<std::size_t, std::optional<SvgOutline>> outlines_;
  Load load_;
};

}  // namespace bg
