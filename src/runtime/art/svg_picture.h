#pragma once

#include "runtime/art/svg_file.h"
#include "runtime/art/svg_place.h"
#include "runtime/display/render/picture_source.h"

#include <optional>
#include <vector>

namespace bg {

/// Shows neighbouring pieces of a drawing. One that cannot be drawn is reported once and left out.
class SvgPicture final : public PictureSource {
 public:
  /// Anything outside its reach is clipped.
  SvgPicture(Ref<SvgFile> file, std::vector<SvgPiece> pieces, const Rect& reach)
      : file_(std::move(file)), pieces_(std::move(pieces)), reach_(reach) {}

  Rect bounds() const override;
  Rect reach() const override { return reach_; }
  void draw(Canvas& canvas) const override;
  /// The reach is tested first, since finding the bounds means drawing the picture.
  bool hits(Point point) const override {
    return reach_.contains(point) && PictureSource::hits(point);
  }

 private:
  Ref<SvgFile> file_;
  std::vector<SvgPiece> pieces_;
  Rect reach_;
  mutable std::optional<Rect> bounds_;
  mutable bool isBroken_ = false;  // drawing it has failed
};

}  // namespace bg
