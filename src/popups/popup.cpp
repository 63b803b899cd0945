#include "popups/popup.h"

#include "app/helpers/static_gui.h"
#include "framework/texts.h"
#include "popups/popup_manager.h"

namespace bg {

Popup::Popup(const Ref<Container>& asset, const Text& withType) : type(withType) {
  setAsset(asset);
}

void Popup::setTime(double seconds) {
  callLater(seconds, {this, &Popup::removeMyself});
}

void Popup::removeMyself() {
  if (const Ref<PopupManager> manager = msm()) manager->closePopup(Ref<Popup>(this));
}

void Popup::dispose() {
  if (isDisposed_) return;
  isDisposed_ = true;
  cancelCalls({this, &Popup::removeMyself});
  setAsset(nullptr);
  msm_ = nullptr;
}

Ref<TextField> Popup::getField(std::string_view name) const {
  return asset_ ? asset_->child<TextField>(name) : nullptr;
}

void Popup::setFontSize(std::string_view name, double size) {
  if (const auto field = getField(name)) StaticGUI::setTextFormat(field, {.size = size});
}

void Popup::setText(const Dict& texts) {
  if (!texts) return;
  for (const auto& [name, text] : texts) {
    const Ref<TextField> field = getField(name);
    if (!field) continue;
    field->setText(StaticFunctions::textOf(text));
    StaticGUI::fitTextSize(field);
  }
}

void Popup::setAsset(const Ref<Container>& asset) {
  if (asset_ && asset_->parent() == this) remove(asset_);
  asset_ = asset;
  if (asset) add(asset);
}

}  // namespace bg
