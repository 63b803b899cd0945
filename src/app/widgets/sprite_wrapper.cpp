/*
 * Puts a widget where a piece of art was. The constructor notes the art's parent and index before
 * it takes the art as a child, and created() then inserts the widget there.
 */
#include "app/widgets/sprite_wrapper.h"

namespace bg {

SpriteWrapper::SpriteWrapper(const Ref<DisplayObject>& asset)
    : wrapped_(asset), home_(asset->parent()) {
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

void SpriteWrapper::unwrap() {
  // This reference keeps the widget alive until detach() has returned.
  const Ref<SpriteWrapper> self = this;
  const Ref<Container> home = parent();
  wrapped_->moveTo(place());
  home->addAt(wrapped_, static_cast<std::size_t>(home->indexOf(self)));
  detach();
}

}  // namespace bg
