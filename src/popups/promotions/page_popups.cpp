/*
 * Both popups leave the real work to the hosting page: one stays until the page calls
 * closeLikeMessage, the other calls the page once and goes.
 */
#include "popups/promotions/page_popups.h"

#include "app/services/factory.h"
#include "app/services/java_script.h"

namespace bg {

Ref<LikePopup> LikePopup::getInstance() {
  static const PerWorld<LikePopup> popup;
  return &*popup;
}

LikePopup::LikePopup() : Popup(make<Container>()) {}

void LikePopup::init() {
  if (!JavaScript::available()) return removeMyself();  // only a page can close it
  // Registered before the form is requested, so the page can close it however soon it answers.
  JavaScript::addCallback("closeLikeMessage", {this, &Popup::removeMyself});
  JavaScript::call("qdr.backgammon.ui.forms.likePopup.show");
}

EmailPopup::EmailPopup() : Popup(assets()->newEmailPopup()) {}

void EmailPopup::init() {
  ui.button("items_btn", "emailPopup.itemsBtn", {this, &EmailPopup::subscribe});
  ui.button("close_btn", "emailPopup.closeBtn", {this, &Popup::removeMyself});
}

void EmailPopup::subscribe() {
  JavaScript::call("qdr.backgammon.backgammonRssClick");
  removeMyself();
}

}  // namespace bg
