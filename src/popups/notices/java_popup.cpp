#include "popups/notices/java_popup.h"

#include "app/app_event.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "framework/logs/logger.h"
#include "popups/app_popups.h"
#include "popups/game_screen.h"
#include "popups/popup_event.h"

namespace bg {

namespace {

const PerWorld<Logger> javaPopupLog{"JavaPopup", 100};

}  // namespace

JavaPopup::JavaPopup(std::int32_t messageId, EnumMessage message, Record replacement)
    : Popup(assets()->newJavaPopup()),
      message_id(messageId),
      data(message),
      replacement_(std::move(replacement)) {}

void JavaPopup::init() {
  javaPopupLog->info("message_id=", message_id, ", message=", data);
  ui.text("title", I18n::getVar("Attention"));
  ui.text("txt", I18n::getVar(data.getText(replacement_)));
  ui.button("close_btn", "javaPopup.closeBtn", {this, &Popup::removeMyself});
  ui.button("reload_btn", "javaPopup.reloadBtn", "Reload", {Shell::instance(), &Shell::reloadApp});
  ui.show("close_btn", data.canBeClosed());
  ui.show("reload_btn", offersReload());

  const Controls::Listener update{this, &JavaPopup::hideUnderAppMessage};
  ui.onApp(AppEvent::POPUP_OPENED, update);
  ui.on(AppPopups::instance()->msm(), PopupEvent::ON_CLOSED, update);
  hideUnderAppMessage();
}

/// The app's messages, such as "No Internet connection", show on top and would not cover it.
void JavaPopup::hideUnderAppMessage() {
  setVisible(!AppPopups::instance()->msm()->isShowing());
}

/// A lost link mostly comes back by itself, and a reload would give up the match, or a rematch that
/// has just been agreed. If the link stays away, the notice of the closed connection follows.
bool JavaPopup::offersReload() const {
  if (data == EnumMessage::ConnectionLost) {
    return Environment::isAndroidDevice() && !GameScreen::current();
  }
  return data == EnumMessage::ConnectionClosed || data == EnumMessage::CouldNotConnect;
}

}  // namespace bg
