/*
 * Puts the options' texts and buttons on the art. The helper returns null for a hidden or missing
 * button, and the constructor goes by these nulls to centre a lone button, delay the close button
 * or move the text.
 */
#include "popups/notices/general_popup.h"

namespace bg {

GeneralPopup::GeneralPopup(const Ref<Container>& art, const GeneralPopupOptions& options)
    : Popup(art) {
  setText(options.texts);
  const Ref<Button> accept = button("accept_btn", options.withAccept, options.onAccept);
  const Ref<Button> cancel = button("cancel_btn", options.withCancel, options.onCancel);
  const Ref<Button> close = button("close_btn", options.withClose, options.onClose);
  if (accept) accept->setLabel(options.acceptLabel);
  if (cancel) cancel->setLabel(options.cancelLabel);
  if (accept && !cancel) accept->setX(-accept->width() / 2);
  if (cancel && !accept) cancel->setX(-cancel->width() / 2);
  // A delay has no effect without a close button. The button is wired already and only hidden
  // until the time is up.
  if (close && options.closeAfter > 0) {
    ui.hide("close_btn");
    ui.later(options.closeAfter, {this, [this] { ui.show("close_btn"); }});
  } else if (close && !accept && !cancel && ui.has("txt")) {
    const auto text = ui.get<TextField>("txt");
    // Centres the text on zero: a height of 80 gives y = -40.
    text->setY(-text->height() / 2);  // the art leaves room for a row of buttons
  }
}

/// Returns null when the button is hidden.
Ref<Button> GeneralPopup::button(std::string_view name, bool isWanted, const Callback<>& onClick) {
  if (!ui.has(name)) return nullptr;
  if (!isWanted && !onClick) {
    ui.hide(name);
    return nullptr;
  }
  const auto clickAndClose = [this, onClick] {
    onClick();
    removeMyself();
  };
  return ui.button(name, "Button", {this, clickAndClose});
}

}  // namespace bg
