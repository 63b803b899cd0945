/*
 * Forwards console calls to one view per world and drops them while none is set.
 */
#include "app/debug/bg_console.h"

#include "framework/logs/logger.h"

namespace bg {

namespace {
const PerWorld<Ref<BgConsole::View>> console;
}

void BgConsole::init(const Ref<View>& view) {
  *console = view;
}

void BgConsole::print(const Text& text, const Text& type, const Text& tag) {
  // Without a view, the debugPrint below is skipped too.
  if (!*console) return;
  (*console)->print(text, type, tag);
  StaticFunctions::debugPrint(text);
}

void BgConsole::show() {
  if (*console) (*console)->show();
}

void BgConsole::hide() {
  if (*console) (*console)->hide();
}

void BgConsole::clear() {
  if (*console) (*console)->clear();
}

}  // namespace bg
