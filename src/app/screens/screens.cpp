/*
 * Keeps the registered screens by name and the one instance that shows them. The static calls look
 * up what they need here and leave the work to that instance's virtual methods.
 */
#include "app/screens/screens.h"

#include "app/screens/state_base.h"
#include "runtime/core/error.h"
#include "runtime/core/per_world.h"

#include <map>

namespace bg {

namespace {

struct KnownScreens {
  Ref<Screens> instance;
  // StateMachine keeps a pointer to the entry it shows. A std::map leaves its nodes in place, so
  // registering more screens does not invalidate that pointer.
  std::map<std::string, Screens::Screen, std::less<>> screens;
};
const PerWorld<KnownScreens> knownScreens;

}  // namespace

void Screens::setInstance(const Ref<Screens>& screens) {
  knownScreens->instance = screens;
}

void Screens::add(const Screen& screen) {
  knownScreens->screens.insert_or_assign(screen.name, screen);
}

void Screens::setState(std::string_view name, bool fadeOut) {
  // Until an instance is set, even an unknown name is ignored instead of throwing.
  if (!knownScreens->instance) return;
  const auto found = knownScreens->screens.find(name);
  if (found == knownScreens->screens.end()) throw Error("There is no screen " + std::string(name));
  knownScreens->instance->show(found->second, fadeOut);
}

bool Screens::currentStateIs(std::string_view nameOrKind) {
  const Screen* screen = knownScreens->instance ? knownScreens->instance->current() : nullptr;
  return screen != nullptr && (screen->name == nameOrKind || screen->kind == nameOrKind);
}

Ref<StateBase> Screens::getState() {
  return knownScreens->instance ? knownScreens->instance->view() : nullptr;
}

}  // namespace bg
