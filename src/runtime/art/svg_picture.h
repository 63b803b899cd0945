#pragma once

#include "runtime/display/picture_source.h"

#include <memory>
#include <optional>
#include <string>

struct _RsvgHandle;

namespace bg {

/// Shows a piece of a drawing.
class SvgPicture final : public PictureSource {
 public:
  /// Takes a whole SVG document without a size of its own, made from what an SvgFile let through.
  /// It has no `opacity`: the library draws that on layers of its own, which it cuts off. What lies
  /// outside of the view is not shown.
  SvgPicture(std::string svg, const Rect& view) : svg_(std::move(svg)), view_(view) {}

  Rect bounds() const override;
  void draw(Canvas& canvas) const override;

 private:
  std::shared_ptr<_RsvgHandle> read() const;

  std::string svg_;
  Rect view_;
  mutable std::optional<Rect> bounds_;
  // Kept from measuring to drawing only: it takes ten times as much memory as the text.
  mutable std::shared_ptr<_RsvgHandle> handle_;
};

}  // namespace bg
