/*
 * Creates the app's popup managers and returns them to idle. reset() works on what start() has
 * created, so start() has to run first; both leave the PopupController yielded to an invitation.
 */
#include "popups/setup.h"

#include "app/display/layers.h"
#include "app/display/modal.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "popups/app_popups.h"
#include "popups/popup_controller.h"
#include "popups/tutorial/tutorial.h"

namespace bg::PopupsSetup {

void start() {
  Modal::create(Layers::get(Layers::MODAL), assets()->newLoadingIcon());
  AppPopups::create(
      {Layers::get(Layers::MESSAGES), Layers::get(Layers::PURCHASE), Layers::get(Layers::OOPS)},
      {Shell::instance(), &Shell::backToLobby});
  PopupController::getInstance()->yieldToInvitation();
}

void reset() {
  AppPopups::instance()->clear();
  PopupController::getInstance()->yieldToInvitation();
  Tutorial::INSTANCE->hide();  // its screen would note it as seen, without a session
}

}  // namespace bg::PopupsSetup
