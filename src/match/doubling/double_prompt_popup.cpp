/*
 * Fills the doubling bubble with its title and reports a tap on its close button, leaving the
 * removal to its owner.
 */
#include "match/doubling/double_prompt_popup.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"

namespace bg {

DoublePromptPopup::DoublePromptPopup(Callback<> onClose)
    : onClose_(std::move(onClose)), ui(assets()->newDoublePrompt()) {
  add(ui.art());
  ui.text("title_txt", I18n::getVar("You're Leading!"));
  // Art without a close button is accepted; the bubble then goes only when its owner disposes of
  // it.
  if (!ui.has("close_btn")) return;
  ui.button("close_btn", "doublePromptPopup.closeBtn", {this, &DoublePromptPopup::close});
}

void DoublePromptPopup::dispose() {
  ui.dispose();
  detach();
}

void DoublePromptPopup::close() {
  KontAgent::trackEvent("Double", "prompt exit");
  onClose_();
}

}  // namespace bg
