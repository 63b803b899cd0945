/*
 * Builds the display port on the current stage and fills it with one named container per layer.
 * get() searches the port by that name, so create() must run first.
 */
#include "app/display/layers.h"

#include "app/display/display_port.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg::Layers {

void create() {
  const Ref<DisplayPort> port = DisplayPort::create(&World::current().stage());
  for (const char* name : {STATES, MESSAGES, PURCHASE, NOTIFICATIONS, MODAL, OOPS, TEST, CONSOLE}) {
    const auto layer = make<Container>();
    layer->setName(name);
    port->add(layer);
  }
}

Ref<Container> get(std::string_view name) {
  return DisplayPort::instance()->child<Container>(name);
}

}  // namespace bg::Layers
