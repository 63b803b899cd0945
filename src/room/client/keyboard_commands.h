#pragma once

#include "runtime/core/per_world.h"
#include "runtime/display/container.h"
#include "runtime/display/key_event.h"

namespace bg {

/// Debug keys: Ctrl+Shift+Alt+2 shows the end of the logs, and copies them all.
class DebugKeys final : public Object {
 public:
  void initListener(const Ref<Container>& stage);

 private:
  void keyDown(const KeyEvent& event);
  void show(const Text& traces);

  Ref<Container> stage_;
};
inline const PerWorld<DebugKeys> KeyboardCommands;

}  // namespace bg
