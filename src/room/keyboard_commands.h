#pragma once

#include "runtime/core/per_world.h"
#include "runtime/display/container.h"
#include "runtime/display/key_event.h"

namespace bg {

/// What developers can do with the keyboard: Ctrl, Shift, Alt and 2 show what was logged.
class DebugKeys final : public Object {
 public:
  void initListener(const Ref<Container>& stage);

 private:
  void keyDown(const KeyEvent& event);

  Ref<Container> stage_;
};
inline const PerWorld<DebugKeys> KeyboardCommands;

}  // namespace bg
