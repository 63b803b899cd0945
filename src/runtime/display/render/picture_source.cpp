/*
 * Answers hit tests by looking up the point in a small coverage mask, which is drawn on the first
 * test inside the bounds and again once changed() has raised the version.
 */
#include "runtime/display/render/picture_source.h"

#include "runtime/display/render/canvas.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

namespace bg {

/// The coverage mask for hit testing; cached, since the pointer asks often.
struct PictureSource::Mask : Scratch {
  Mask(const PictureSource& source, const Rect& box, double scaled)
      : Scratch(static_cast<int>(std::ceil(box.width * scaled)),
                static_cast<int>(std::ceil(box.height * scaled))),
        version(source.version()),
        corner{box.x, box.y},
        scale(scaled) {
    // A point p lands at (p - corner) * scale, which hits() has to compute in the same way.
    cairo_scale(*this, scale, scale);
    cairo_translate(*this, -corner.x, -corner.y);
    source.draw(*this);
  }

  std::uint32_t version;
  Point corner;
  double scale;
};

PictureSource::PictureSource() = default;
PictureSource::~PictureSource() = default;

bool PictureSource::hits(Point point) const {
  const Rect box = bounds();
  if (!box.contains(point)) return false;
  if (!mask_ || mask_->version != version_) {
    // The longer side gets up to 256 mask pixels: a 512 by 100 box has scale 0.5 and a 256 by 50
    // mask, while a 20 by 20 one stops at scale 4.
    constexpr double side = 256;  // fine enough for a finger
    mask_ =
        std::make_unique<Mask>(*this, box, std::min(4.0, side / std::max(box.width, box.height)));
  }
  const Point inside = point - mask_->corner;
  return mask_->marked(static_cast<int>(inside.x * mask_->scale),
                       static_cast<int>(inside.y * mask_->scale));
}

void PictureSource::changed() {
  ++version_;
  World::current().stage().invalidate();
}

}  // namespace bg
