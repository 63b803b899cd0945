#include "app/screens/screens.h"

#include "app/screens/state_base.h"
#include "runtime/core/error.h"
#include "runtime/core/per_world.h"

#include <map>

namespace bg {

namespace {

struct Shared {
  Ref<Screens> instance;
  std::map<std::string, Screens::Screen, std::less<>> screens;
};
const PerWorld<Shared> shared;

}  // namespace

void Screens::setInstance(const Ref<Screens>& screens) {
  shared->instance = screens;
}

void Screens::add(const Screen& screen) {
  shared->screens.insert_or_assign(screen.name, screen);
}

void Screens::setState(std::string_view name, bool fadeOut) {
  if (!shared->instance) return;
  const auto found = shared->screens.find(name);
  if (found == shared->screens.end()) throw Error("There is no screen " + std::string(name));
  shared->instance->show(found->second, fadeOut);
}

bool Screens::currentStateIs(std::string_view nameOrKind) {
  const Screen* screen = shared->instance ? shared->instance->current() : nullptr;
  return screen != nullptr && (screen->name == nameOrKind || screen->kind == nameOrKind);
}

Ref<StateBase> Screens::getState() {
  return shared->instance ? shared->instance->view() : nullptr;
}

}  // namespace bg
