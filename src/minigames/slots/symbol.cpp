/*
 * Builds the two pictures of a symbol: a fresh clip per call, and a blurred bitmap for fast reels.
 */
#include "minigames/slots/symbol.h"

#include "runtime/art/art.h"
#include "runtime/display/picture.h"

#include <string>

namespace bg::Slots {

namespace {

constexpr Point BLUR{5, 22};

Ref<Pixels> blurredPictureOf(const Clip& still) {
  const auto picture = make<Pixels>(static_cast<std::int32_t>(still.width()),
                                    static_cast<std::int32_t>(still.height()));
  picture->draw(still);
  // The vertical radius is much the larger, to smear the picture along the direction of the roll.
  picture->blur(BLUR.x, BLUR.y);
  return picture;
}

}  // namespace

Ref<Clip> Symbol::mc() const {
  const Ref<Clip> clip = Art::create("slots_symbol_" + std::to_string(id_));
  clip->setName("symbol_" + std::to_string(id_));
  return clip;
}

Ref<DisplayObject> Symbol::imgBlured() const {
  // Blurred once and then kept; each call wraps the same pixels in a new Bitmap, so one symbol can
  // stand in several cells.
  if (!blurred_) blurred_ = blurredPictureOf(*mc());
  return make<Bitmap>(blurred_);
}

}  // namespace bg::Slots
