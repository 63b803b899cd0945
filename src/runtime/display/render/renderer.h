#pragma once

#include "runtime/display/geometry.h"
#include "runtime/display/render/raster.h"
#include "runtime/display/render/screen.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace bg {

class DisplayObject;
class Stage;

/// Draws the stage on a screen, redrawing only the bounding box of what has changed.
class Renderer {
 public:
  Renderer(const Stage& stage, Screen screen);

  /// Brings the screen up to date.
  void draw();
  /// Presents the whole picture again.
  void expose();
  /// Whether a moving object was drawn from a stretched or rotated raster; once it is at rest, the
  /// next frame draws it sharp.
  bool rough() const { return rough_; }
  Ref<Pixels> picture();
  /// The stage's area with only this object on it. The next frame is drawn whole.
  Ref<Pixels> pictureOf(const DisplayObject& object);

 private:
  /// A raster as placed on the screen.
  struct Sprite {
    std::shared_ptr<Raster> raster;
    Rect box;          ///< in whole pixels, before rotation
    Point pivot;       ///< the centre of rotation, within the box
    double angle = 0;  ///< clockwise
    bool mirrored = false;
    std::uint8_t alpha = 255;
    Rect seen;  ///< the area that it can touch, after masks
    friend bool operator==(const Sprite&, const Sprite&) = default;
  };

  /// The part of the screen that shows the stage.
  Rect stageBox() const;
  void visit(const DisplayObject& object, const Matrix& outer, double alpha, const Rect& clip);
  void show(const DisplayObject& object, const Matrix& matrix, double alpha, const Rect& clip);
  /// Places a raster with its source's point 0,0 at `origin`.
  static Sprite place(const Raster& raster, const Matrix& shape, Point origin);
  /// `screen` is the screen's area around the object's point 0,0.
  std::shared_ptr<Raster> rasterOf(const DisplayObject& object, const Matrix& shape,
                                   const Rect& screen);
  Rect changed() const;
  void paint(const Rect& part);
  void paint(const Sprite& sprite, const Rect& part);

  const Stage& stage_;
  Screen screen_;
  Matrix view_;  // from the stage to the screen
  Rasters rasters_;
  std::vector<Sprite> sprites_;
  std::vector<Sprite> last_;
  std::int64_t frame_ = 0;
  bool whole_ = true;
  bool rough_ = false;
};

}  // namespace bg
