#pragma once

#include "runtime/display/geometry.h"
#include "runtime/display/render/picture_source.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace bg {

/// A source rasterised at one scale and angle.
struct Raster {
  Matrix wanted;  ///< the requested scale and angle
  Matrix drawn;   ///< the actual ones; smaller if it would have been too large
  std::shared_ptr<SDL_Texture> texture;  ///< null when there is nothing to see
  Rect box;                              ///< in pixels, around the source's point 0,0
  /// Set when only this part, the screen's, was drawn of a large picture; around the point 0,0 too.
  std::optional<Rect> part;
  bool opaque = false;
  /// Set when it is one colour throughout, like a popup's shade. The texture is then one pixel.
  std::optional<std::uint32_t> colour;
  std::size_t bytes = 0;
  std::int64_t used = 0;  ///< the last frame that used it

  /// Whether it can show the source at a scale and angle, with the screen at that place around it.
  bool fits(const Matrix& shape, const Rect& screen) const {
    return wanted == shape && part.value_or(screen) == screen;
  }
};

/// The cache of rasters.
class Rasters {
 public:
  explicit Rasters(SDL_Renderer* renderer);

  /// The cached raster of a source that fits; null when there is none.
  std::shared_ptr<Raster> find(const PictureSource& source, const Matrix& shape,
                               const Rect& screen);
  /// With `screen`, a large picture is drawn only as far as it lies there.
  std::shared_ptr<Raster> draw(const PictureSource& source, const Matrix& shape,
                               const std::optional<Rect>& screen);
  /// Evicts rasters not used in this frame, least recently used first, down to `bytes`.
  void trim(std::int64_t frame, std::size_t bytes);

 private:
  struct Kept {
    Weak<const PictureSource> source;  // keeps the address from being reused
    std::uint32_t version = 0;
    std::vector<std::shared_ptr<Raster>> rasters;
  };

  /// `box` is the area to draw, in pixels around the source's point 0,0.
  void fill(Raster& raster, const PictureSource& source, const Rect& box) const;

  SDL_Renderer* renderer_;
  double maxSide_ = 4096;  // of a texture, in pixels; less if the GPU takes only smaller ones
  std::unordered_map<const PictureSource*, Kept> kept_;
  std::size_t bytes_ = 0;
};

}  // namespace bg
