/*
 * Shows the warning with a support address that can be clicked, and on phones swaps in the common
 * close button. The swap happens in the constructor because init() finds the button by its name
 * and attaches the click to whichever one is there.
 */
#include "popups/notices/hacker_warning_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "runtime/data/letter_case.h"
#include "runtime/device/device.h"
#include "runtime/display/text/text_event.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

constexpr const char* WARNING =
    "Our system has spotted a pattern of game manipulation on your behalf. This is a warning "
    "notice - if you are found to be cheating or using hacks or modifications in any form, you "
    "will be permanently banned from the game. If you think you have wrongly received this message "
    "please contact our support team at";

/// Puts the common close button where the art has its own, at the same size.
void replaceCloseButton(const Controls& ui) {
  const Ref<Container> old = ui.get("close_btn");
  const Rect place = old->bounds();
  const Ref<Clip> common = assets()->closeBtn();
  common->setScale(place.width / common->width());
  // Measured after scaling, since the position below depends on the final size.
  const Rect size = common->bounds();
  common->setName("close_btn");
  // Lines up the centres, wherever the new art has its origin. With the old button from 100 to 140
  // and the new one's bounds from -20 to 20, x = 100 + 20 + 20 - 20 = 120, which covers 100 to 140
  // again. The next line lines up the top edges.
  common->setX(place.x + place.width / 2 - size.x - size.width / 2);
  common->setY(place.y - size.y);
  ui.art()->remove(old);
  ui.art()->add(common);
}

}  // namespace

HackerWarningPopup::HackerWarningPopup() : Popup(assets()->newHackerWarningPopup()) {
  if (Environment::isPhone()) replaceCloseButton(ui);
}

void HackerWarningPopup::init() {
  ui.text("txt_title", upperCase(I18n::getVar("Warning")) + "!");
  const auto message = ui.get<TextField>("txt_message");
  message->setLinkFormat({.colour = 0x000000});
  // An "event:" link raises TextEvent::LINK instead of opening an address. The listener below
  // takes no argument, so the name after the colon is not read.
  message->setStyledText(I18n::getVar(WARNING) + R"( <a href="event:myEvent">)" +
                         Globals->SUPPORT_MAIL + "</a>");
  ui.on(message, TextEvent::LINK, {this, &HackerWarningPopup::writeToSupport});
  ui.button("close_btn", "Button", {this, &Popup::removeMyself});
}

void HackerWarningPopup::writeToSupport() {
  World::current().device().open("mailto:" + Globals->SUPPORT_MAIL + "?subject=&body=");
}

}  // namespace bg
