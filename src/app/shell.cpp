#include "app/shell.h"

#include "runtime/core/per_world.h"

namespace bg {

namespace {
const PerWorld<Ref<Shell>> theShell;
const PerWorld<Shell> quiet;
}  // namespace

Ref<Shell> Shell::instance() {
  return *theShell ? *theShell : Ref<Shell>(&*quiet);
}

void Shell::setInstance(const Ref<Shell>& shell) {
  *theShell = shell;
}

}  // namespace bg
