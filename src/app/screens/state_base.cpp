/*
 * Gives screens their size, named layers and art. The machine must be set before init(), and
 * dispose() drops the link to it again.
 */
#include "app/screens/state_base.h"

#include "app/screens/state_machine.h"
#include "framework/errors/assertions.h"

#include <algorithm>

namespace bg {

void StateBase::init() {
  if (!stateMachine()) throw Error("need to set StateMachine");
}

void StateBase::setSize(std::int32_t width, std::int32_t height) {
  stateWidth_ = width;
  stateHeight_ = height;
}

bool StateBase::isSizeSet(std::int32_t width, std::int32_t height) const {
  return width == stateWidth_ && height == stateHeight_;
}

Ref<Container> StateBase::createLayer(bool mouseEnabled, bool mouseChildren) {
  auto layer = make<Container>();
  layer->setPointerEnabled(mouseEnabled);
  layer->setChildrenEnabled(mouseChildren);
  add(layer);
  return layer;
}

void StateBase::addLayers(std::initializer_list<const char*> names) {
  for (const char* name : names) {
    // Without this check a repeated name would replace the map entry while the earlier container
    // stayed among the children.
    General::assert_(!getLayer(name), std::string("Layer Already exists: ") + name);
    layers_[name] = createLayer();
  }
}

Ref<Container> StateBase::getLayer(std::string_view name) const {
  const auto layer = layers_.find(name);
  return layer == layers_.end() ? nullptr : layer->second;
}

void StateBase::setAsset(const Ref<Container>& asset) {
  // The old art leaves the display before `ui` takes the new one; a null asset only removes.
  if (ui.art()) ui.art()->detach();
  ui.setArt(asset);
  if (asset) add(asset);
}

void StateBase::cover(const Ref<DisplayObject>& background) const {
  const Rect drawn = background->contentBounds();
  // The larger ratio wins: art of 1000 by 500 on a screen of 1200 by 800 gives 1.2 and 1.6, so it
  // is drawn at 1600 by 800. The size must be set first, as it starts at 0.
  background->setScale(std::max({1.0, stateWidth_ / drawn.width, stateHeight_ / drawn.height}));
}

void StateBase::dispose() {
  ui.dispose();
  stateMachine_ = nullptr;
}

}  // namespace bg
