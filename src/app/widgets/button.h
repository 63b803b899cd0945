#pragma once

#include "app/widgets/art_button.h"

namespace bg {

/// A push button. While it is disabled, its clicks reach no listener.
///
///     close_ = make<Button>(asset->child<Clip>("close_btn"), "settingsPopup.closeBtn");
///     close_->listen(PointerEvent::CLICK, {this, &SettingsPopup::close});
class Button : public ArtButton {
 public:
  static constexpr const char* UP = "up";
  static constexpr const char* OVER = "over";
  static constexpr const char* DOWN = "down";
  static constexpr const char* DISABLED = "disabled";

  explicit Button(const Ref<Clip>& asset, const Text& name = "Button");

  void setEnabled(bool enabled);
  void setState(std::string_view state) { show(state); }

  bool makeSound = true;

 protected:
  void pointed(PointerEvent& event) override;
};

}  // namespace bg
