#pragma once

#include "runtime/display/render/picture_source.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace bg {

/// Shapes drawn by code: `drawing->fill(0x121212).roundRect({0, 0, 20, 60}, 20)`. Every container
/// has one below its children; a Picture shows one that stands by itself. Colours are 0xRRGGBB.
class Drawing : public PictureSource {
 public:
  struct Stop {
    std::uint32_t colour;
    double alpha = 1;
    double place = 0;  ///< from 0 to 1
  };

  Drawing();
  ~Drawing() override;

  Drawing& clear();
  /// What the shapes that follow are filled with. All that one fill is given is one shape: where it
  /// overlaps itself, it stays open.
  Drawing& fill(std::uint32_t colour, double alpha = 1);
  /// From one point to the other, and the last colour beyond.
  Drawing& fillGradient(Point from, Point to, std::vector<Stop> stops);
  Drawing& noFill();
  /// What the shapes and lines that follow are outlined with.
  Drawing& line(double thickness, std::uint32_t colour = 0, double alpha = 1);
  Drawing& noLine();

  Drawing& rect(const Rect& rect);
  /// A corner is as wide and as high as `corner`, so its radius is half of that.
  Drawing& roundRect(const Rect& rect, double corner);
  Drawing& circle(Point centre, double radius);
  Drawing& polygon(const std::vector<Point>& points);
  /// Draws by hand, from where the pen is.
  Drawing& moveTo(Point point);
  Drawing& lineTo(Point point);

  Rect bounds() const override;
  void draw(Canvas& canvas) const override;
  /// On any of its shapes, also an invisible one.
  bool hits(Point point) const override;

 private:
  struct Shape;
  Shape& restyle();

  std::vector<Shape> shapes_;
};

}  // namespace bg
