#pragma once

#include "runtime/display/picture_source.h"

#include <optional>
#include <string>

namespace bg {

/// Shows a piece of a drawing.
class SvgPicture final : public PictureSource {
 public:
  /// Takes a whole SVG document without a size of its own, made from what an SvgFile let through.
  /// It has no `opacity`: the library draws that on layers of its own, which it cuts off. What lies
  /// outside of its reach is not shown.
  SvgPicture(std::string svg, const Rect& reach) : svg_(std::move(svg)), reach_(reach) {}

  Rect bounds() const override;
  Rect reach() const override { return reach_; }
  void draw(Canvas& canvas) const override;

 private:
  std::string svg_;
  Rect reach_;
  mutable std::optional<Rect> bounds_;
};

}  // namespace bg
