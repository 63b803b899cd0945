/*
 * Runs the life cycle of components and views. Components are all registered before the first
 * postConstruct, and close runs the preDestroy steps in reverse order before it releases an entry,
 * so these hooks can still look up other components. For views, the stage's tree events trigger
 * the view's own hook and the matching mediators.
 */
#include "runtime/inject/components.h"

#include "runtime/display/display_event.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

// Comes first, so a search without an id finds this dispatcher before one added later.
Components::Components() : entries_{{make<EventDispatcher>(), ""}} {}

void Components::start(std::initializer_list<Component> components) {
  for (const Component& each : components) entries_.push_back({each.object, std::string(each.id)});
  for (const Component& each : components) {
    if (const auto injected = each.object.as<Injected>()) injected->postConstruct();
  }
}

void Components::watch(Stage& stage) {
  stage.listen(TreeEvent::OBJECT_ADDED, {this, &Components::viewAdded});
  stage.listen(TreeEvent::OBJECT_REMOVED, {this, &Components::viewRemoved});
}

void Components::viewAdded(const TreeEvent& event) {
  const Ref<DisplayObject> view = event.object;
  if (const auto injected = view.as<Injected>()) injected->postConstruct();
  // A copy, since a handler may register further mediations while the loop runs.
  const std::vector<Mediation> mediations = mediations_;
  for (const Mediation& mediation : mediations) {
    if (!view->stage()) return;  // a handler has removed it
    if (mediation.concerns(view)) mediation.added(*view);
  }
}

void Components::viewRemoved(const TreeEvent& event) {
  const Ref<DisplayObject> view = event.object;
  const std::vector<Mediation> mediations = mediations_;
  // The reverse of adding: mediators let go before the view's own hook runs.
  for (const Mediation& mediation : mediations) {
    if (mediation.concerns(view)) mediation.removed(*view);
  }
  if (const auto injected = view.as<Injected>()) injected->preDestroy();
}

void Components::close() {
  for (auto entry = entries_.rbegin(); entry != entries_.rend(); ++entry) {
    const auto injected = entry->object.as<Injected>();
    if (injected) World::current().serve([&] { injected->preDestroy(); });
  }
  while (!entries_.empty()) entries_.pop_back();
}

}  // namespace bg
