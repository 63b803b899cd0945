/*
 * Holds one shade per world, which show() puts on its layer and hide() detaches; create() must
 * come before both.
 */
#include "app/display/modal.h"

#include "app/display/display_port.h"
#include "app/helpers/static_gui.h"
#include "runtime/core/per_world.h"

namespace bg {

namespace {
const PerWorld<Ref<Modal>> shade;
}

void Modal::create(const Ref<Container>& layer, const Ref<Clip>& loadingIcon) {
  if (!*shade) *shade = make<Modal>(layer, loadingIcon);
}

void Modal::show(bool withLoader) {
  Modal& modal = **shade;
  const Ref<Container> layer = modal.layer_.lock();
  // Drawn on each show, as the port may have changed size since the last.
  modal.cover();
  layer->add(*shade);
  if (!withLoader) return;
  // Added after the shade so that it lies above it.
  layer->add(modal.loadingIcon_);
  modal.loadingIcon_->moveTo(0, 0);
  modal.loadingIcon_->playFrom(1);
}

void Modal::hide() {
  (*shade)->detach();
  (*shade)->loadingIcon_->detach();
}

void Modal::cover() {
  StaticGUI::drawRect(drawing(), DisplayPort::instance()->shadeBox(), 0, 0.5);
}

}  // namespace bg
