/*
 * Rasterises picture sources with Cairo, turns the result into SDL textures and caches these per
 * source. Drawing first settles the area and scale, then trims the pixels to what is visible and
 * converts them for SDL before the upload. Call find() before draw(), since only find() discards
 * the rasters of an older version. The cache shrinks by itself only for such outdated rasters;
 * otherwise trim() has to be called, and it relies on the caller to keep `used` up to date.
 */
#include "runtime/display/render/raster.h"

#include "runtime/core/error.h"
#include "runtime/display/colour.h"
#include "runtime/display/render/canvas.h"

#include <SDL2/SDL_render.h>
#include <cairo.h>

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

// Above this, Canvas reports a large image, and draw() may restrict itself to the screen.
constexpr double largeArea = 500'000;  // in pixels

/// The whole pixels that an area touches.
Rect pixelsOf(const Rect& area) {
  // An area from 0.5 to 1.5 touches two pixels, so it becomes 0 to 2.
  const Point corner{std::floor(area.x), std::floor(area.y)};
  return {corner.x, corner.y, std::ceil(area.right()) - corner.x,
          std::ceil(area.bottom()) - corner.y};
}

/// Cairo's output, before it becomes a texture.
class Drawn {
 public:
  Drawn(const PictureSource& source, const Matrix& shape, const Rect& box)
      : width_(static_cast<int>(box.width)),
        height_(static_cast<int>(box.height)),
        surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width_, height_)) {
    cairo_t* cairo = cairo_create(surface_);
    // The box's corner replaces the translation, so that it lands on the surface's pixel 0,0.
    const cairo_matrix_t matrix{shape.a, shape.b, shape.c, shape.d, -box.x, -box.y};
    cairo_set_matrix(cairo, &matrix);
    Canvas canvas(cairo, /*isLargeImage=*/box.width * box.height > largeArea);
    source.draw(canvas);
    cairo_destroy(cairo);
    cairo_surface_flush(surface_);
    pixels_ = cairo_image_surface_get_data(surface_);
    stride_ = cairo_image_surface_get_stride(surface_);
  }
  ~Drawn() { cairo_surface_destroy(surface_); }
  Drawn(const Drawn&) = delete;
  Drawn& operator=(const Drawn&) = delete;

  std::uint32_t* line(int y) const {
    return reinterpret_cast<std::uint32_t*>(pixels_ + y * stride_);
  }
  int stride() const { return stride_; }

  /// The part that is not fully transparent.
  SDL_Rect seen() const {
    // Premultiplied pixels with alpha 0 are 0 as a whole, so comparing with 0 is enough.
    const auto marked = [](std::uint32_t pixel) { return pixel != 0; };
    // The edges start inverted; if no pixel is marked, the width and height come out as 0.
    int left = width_;
    int right = 0;
    int top = height_;
    int bottom = 0;
    for (int y = 0; y < height_; ++y) {
      const std::uint32_t* const begin = line(y);
      const std::uint32_t* const end = begin + width_;
      const std::uint32_t* const first = std::find_if(begin, end, marked);
      if (first == end) continue;
      top = std::min(top, y);
      bottom = y + 1;
      left = std::min(left, static_cast<int>(first - begin));
      // Searches back only to the right edge found so far, since a row that ends before it changes
      // nothing.
      const std::uint32_t* last = end;
      while (last > begin + right && !marked(last[-1])) --last;
      right = std::max(right, static_cast<int>(last - begin));
    }
    return {left, top, std::max(0, right - left), std::max(0, bottom - top)};
  }

  bool isOneColour(const SDL_Rect& part) const {
    const std::uint32_t* const first = line(part.y) + part.x;
    // Compares the first row with itself shifted by one pixel, which holds only if all its pixels
    // are equal. The other rows are then compared with the first.
    if (!std::equal(first + 1, first + part.w, first)) return false;
    for (int y = part.y + 1; y < part.y + part.h; ++y) {
      if (!std::equal(first, first + part.w, line(y) + part.x)) return false;
    }
    return true;
  }

  /// Converts to straight alpha, which SDL's software renderer needs. Returns whether all pixels
  /// are opaque.
  bool straighten(const SDL_Rect& part) const {
    bool opaque = true;
    std::uint32_t before = 0;  // the last conversion: neighbours often have the same colour
    std::uint32_t after = 0;
    for (int y = part.y; y < part.y + part.h; ++y) {
      std::uint32_t* const begin = line(y) + part.x;
      for (std::uint32_t* pixel = begin; pixel != begin + part.w; ++pixel) {
        // With alpha 255, premultiplied and straight colours are the same.
        if (*pixel >= 0xFF000000) continue;
        opaque = false;
        if (*pixel != before) after = straight(before = *pixel);
        *pixel = after;
      }
    }
    return opaque;
  }

  /// Gives transparent pixels the colour of the adjacent edge, since scaling blends them in.
  void bleed(const SDL_Rect& part) const {
    const int right = part.x + part.w - 1;
    const int bottom = part.y + part.h - 1;
    for (int y = part.y; y <= bottom; ++y) {
      std::uint32_t* const row = line(y);
      // At the border of the part this is the row itself, whose pixel is transparent and so adds
      // no colour.
      const std::uint32_t* const above = line(std::max(y - 1, part.y));
      const std::uint32_t* const below = line(std::min(y + 1, bottom));
      for (int x = part.x; x <= right; ++x) {
        if (row[x] >> 24 != 0) continue;
        const std::uint32_t left = row[std::max(x - 1, part.x)];
        const std::uint32_t next = row[std::min(x + 1, right)];
        if ((left | next | above[x] | below[x]) >> 24 == 0) continue;  // the common case
        std::uint32_t beside = 0;
        for (const std::uint32_t pixel : {left, next, above[x], below[x]}) {
          if (pixel >> 24 != 0) beside = pixel;
        }
        // Alpha stays 0, so the pixel remains invisible and is not taken for an edge by its own
        // neighbours: the colour spreads by one pixel only. Beside 0xFFFF0000 it becomes
        // 0x00FF0000.
        row[x] = beside & 0xFFFFFF;
      }
    }
  }

 private:
  int width_;
  int height_;
  int stride_ = 0;
  unsigned char* pixels_ = nullptr;
  cairo_surface_t* surface_;
};

}  // namespace

Rasters::Rasters(SDL_Renderer* renderer) : renderer_(renderer) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  for (const int side : {info.max_texture_width, info.max_texture_height}) {
    // A limit of 0 means that SDL reports none.
    if (side > 0) maxSide_ = std::min<double>(maxSide_, side);
  }
}

std::shared_ptr<Raster> Rasters::find(const PictureSource& source, const Matrix& shape,
                                      const Rect& screen) {
  const auto found = kept_.find(&source);
  if (found == kept_.end()) return nullptr;
  Kept& kept = found->second;
  if (kept.version != source.version()) {
    // A raster that a sprite still shares lives on, but no longer counts towards the cache's size.
    for (const auto& raster : kept.rasters) bytes_ -= raster->bytes;
    kept_.erase(found);
    return nullptr;
  }
  for (const auto& raster : kept.rasters) {
    if (raster->fits(shape, screen)) return raster;
  }
  return nullptr;
}

std::shared_ptr<Raster> Rasters::draw(const PictureSource& source, const Matrix& shape,
                                      const std::optional<Rect>& screen) {
  const auto raster = std::make_shared<Raster>(Raster{.wanted = shape, .drawn = shape});
  Rect reach = shape * source.reach();
  const bool isLarge =
      reach.width * reach.height > largeArea || std::max(reach.width, reach.height) > maxSide_;
  if (screen && isLarge && reach.common(*screen) != reach) {
    // Keeps the whole screen area rather than the common part, because fits() compares it with the
    // screen area of a later request.
    raster->part = screen;
    reach = reach.common(*screen);
  }
  const Rect box = pixelsOf(reach);
  const double longSide = std::max(box.width, box.height);
  if (longSide > maxSide_) {
    // One pixel less, since the smaller picture can touch a further one.
    const Matrix smaller = Matrix::of({}, (maxSide_ - 1) / longSide, (maxSide_ - 1) / longSide);
    // With a limit of 4096, a long side of 8192 is scaled by 4095/8192. `wanted` keeps the
    // requested shape, so fits() still finds this raster, and the renderer stretches it.
    raster->drawn = smaller * shape;
    reach = smaller * reach;
  }
  fill(*raster, source, pixelsOf(reach));

  Kept& kept = kept_[&source];
  kept.source = Ref<const PictureSource>(&source);
  kept.version = source.version();
  kept.rasters.push_back(raster);
  bytes_ += raster->bytes;
  return raster;
}

void Rasters::fill(Raster& raster, const PictureSource& source, const Rect& box) const {
  const Drawn drawn(source, raster.drawn, box);
  SDL_Rect seen = drawn.seen();
  // The raster stays without a texture but is cached all the same, which saves drawing the source
  // again just to find nothing.
  if (seen.w == 0) return;
  raster.box = {box.x + seen.x, box.y + seen.y, static_cast<double>(seen.w),
                static_cast<double>(seen.h)};
  if (drawn.isOneColour(seen)) {
    // Has to come before straighten(), which converts the same pixel in place. The box above keeps
    // the full size, while the texture shrinks to one pixel.
    raster.colour = straight(drawn.line(seen.y)[seen.x]);
    seen.w = seen.h = 1;
  }
  raster.bytes = static_cast<std::size_t>(seen.w) * static_cast<std::size_t>(seen.h) * 4;
  raster.opaque = drawn.straighten(seen);
  if (!raster.opaque) drawn.bleed(seen);
  // Both formats take four bytes per pixel in the same layout, so the upload below works for
  // either.
  const auto format = raster.opaque ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888;
  raster.texture = {SDL_CreateTexture(renderer_, format, SDL_TEXTUREACCESS_STATIC, seen.w, seen.h),
                    SDL_DestroyTexture};
  if (!raster.texture) throw Error(std::string("A picture cannot be shown: ") + SDL_GetError());
  SDL_SetTextureScaleMode(raster.texture.get(), SDL_ScaleModeLinear);
  // Starts at the corner of the visible part but steps by the stride of the whole surface, which
  // skips the trimmed margins.
  SDL_UpdateTexture(raster.texture.get(), nullptr, drawn.line(seen.y) + seen.x, drawn.stride());
}

void Rasters::trim(std::int64_t frame, std::size_t bytes) {
  if (bytes_ <= bytes) return;
  struct Old {
    std::int64_t used;
    Kept* kept;
    std::shared_ptr<Raster> raster;
  };
  std::vector<Old> all;
  for (auto& [source, kept] : kept_) {
    for (const auto& raster : kept.rasters) {
      // These are on show now, so the cache may stay above the limit.
      if (raster->used == frame) continue;
      // Rasters of a source that is gone sort first, whenever they were last used.
      all.push_back({kept.source.gone() ? 0 : raster->used, &kept, raster});
    }
  }
  std::sort(all.begin(), all.end(), [](const Old& a, const Old& b) { return a.used < b.used; });
  for (const Old& old : all) {
    if (bytes_ <= bytes) break;
    bytes_ -= old.raster->bytes;
    std::erase(old.kept->rasters, old.raster);
  }
  // Waits until the loop is done, since `all` holds pointers to these entries. Erasing an entry
  // also gives up its weak reference to the source.
  std::erase_if(kept_, [](const auto& entry) { return entry.second.rasters.empty(); });
}

}  // namespace bg
