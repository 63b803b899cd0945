/*
 * Shows and hides the art as the pointer enters and leaves the hit object; the art starts hidden.
 */
#include "popups/xp/tool_tip.h"

namespace bg {

ToolTip::ToolTip(const Ref<Container>& asset, const Ref<DisplayObject>& hit, const Text& titleStr,
                 const Text& bodyStr)
    : SpriteWrapper(asset), ui(asset) {
  asset->setVisible(false);
  // If the panel took the pointer, it could end the hover that shows it and flicker.
  setPointerEnabled(false);
  setChildrenEnabled(false);
  setTitle(titleStr);
  setBody(bodyStr);
  ui.on(hit, PointerEvent::OVER, {this, [this] { wrapped()->setVisible(true); }});
  ui.on(hit, PointerEvent::OUT, {this, [this] { wrapped()->setVisible(false); }});
}

void ToolTip::setTitle(const Text& title) {
  if (ui.has("title")) ui.text("title", title);
}

void ToolTip::setBody(const Text& body) {
  if (ui.has("body")) ui.text("body", body);
}

}  // namespace bg
