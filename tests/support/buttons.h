#pragma once

#include "app/widgets/button.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"
#include "tests/support/pointer.h"

#include <algorithm>

namespace bg {

inline bool holdsEnabledButton(const Container& parent, const Text& id) {
  return std::ranges::any_of(parent.children(), [&](const Ref<DisplayObject>& child) {
    if (const Ref<Button> button = child.as<Button>()) {
      return button->name() == id && button->enabled();
    }
    const Ref<Container> container = child.as<Container>();
    return container && container->visible() && holdsEnabledButton(*container, id);
  });
}

/// Whether the button of that automation id can be reached and is enabled; `canTap` asks only the
/// first.
inline bool canPress(const Text& id) {
  return holdsEnabledButton(World::current().stage(), id) && canTap(id);
}

}  // namespace bg
