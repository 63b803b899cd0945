#pragma once

#include "runtime/display/render/picture_source.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace bg {

/// Shapes drawn by code: `drawing->fill(0x121212).roundRect({0, 0, 20, 60}, 20)`. Every container
/// has one below its children; a Picture shows a standalone one. Colours are 0xRRGGBB.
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
  /// Sets the fill of the following shapes. They form one path, whose overlaps stay unfilled.
  Drawing& fill(std::uint32_t colour, double alpha = 1);
  /// A linear gradient between two points, padded with the end colours.
  Drawing& fillGradient(Point from, Point to, std::vector<Stop> stops);
  Drawing& noFill();
  /// Sets the outline of the following shapes and lines.
  Drawing& line(double thickness, std::uint32_t colour = 0, double alpha = 1);

  Drawing& rect(const Rect& rect);
  /// `corner` is the diameter of the rounding.
  Drawing& roundRect(const Rect& rect, double corner);
  Drawing& circle(Point centre, double radius);
  Drawing& polygon(const std::vector<Point>& points);
  /// Free-form paths.
  Drawing& moveTo(Point point);
  Drawing& lineTo(Point point);

  Rect bounds() const override;
  void draw(Canvas& canvas) const override;
  /// Whether any shape covers the point, even a transparent one.
  bool hits(Point point) const override;

 private:
  struct Shape;
  Shape& restyle();

  std::vector<Shape> shapes_;
};

}  // namespace bg
