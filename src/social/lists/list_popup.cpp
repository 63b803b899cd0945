/*
 * Switches a popup between its loading icon and its art. showLoading() starts a wait that removes
 * the popup unless showLoaded() ends it in time.
 */
#include "social/lists/list_popup.h"

#include "app/helpers/static_gui.h"
#include "app/services/factory.h"

#include <utility>

namespace bg {

void ListPopup::showLoading() {
  asset()->setVisible(false);
  loadingIcon_ = assets()->newLoadingIcon();
  add(loadingIcon_);
  awaitAnswer();
}

void ListPopup::showLoaded() {
  ui.answer().end();
  StaticGUI::safeRemoveChild(std::exchange(loadingIcon_, nullptr));
  asset()->setVisible(true);
}

void ListPopup::awaitAnswer() {
  ui.answer().begin({this, &Popup::removeMyself});
}

Ref<Promise> ListPopup::promise(const Promise::Answer& onSuccess) {
  return Promise::addPromise(this, onSuccess, {this, &Popup::removeMyself});
}

void ListPopup::dispose() {
  // Promises go first, so that no answer reaches the popup while it is taken apart.
  Promise::cleanPromises(this);
  StaticGUI::safeRemoveChild(std::exchange(loadingIcon_, nullptr));
  Popup::dispose();
}

}  // namespace bg
