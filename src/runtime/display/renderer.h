#pragma once

#include "runtime/display/geometry.h"
#include "runtime/display/raster.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

struct SDL_Renderer;
struct SDL_Surface;

namespace bg {

class DisplayObject;
class Pixels;
class Stage;

/// Draws the stage into a surface: only the one rectangle around all that has changed.
class Renderer {
 public:
  explicit Renderer(Point size);
  ~Renderer();
  Renderer(const Renderer&) = delete;
  Renderer& operator=(const Renderer&) = delete;

  /// Brings the surface up to date and tells what has changed on it; nothing when it is empty.
  Rect draw(const Stage& stage, std::size_t keep);
  /// Whether something that moves was only stretched or turned: once it stands still, the next
  /// frame draws it sharp.
  bool rough() const { return rough_; }

  SDL_Surface* surface() const { return surface_.get(); }
  Ref<Pixels> picture() const;

 private:
  struct Free {
    void operator()(SDL_Surface* surface) const;
    void operator()(SDL_Renderer* renderer) const;
  };

  /// A raster on its way to the surface.
  struct Sprite {
    std::shared_ptr<Raster> raster;
    Rect box;          ///< in whole pixels, before it is turned
    Point pivot;       ///< around which it is turned, within the box
    double angle = 0;  ///< clockwise
    bool mirrored = false;
    std::uint8_t alpha = 255;
    Rect seen;  ///< all that it can touch, masks respected
    friend bool operator==(const Sprite&, const Sprite&) = default;
  };

  void visit(const DisplayObject& object, const Matrix& outer, double alpha, const Rect& clip);
  void show(const DisplayObject& object, const Matrix& matrix, double alpha, const Rect& clip);
  /// Where a raster comes to stand when its source's point 0,0 is there.
  static Sprite place(const Raster& raster, const Matrix& shape, Point origin);
  std::shared_ptr<Raster> rasterOf(const DisplayObject& object, const Matrix& shape);
  Rect changed() const;
  void paint(const Rect& part);
  void paint(const Sprite& sprite, const Rect& part);

  std::unique_ptr<SDL_Surface, Free> surface_;
  std::unique_ptr<SDL_Renderer, Free> renderer_;
  Rasters rasters_;
  std::vector<Sprite> sprites_;
  std::vector<Sprite> last_;
  std::int64_t frame_ = 0;
  bool rough_ = false;
};

}  // namespace bg
