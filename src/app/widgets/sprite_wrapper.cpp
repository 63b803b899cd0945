#include "app/widgets/sprite_wrapper.h"

namespace bg {

SpriteWrapper::SpriteWrapper(const Ref<DisplayObject>& asset) : home_(asset->parent()) {
  if (const Ref<Container> home = home_.lock()) {
    index_ = static_cast<std::size_t>(home->indexOf(asset));
  }
  moveTo(asset->place());
  asset->moveTo(0, 0);
  add(asset);
}

void SpriteWrapper::created() {
  if (const Ref<Container> home = home_.lock()) home->addAt(this, index_);
  home_ = nullptr;
}

}  // namespace bg
