#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/record.h"
#include "runtime/display/container.h"
#include "runtime/display/key_event.h"
#include "runtime/display/pointer_event.h"

#include <cstdint>

namespace bg {

class SettingsPanel;

struct TesterSettings {
  TesterSettings();
  Text TESTER_IDS;  ///< user ids, joined by commas
};
FIELDS(TesterSettings, TESTER_IDS)
inline const PerWorld<TesterSettings> Testers;

/// Builds the developer panel and registers every switch and button, once for the life of the app.
/// In production only the players in the setting TESTER_IDS get it.
class InitTestUnit final : public Object {
 public:
  /// `removeLocks` unlocks the location icons of the lobby, if that is the current screen.
  explicit InitTestUnit(Callback<> removeLocks);
  ~InitTestUnit() override;

  void init(const Ref<Container>& container, const Ref<Container>& stage, std::int32_t userId);

 private:
  void addSwitches();
  void toggleSettings();
  void keyChanged(const KeyEvent& event);
  void clicked(const PointerEvent& event);

  const Callback<> removeLocks_;
  Ref<SettingsPanel> settings_;  // made at its first use
  bool isInit_ = false;
  bool isControlHeld_ = false;
};

}  // namespace bg
