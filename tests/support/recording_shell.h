#pragma once

#include "app/shell.h"

#include <string>
#include <vector>

namespace bg {

/// A shell that only records what it is asked to do.
class RecordingShell : public Shell {
 public:
  /// Makes one and installs it in the current world.
  static Ref<RecordingShell> install() {
    const auto shell = make<RecordingShell>();
    Shell::setInstance(shell);
    return shell;
  }

  void resetApp() override { calls.emplace_back("resetApp"); }
  void reloadApp() override { calls.emplace_back("reloadApp"); }
  void backToLobby() override { calls.emplace_back("backToLobby"); }
  void openLoginPopup() override { calls.emplace_back("openLoginPopup"); }
  void showUpdateVersion() override { calls.emplace_back("showUpdateVersion"); }
  void showIdlePopup() override { calls.emplace_back("showIdlePopup"); }
  bool isGameInProgress() const override { return isInMatch; }

  bool isInMatch = false;
  std::vector<std::string> calls;
};

}  // namespace bg
