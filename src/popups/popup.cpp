#include "popups/popup.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/helpers/static_gui.h"
#include "framework/texts.h"
#include "popups/popup_manager.h"

#include <algorithm>

namespace bg {

Popup::Popup(const Ref<Container>& asset, const Text& withType) : type(withType) {
  setAsset(asset);
}

void Popup::setTime(double seconds) {
  ui.later(seconds, {this, &Popup::removeMyself});
}

void Popup::removeMyself() {
  if (const Ref<PopupManager> manager = msm()) manager->closePopup(Ref<Popup>(this));
}

void Popup::dispose() {
  if (isDisposed_) return;
  isDisposed_ = true;
  ui.dispose();
  msm_ = nullptr;
}

void Popup::setManager(const Ref<PopupManager>& manager) {
  msm_ = manager;
  isDisposed_ = false;
}

double Popup::fittingScale() const {
  const auto closeBtn = ui.find("close_btn");
  if (Environment::isMobile() || !closeBtn) return 1;
  const Rect button = closeBtn->boundsIn(*this);
  const Rect port = DisplayPort::instance()->portBox();
  return std::min(port.right() / std::max(port.right(), button.right()),
                  port.y / std::min(port.y, button.y));
}

Ref<TextField> Popup::getField(std::string_view name) const {
  return ui.find<TextField>(name);
}

void Popup::setFontSize(std::string_view name, double size) {
  if (const auto field = getField(name)) StaticGUI::setTextFormat(field, {.size = size});
}

void Popup::setText(const Dict& texts) {
  if (!texts) return;
  for (const auto& [name, text] : texts) {
    if (getField(name)) ui.text(name, StaticFunctions::textOf(text));
  }
}

void Popup::setAsset(const Ref<Container>& asset) {
  if (ui.art() && ui.art()->parent() == this) remove(ui.art());
  ui.setArt(asset);
  if (asset) add(asset);
}

}  // namespace bg
