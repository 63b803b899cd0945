#pragma once

#include "runtime/core/object.h"
#include "runtime/display/geometry.h"

#include <cstdint>
#include <memory>

namespace bg {

class Canvas;

/// Content that can draw itself at any scale: vector art, a drawing, pixels, a text. One source may
/// show in many places. The stage draws it only when visible, at the device's scale, and keeps the
/// result in a bounded LRU cache; so a source should not cache pixels itself.
class PictureSource : public Object {
 public:
  ~PictureSource() override;

  /// Its size for measuring, in its own units.
  virtual Rect bounds() const = 0;
  /// The area that it may draw on, if larger than its bounds. Anything outside is clipped.
  virtual Rect reach() const { return bounds(); }
  /// Draws in its own units; the canvas is already transformed. See canvas.h.
  virtual void draw(Canvas& canvas) const = 0;
  /// Hit test; by default true wherever it draws anything.
  virtual bool hits(Point point) const;

  /// Incremented whenever its appearance changes.
  std::uint32_t version() const { return version_; }

 protected:
  PictureSource();
  /// Call this when its appearance has changed.
  void changed();

 private:
  struct Mask;

  std::uint32_t version_ = 0;
  mutable std::unique_ptr<Mask> mask_;
};

}  // namespace bg
