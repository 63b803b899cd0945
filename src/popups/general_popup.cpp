/*
 * Puts the options' texts on the art and wires up to three buttons. The helper returns null for a
 * button that the art lacks or nobody wants, and the constructor goes by these nulls when it sets
 * labels and positions.
 */
#include "popups/general_popup.h"

#include "app/helpers/utils.h"
#include "app/widgets/button.h"

namespace bg {

GeneralPopup::GeneralPopup(const Ref<Container>& art, const GeneralPopupOptions& options)
    : Popup(art) {
  setText(options.texts);
  accept_ = button("accept_btn", options.withAccept, options.onAccept);
  cancel_ = button("cancel_btn", options.withCancel, options.onCancel);
  close_ = button("close_btn", options.withClose, options.onClose);
  if (accept_) accept_->setLabel(options.acceptLabel);
  if (cancel_) cancel_->setLabel(options.cancelLabel);
  // A lone button moves to the middle: one 120 wide gets x = -60.
  if (accept_ && !cancel_) accept_->setX(-accept_->width() / 2);
  if (cancel_ && !accept_) cancel_->setX(-cancel_->width() / 2);
}

/// Null when it does not show.
Ref<Button> GeneralPopup::button(std::string_view name, bool isWanted, const Callback<>& onClick) {
  const Ref<Clip> art = asset()->child<Clip>(name);
  if (!art) return nullptr;
  if (!isWanted && !onClick) {
    art->setVisible(false);
    return nullptr;
  }
  auto button = make<Button>(art);
  button->listen(PointerEvent::CLICK, {this, [this, onClick] {
                                         onClick();
                                         removeMyself();
                                       }});
  return button;
}

// The buttons are made without `ui`, so the base class does not dispose of them and it is done
// here.
void GeneralPopup::dispose() {
  Popup::dispose();
  Utils::disposeAll(accept_, cancel_, close_);
  accept_ = cancel_ = close_ = nullptr;
  data = nullptr;
}

}  // namespace bg
