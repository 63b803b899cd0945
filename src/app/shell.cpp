/*
 * Hands out the shell set for this world, or an idle default while none is set.
 */
#include "app/shell.h"

#include "runtime/core/per_world.h"

namespace bg {

namespace {
const PerWorld<Ref<Shell>> theShell;
const PerWorld<Shell> idleShell;
}  // namespace

Ref<Shell> Shell::instance() {
  return *theShell ? *theShell : Ref<Shell>(&*idleShell);
}

void Shell::setInstance(const Ref<Shell>& shell) {
  *theShell = shell;
}

}  // namespace bg
