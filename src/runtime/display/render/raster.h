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
  bool opaque = false;
  /// Set when it is one colour throughout, like a popup's shade. The texture is then one pixel.
  std::optional<std::uint32_t> colour;
  std::size_t bytes = 0;
  std::int64_t used = 0;  ///< the last frame that used it
};

/// The cache of rasters.
class Rasters {
 public:
  explicit Rasters(SDL_Renderer* renderer) : renderer_(renderer) {}

  /// The cached raster of a source at a scale and angle; null when there is none.
  std::shared_ptr<Raster> find(const PictureSource& source, const Matrix& shape);
  std::shared_ptr<Raster> draw(const PictureSource& source, const Matrix& shape);
  /// Evicts rasters not used in this frame, least recently used first, down to `bytes`.
  void trim(std::int64_t frame, std::size_t bytes);

 private:
  struct Kept {
    Weak<const PictureSource> source;  // keeps the address from being reused
    std::uint32_t version = 0;
    std::vector<std::shared_ptr<Raster>> rasters;
  };

  void fill(Raster& raster, const PictureSource& source) const;

  SDL_Renderer* renderer_;
  std::unordered_map<const PictureSource*, Kept> kept_;
  std::size_t bytes_ = 0;
};

}  // namespace bg
