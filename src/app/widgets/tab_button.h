#pragma once

#include "app/widgets/art_button.h"

namespace bg {

/// One tab of a row, identified by its name. Its clicks reach listeners even while it is current or
/// disabled.
class TabButton final : public ArtButton {
 public:
  TabButton(const Ref<Clip>& asset, const Text& myName);

  bool isCurrent() const { return isCurrent_; }
  void setCurrent(bool current);
  /// The current tab looks the same either way.
  void setEnabled(bool enabled);
  const Text& toString() const { return name(); }

 protected:
  void pointed(PointerEvent& event) override;

 private:
  void showState(bool over = false);

  bool isCurrent_ = false;
};

}  // namespace bg
