#pragma once

#include "runtime/inject/components.h"

namespace bg {

/// Returns unused heap to the system at moments when a short pause does not hurt. Objects are freed
/// as soon as nobody refers to them, so this is the only collection there is. An imminence is the
/// share of the heap that must be unused for it to run.
class MemoryController final : public Object, public Injected {
 public:
  static constexpr double POPUP_CLOSE_IMMINENCE = 1;
  static constexpr double STATE_CHANGE_IMMINENCE = 0.75;
  static constexpr double DEACTIVATE_IMMINENCE = 0.25;
  static constexpr double GAME_RESET_IMMINENCE = 0.25;

  void postConstruct() override;
  void resetApp() { hint(GAME_RESET_IMMINENCE); }
  /// Whether a collection has run since the last call; true at the first.
  bool isGCRunned();

 private:
  void hint(double imminence);

  bool hasCollected_ = true;
};

}  // namespace bg
