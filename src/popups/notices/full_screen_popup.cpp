/*
 * Leads both ways on, the button and a click on the background, to proceed(), which runs the
 * callback and then closes the popup.
 */
#include "popups/notices/full_screen_popup.h"

#include "app/display/display.h"
#include "app/helpers/i18n.h"
#include "app/services/kont_agent.h"
#include "runtime/art/art.h"

namespace bg {

FullScreenPopup::FullScreenPopup(Callback<> onClose)
    : Popup(Art::create("full_screen_popup")), onClose_(std::move(onClose)) {
  KontAgent::trackEvent("Full screen prompt", "Display");
}

void FullScreenPopup::init() {
  ui.text("title", I18n::getVar("READY?"));
  ui.text("txt1", I18n::getVar("Click anywhere to begin..."));
  ui.button("accept_btn", "fullscreenPopup.acceptBtn", I18n::getVar("PLAY FULLSCREEN"),
            {this, &FullScreenPopup::accept});
}

void FullScreenPopup::accept() {
  // Comes first, while the click is being handled, since browsers grant full screen only in answer
  // to a user's action.
  Display::fullScreen();
  proceed();
  KontAgent::trackEvent("Full screen prompt", "Click");
}

void FullScreenPopup::proceed() {
  const Ref<Popup> self = this;  // the callback may replace this popup
  onClose_();
  removeMyself();
}

}  // namespace bg
