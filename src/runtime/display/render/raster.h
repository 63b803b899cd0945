#pragma once

#include "runtime/display/geometry.h"
#include "runtime/display/render/picture_source.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace bg {

/// What a source has drawn, once it was scaled and turned for the screen.
struct Raster {
  Matrix wanted;  ///< the scale and angle it was asked for
  Matrix drawn;   ///< those it has: smaller when it would have become too large
  std::shared_ptr<SDL_Texture> texture;  ///< null when there is nothing to see
  Rect box;                              ///< in pixels, around the source's point 0,0
  bool opaque = false;
  std::size_t bytes = 0;
  std::int64_t used = 0;  ///< the last frame that it was seen in
};

/// Keeps what was drawn for the next time.
class Rasters {
 public:
  explicit Rasters(SDL_Renderer* renderer) : renderer_(renderer) {}

  /// What is kept of a source at a scale and angle; null when there is none.
  std::shared_ptr<Raster> find(const PictureSource& source, const Matrix& shape);
  std::shared_ptr<Raster> draw(const PictureSource& source, const Matrix& shape);
  /// Lets go of what was not seen in this frame, the least used first, until so many bytes are
  /// left.
  void trim(std::int64_t frame, std::size_t bytes);

 private:
  struct Kept {
    Weak<const PictureSource> source;  // holds its address, so that no other takes it
    std::uint32_t version = 0;
    std::vector<std::shared_ptr<Raster>> rasters;
  };

  void fill(Raster& raster, const PictureSource& source) const;

  SDL_Renderer* renderer_;
  std::unordered_map<const PictureSource*, Kept> kept_;
  std::size_t bytes_ = 0;
};

}  // namespace bg
