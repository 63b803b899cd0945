#include "minigames/slots/symbol.h"

#include "runtime/art/art.h"
#include "runtime/display/picture.h"

#include <string>

namespace bg::Slots {

namespace {
constexpr Point BLUR{5, 22};
}

Symbol::Symbol(std::int32_t id) : id_(id) {
  const Ref<Clip> still = mc();
  blurred_ = make<Pixels>(static_cast<std::int32_t>(still->width()),
                          static_cast<std::int32_t>(still->height()));
  blurred_->draw(*still);
  blurred_->blur(BLUR.x, BLUR.y);
}

Ref<Clip> Symbol::mc() const {
  const Ref<Clip> clip = Art::create("slots_symbol_" + std::to_string(id_));
  clip->setName("symbol_" + std::to_string(id_));
  return clip;
}

Ref<DisplayObject> Symbol::imgBlured() const {
  return make<Bitmap>(blurred_);
}

}  // namespace bg::Slots
