#pragma once

#include "app/debug/test_panel.h"

namespace bg {

class FPSCounter;

/// The version of the app in a corner of the test layer, with the frame-rate counter below it.
class VersionLabel final : public VersionPanel {
 public:
  explicit VersionLabel(const Ref<Container>& container);
  ~VersionLabel() override;

  void showVersionNumber() override;
  void hideVersionNumber() override;
  void showFPSCounter() override;
  void hideFPSCounter() override;
  void onResize(const Ref<Button>& openBtn) override;

 private:
  void layOut();

  const Weak<Container> container_;
  const Ref<TextField> label_;
  Ref<FPSCounter> counter_;  // null while it is not shown
  double besideButton_ = 0;  // the x right of the panel's open button
};

}  // namespace bg
