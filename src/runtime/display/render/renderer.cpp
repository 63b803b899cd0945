/*
 * Flattens the object tree into a list of sprites for each frame and repaints only the area where
 * it differs from the last frame's list. The walk down the tree accumulates matrix, alpha and
 * clip; each visible source then gets a raster, from the cache if possible, and a place on the
 * screen. Sprites are listed from bottom to top, and both the comparison and the painting depend
 * on that order. expose() and picture() reuse the sprites and the view of an earlier draw(), so
 * that has to come first.
 */
#include "runtime/display/render/renderer.h"

#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

#include <SDL2/SDL_render.h>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace bg {

namespace {

/// The scale and rotation of a matrix, without rounding noise.
Matrix shapeOf(const Matrix& matrix) {
  // Rounds to steps of 1/16384, so that a tiny remainder such as 1e-17 from a rotation becomes 0
  // and equal shapes compare equal in the cache. The translation is dropped, since a raster does
  // not depend on it.
  const auto clean = [](double value) { return std::round(value * 16384) / 16384; };
  return {clean(matrix.a), clean(matrix.b), clean(matrix.c), clean(matrix.d)};
}

/// SDL truncates coordinates, which would make things jump by a pixel.
Rect rounded(const Rect& rect) {
  // Rounds the edges, not the size, so that neighbours still meet: 0.4 to 1.6 becomes 0 to 2, and
  // whatever begins at 1.6 begins at 2 as well.
  const double left = std::round(rect.x);
  const double top = std::round(rect.y);
  return {left, top, std::round(rect.right()) - left, std::round(rect.bottom()) - top};
}

SDL_Rect toSdl(const Rect& rect) {
  return {static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
          static_cast<int>(rect.height)};
}

/// `colour` is 0xAARRGGBB, and `alpha` fades it further.
void fill(SDL_Renderer* renderer, const SDL_Rect& box, std::uint32_t colour,
          std::uint8_t alpha = 255) {
  const auto part = [colour](int shift) { return static_cast<std::uint8_t>(colour >> shift); };
  // An alpha of 128 in both places gives 128 * 128 / 255 = 64.
  const auto faded = static_cast<std::uint8_t>(part(24) * alpha / 255);
  SDL_SetRenderDrawBlendMode(renderer, faded == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetRenderDrawColor(renderer, part(16), part(8), part(0), faded);
  SDL_RenderFillRect(renderer, &box);
}

}  // namespace

/// How an object looked in the last frame.
struct DisplayObject::Appearance {
  Matrix shape;
  // Weak, so that an object out of sight does not keep an evicted texture alive.
  std::weak_ptr<Raster> raster;
  const PictureSource* source = nullptr;
  std::uint32_t version = 0;
};

Renderer::Renderer(const Stage& stage, Screen screen)
    : stage_(stage), screen_(std::move(screen)), rasters_(screen_.renderer()) {}

void Renderer::draw() {
  ++frame_;
  rough_ = false;
  const bool all = std::exchange(whole_, true);  // stays set for the next frame if this one throws
  // The previous list moves to last_, where changed() needs it.
  std::swap(sprites_, last_);
  sprites_.clear();
  view_ = stage_.view();
  visit(stage_, view_, 1, stageBox());
  Rect part = all ? screen_.area() : changed();
  // If the screen does not keep its content, any change means painting it in full. Without a
  // change, nothing is painted or shown.
  if (!part.empty() && !screen_.keeps()) part = screen_.area();
  if (!part.empty()) {
    paint(part);
    screen_.show(part);
  }
  whole_ = false;
  // Comes after visit(), which has marked the rasters of this frame as used and so spares them.
  rasters_.trim(frame_, World::current().setup().pictureMemory);
}

void Renderer::expose() {
  if (!screen_.keeps()) paint(screen_.area());
  screen_.show(screen_.area());
}

Ref<Pixels> Renderer::picture() {
  if (!screen_.keeps()) paint(screen_.area());
  return screen_.picture(screen_.area());
}

Ref<Pixels> Renderer::pictureOf(const DisplayObject& object) {
  // The sprites now describe a single object, so comparing the next frame with them would miss
  // changes elsewhere.
  whole_ = true;
  sprites_.clear();
  // visit() applies the object's own matrix, so this passes its parent's. Starting with alpha 1
  // and the stage's box leaves out the fading and masks of its ancestors.
  visit(object, view_ * object.parent()->toStage(), 1, stageBox());
  paint(stageBox());
  return screen_.picture(stageBox());
}

Rect Renderer::stageBox() const {
  const Rect stage{0, 0, stage_.stageWidth(), stage_.stageHeight()};
  return rounded(view_ * stage).common(screen_.area());
}

void Renderer::visit(const DisplayObject& object, const Matrix& outer, double alpha,
                     const Rect& clip) {
  if (!object.visible() || object.isMask()) return;
  alpha *= object.alpha();
  if (alpha <= 0) return;
  Rect seen = clip;
  if (const Ref<DisplayObject> mask = object.mask()) {
    // Masks clip by their bounding box and add up: a child sees only what the masks of its
    // ancestors leave too.
    seen = seen.common(rounded(view_ * mask->boundsIn(stage_)));
    if (seen.empty()) return;
  }
  const Matrix matrix = outer * object.matrix();
  if (object.source() != nullptr) show(object, matrix, alpha, seen);
  const auto* container = dynamic_cast<const Container*>(&object);
  if (container == nullptr) return;
  for (const Ref<DisplayObject>& child : container->children()) visit(*child, matrix, alpha, seen);
}

void Renderer::show(const DisplayObject& object, const Matrix& matrix, double alpha,
                    const Rect& clip) {
  // Comes before any rasterising, so a picture outside the clip costs no raster.
  if (!(matrix * object.source()->reach()).meets(clip)) return;
  const Matrix shape = shapeOf(matrix);
  if (shape.a * shape.d == shape.b * shape.c) return;
  // Whole pixels let a moved object reuse its raster unchanged.
  const Point origin{std::round(matrix.tx), std::round(matrix.ty)};
  const Rect area = screen_.area();
  // The screen is given relative to the source's point 0,0: with the origin at 100,50, an 800 by
  // 600 screen starts at -100,-50.
  const std::shared_ptr<Raster> raster =
      rasterOf(object, shape, {-origin.x, -origin.y, area.width, area.height});
  raster->used = frame_;
  if (!raster->texture) return;
  Sprite sprite = place(*raster, shape, origin);
  sprite.raster = raster;
  // An alpha above 1 would overflow the byte. 0.5 gives 127.5, rounded to 128.
  sprite.alpha = static_cast<std::uint8_t>(std::lround(std::min(alpha, 1.0) * 255));
  sprite.seen = sprite.seen.common(clip);
  if (!sprite.seen.empty()) sprites_.push_back(std::move(sprite));
}

Renderer::Sprite Renderer::place(const Raster& raster, const Matrix& shape, Point origin) {
  Rect box = raster.box;
  if (raster.drawn == shape) {
    box.x += origin.x;
    box.y += origin.y;
    return {.box = box, .seen = box};
  }
  // The transform from the raster's scale and angle to the current ones: scale, then rotation.
  const Matrix way = shape * raster.drawn.inverse();
  // The vertical axis yields its length and the angle, and the determinant divided by that length
  // yields the signed horizontal scale. A quarter turn with c = -1 and d = 0 gives a scale of 1
  // and 90 degrees; a vertical flip comes out as mirroring plus a half turn. Shear cannot be
  // expressed this way.
  const double down = std::hypot(way.c, way.d);
  const double across = (way.a * way.d - way.b * way.c) / down;  // negative when it is mirrored
  const double angle = std::atan2(-way.c, way.d) * 180 / std::numbers::pi;
  box = rounded(Matrix{across, 0, 0, down, origin.x, origin.y} * box);
  Sprite sprite{.box = box, .mirrored = across < 0, .seen = box};
  if (std::abs(angle) < 0.01 || box.empty()) return sprite;
  // The turned box gets a pixel of margin on each side, since painting is clipped to `seen` and
  // changes are tracked by it.
  const Rect around{box.x - origin.x - 1, box.y - origin.y - 1, box.width + 2, box.height + 2};
  // SDL measures the pivot from the box's corner: an origin of 100,50 and a box at 90,40 give
  // 10,10.
  sprite.pivot = origin - Point{box.x, box.y};
  sprite.angle = angle;
  sprite.seen = rounded(Matrix::of(origin, 1, 1, angle) * around);
  return sprite;
}

// While an object keeps changing its scale or angle, its last raster is stretched instead of being
// drawn anew each frame. Once the shape is the same twice in a row, a sharp raster is drawn.
std::shared_ptr<Raster> Renderer::rasterOf(const DisplayObject& object, const Matrix& shape,
                                           const Rect& screen) {
  constexpr double tooLarge = 4;  // times the rasterised area
  const PictureSource& source = *object.source();
  if (!object.appearance_) object.appearance_ = std::make_shared<DisplayObject::Appearance>();
  DisplayObject::Appearance& last = *object.appearance_;
  const bool still = last.shape == shape;
  const bool same = last.source == &source && last.version == source.version();
  std::shared_ptr<Raster> raster = same ? last.raster.lock() : nullptr;
  last.shape = shape;
  if (raster && raster->fits(shape, screen)) return raster;
  const bool hasMoved = raster && raster->part;  // and may go on, so it is now drawn whole

  // Compares areas by the determinant: a raster drawn at scale 1 is stretched at 1.5, which is
  // 2.25 times the area, but drawn anew at 2.5, which is 6.25 times.
  const auto area = [](const Matrix& each) { return std::abs(each.a * each.d - each.b * each.c); };
  if (const std::shared_ptr<Raster> kept = rasters_.find(source, shape, screen)) {
    raster = kept;
  } else if (!raster || still || hasMoved || area(shape) > tooLarge * area(raster->drawn)) {
    // A raster without a part fits at every screen position, so further scrolling needs no new
    // one.
    raster = rasters_.draw(source, shape, hasMoved ? std::nullopt : std::optional(screen));
  } else {
    rough_ = true;
  }
  last.raster = raster;
  last.source = &source;
  last.version = source.version();
  return raster;
}

Rect Renderer::changed() const {
  // Equal sprites at the start and end of both lists are left out. From A B C to A X B C, `begin`
  // is 1 and `end` is 2, so only X is repainted although B and C have shifted in the list.
  const std::size_t both = std::min(sprites_.size(), last_.size());
  std::size_t begin = 0;
  while (begin < both && sprites_[begin] == last_[begin]) ++begin;
  const auto fromEnd = [](const std::vector<Sprite>& sprites, std::size_t index) -> const Sprite& {
    return sprites[sprites.size() - 1 - index];
  };
  // Stops short of the common start, so that no sprite counts twice: from A A to A A A, `begin` is
  // 2 and `end` is 0.
  std::size_t end = 0;
  while (end < both - begin && fromEnd(sprites_, end) == fromEnd(last_, end)) ++end;

  Rect part;
  // With equal counts, sprites between two changed ones can be matched by index and left out.
  // Otherwise the indexes do not correspond, and the whole middle counts as changed.
  const bool paired = sprites_.size() == last_.size();
  const auto add = [&](const std::vector<Sprite>& sprites, const std::vector<Sprite>& others) {
    for (std::size_t i = begin; i < sprites.size() - end; ++i) {
      if (!paired || sprites[i] != others[i]) part = part.joined(sprites[i].seen);
    }
  };
  // Both lists count: the new places have to be drawn, and the old ones uncovered.
  add(sprites_, last_);
  add(last_, sprites_);
  return part;
}

void Renderer::paint(const Rect& part) {
  const SDL_Rect clip = toSdl(part);
  SDL_RenderSetClipRect(screen_.renderer(), &clip);
  fill(screen_.renderer(), clip, 0xFF000000);
  // Skip the sprites below the topmost one that covers the whole area.
  const auto covers = [&](const Sprite& sprite) {
    // A rotated sprite is ruled out because its `seen` is only the box around it, with uncovered
    // corners.
    return sprite.raster->opaque && sprite.alpha == 255 && sprite.angle == 0 &&
           sprite.seen.common(part) == part;
  };
  const auto covering = std::find_if(sprites_.rbegin(), sprites_.rend(), covers);
  // base() points one past the sprite found, so one back is the covering sprite itself.
  const auto first = covering == sprites_.rend() ? sprites_.begin() : covering.base() - 1;
  std::for_each(first, sprites_.end(), [&](const Sprite& sprite) { paint(sprite, part); });
  SDL_RenderFlush(screen_.renderer());
}

void Renderer::paint(const Sprite& sprite, const Rect& part) {
  const Rect seen = sprite.seen.common(part);
  if (seen.empty()) return;
  const SDL_Rect clip = toSdl(seen);
  const SDL_Rect box = toSdl(sprite.box);
  SDL_Texture* texture = sprite.raster->texture.get();
  const bool plain = sprite.raster->opaque && sprite.alpha == 255 && sprite.angle == 0;
  // The clip does the cutting while the box keeps its full size, so a mask or a partial repaint
  // does not alter the texture's scaling.
  SDL_RenderSetClipRect(screen_.renderer(), &clip);
  // A plain fill of the clip replaces stretching the one-pixel texture; a rotated shade still
  // needs the texture.
  if (sprite.raster->colour && sprite.angle == 0) {
    return fill(screen_.renderer(), clip, *sprite.raster->colour, sprite.alpha);
  }
  // Sprites can share a texture, so its alpha and blend mode are set anew for each one.
  SDL_SetTextureAlphaMod(texture, sprite.alpha);
  SDL_SetTextureBlendMode(texture, plain ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  if (sprite.angle == 0 && !sprite.mirrored) {
    SDL_RenderCopy(screen_.renderer(), texture, nullptr, &box);
    return;
  }
  const SDL_Point pivot{static_cast<int>(sprite.pivot.x), static_cast<int>(sprite.pivot.y)};
  SDL_RenderCopyEx(screen_.renderer(), texture, nullptr, &box, sprite.angle, &pivot,
                   sprite.mirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE);
}

}  // namespace bg
