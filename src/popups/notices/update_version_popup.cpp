/*
 * Opens the address set as "appUrl" when the button is pressed and leaves the popup up; with an
 * empty address the press does nothing.
 */
#include "popups/notices/update_version_popup.h"

#include "framework/t.h"
#include "runtime/art/art.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

namespace bg {

UpdateVersionPopup::UpdateVersionPopup() : Popup(Art::create("update_version_popup")) {}

void UpdateVersionPopup::init() {
  ui.button("update_btn", "updateVersionPopup.updateBtn", {this, &UpdateVersionPopup::update});
}

void UpdateVersionPopup::update() {
  const auto url = T::custom("appUrl").as<Text>();
  if (!url.empty()) World::current().device().open(url);
}

}  // namespace bg
