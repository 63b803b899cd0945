#include "runtime/inject/components.h"

#include "runtime/world.h"

namespace bg {

Components::Components() : entries_{{make<EventDispatcher>(), ""}} {}

void Components::start(std::initializer_list<Component> components) {
  for (const Component& each : components) entries_.push_back({each.object, std::string(each.id)});
  for (const Component& each : components) {
    if (const auto injected = each.object.as<Injected>()) injected->postConstruct();
  }
}

void Components::close() {
  for (auto entry = entries_.rbegin(); entry != entries_.rend(); ++entry) {
    const auto injected = entry->object.as<Injected>();
    if (injected) World::current().serve([&] { injected->preDestroy(); });
  }
  while (!entries_.empty()) entries_.pop_back();
}

}  // namespace bg
