#pragma once

#include "runtime/core/object.h"
#include "runtime/display/geometry.h"

#include <cstdint>
#include <memory>

namespace bg {

class Canvas;

/// Something that can draw itself at any scale: a symbol's vector art, a drawing, pixels, a text.
/// The same one may show in many places. The stage asks it to draw only what is in sight, at the
/// device's scale, and keeps the result for the next time; all that is kept has a common bound, and
/// the least used goes first. So a source itself should hold no pixels.
class PictureSource : public Object {
 public:
  ~PictureSource() override;

  /// What it covers, in its own units: its size for whoever measures it.
  virtual Rect bounds() const = 0;
  /// What it may draw on, where that is more. Nothing outside is drawn.
  virtual Rect reach() const { return bounds(); }
  /// Draws in its own units: the canvas is already moved, turned and scaled. See canvas.h.
  virtual void draw(Canvas& canvas) const = 0;
  /// Whether a point is on it; unless it knows better, wherever it draws anything.
  virtual bool hits(Point point) const;

  /// Counts how often it has changed its looks.
  std::uint32_t version() const { return version_; }

 protected:
  PictureSource();
  /// To be called when it looks different from now on.
  void changed();

 private:
  struct Mask;

  std::uint32_t version_ = 0;
  mutable std::unique_ptr<Mask> mask_;
};

}  // namespace bg
