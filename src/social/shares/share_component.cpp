/*
 * Assembles one share row from its art: text, button and icon are bound in the constructor. A
 * press on the button runs post(), which sends the share and, on success, locks and relabels the
 * button.
 */
#include "social/shares/share_component.h"

#include "app/services/factory.h"
#include "app/widgets/image.h"

namespace bg {

ShareComponent::ShareComponent(const Ref<Share>& share)
    : share_(share), ui(assets()->newShareComponent()) {
  constexpr double MIN_FONT_SIZE = 12;
  add(ui.art());
  ui.text("txt", share->text, MIN_FONT_SIZE);
  ui.button("share_btn", "shareComp.shareBtn", "Share", {this, &ShareComponent::post});
  addIcon();
}

void ShareComponent::addIcon() {
  Rect box{6, 6, 0, 0};  // size 0: that of the picture
  if (const auto placeholder = ui.find<DisplayObject>("image")) {
    // The bounds are read before the placeholder is detached, so the icon takes over its place and
    // size.
    box = placeholder->bounds();
    placeholder->detach();
  }
  const auto icon = ui.own(
      make<Image>(share_->getIconUrl(), Image::Options{.width = box.width, .height = box.height}));
  icon->moveTo(box.x, box.y);
  ui.art()->add(icon);
}

void ShareComponent::post() {
  // A send that fails leaves the button enabled, so the player can press it again.
  if (!share_->sendPost()) return;
  const auto button = ui.get<Button>("share_btn");
  button->setEnabled(false);
  button->setLabel("Shared");
}

}  // namespace bg
