/*
 * Puts the build settings into one text and shows or hides it on the stage. The text is built on
 * the first toggle and kept, so later toggles only add or detach the same field.
 */
#include "devtools/panel/settings_panel.h"

#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "devtools/panel/tool_text.h"
#include "runtime/network/url.h"

namespace bg {

namespace {

Text settingsText() {
  const BuildSettings& build = *AppSettings;
  Text text = "Enviroment: " + Environment::getState() + " App title: " + build.APP_TITLE +
              " App ver: " + build.APP_VERSION;
  text += "\nFB App ID: " + build.FB_APP_ID + " MV App ID: " + build.MV_APP_ID;
  text += "\nRoot URL: " + urlForLog(build.ROOT_URL);
  text += "\nService URL: " + urlForLog(build.SERVICE_URL);
  text += "\nError URL: " + urlForLog(build.ERROR_URL);
  text += "\nMirvo URL: " + urlForLog(build.MIRVO_URL);
  text += "\nMirvo share URL: " + urlForLog(build.MIRVO_SHARE_URL);
  return text;
}

}  // namespace

void SettingsPanel::toggle() {
  if (!field_) {
    field_ = makeToolText(settingsText());
    field_->setName("settingsPanel");
    field_->setSelectable(true);
  }
  // Having a parent is what counts as shown, so there is no separate flag that could disagree with
  // the display tree.
  if (field_->parent()) return field_->detach();
  stage_.lock()->add(field_);
}

}  // namespace bg
