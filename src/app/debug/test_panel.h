#pragma once

#include "app/widgets/button.h"

namespace bg {

class TestInfo;

/// Shows the switches of TestUnit and the developer buttons.
class TestPanel : public Container {
 public:
  virtual void addTest(const Ref<TestInfo>& info) = 0;
  virtual void addButton(const Ref<Button>& btn) = 0;
  /// Lays out its entries anew, with the current states of the switches.
  virtual void render() = 0;
};

/// Shows the game's version and the frame rate.
class VersionPanel : public Object {
 public:
  virtual void showVersionNumber() = 0;
  virtual void hideVersionNumber() = 0;
  virtual void showFPSCounter() = 0;
  virtual void hideFPSCounter() = 0;
  /// Places itself beside the button that opens the test panel.
  virtual void onResize(const Ref<Button>& openBtn) = 0;
};

}  // namespace bg
