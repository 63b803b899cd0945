#include "room/client/keyboard_commands.h"

#include "framework/logs/logger.h"
#include "framework/timers/listeners.h"
#include "runtime/display/text/text_field.h"

namespace bg {

namespace {
const PerWorld<Logger> keyboardCommandsLog{"KeyboardCommands", 10};
}

void DebugKeys::initListener(const Ref<Container>& stage) {
  stage_ = stage;
  RT3_vs_RT2::myAddEventListener("KeyboardCommands", stage, KeyEvent::DOWN,
                                 {this, &DebugKeys::keyDown});
}

void DebugKeys::keyDown(const KeyEvent& event) {
  const KeyEvent::Key& key = event.key;
  if (!key.control || !key.shift || !key.alt) return;
  if (key.character != "2" && key.character != "@") return;
  keyboardCommandsLog->info("Showing traces");
  const Text traces = StaticFunctions::getTraces();
  StaticFunctions::setClipboard(traces);
  stage_->add(make<TextField>(traces));
}

}  // namespace bg
