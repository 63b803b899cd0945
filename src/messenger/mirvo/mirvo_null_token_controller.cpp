/*
 * Answers a NULL_TOKEN event with an error popup. postConstruct() subscribes showPopup() to the
 * injected dispatcher, and each such event then opens the popup and records a tracking event.
 */
#include "messenger/mirvo/mirvo_null_token_controller.h"

#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "messenger/mirvo/mirvo_event.h"
#include "popups/app_popups.h"
#include "popups/notices/general_popup.h"
#include "runtime/inject/inject.h"

namespace bg {

void MirvoNullTokenController::postConstruct() {
  Inject<EventDispatcher>()->listen(MirvoEvent::NULL_TOKEN,
                                    {this, &MirvoNullTokenController::showPopup});
}

void MirvoNullTokenController::showPopup() {
  // The close button appears in a local environment only; elsewhere the player can leave through
  // "Ok" alone.
  const GeneralPopupOptions options{
      .texts = {{"title", "Oops"},
                {"txt", "Oops an error occured. \nCant login with mirvo! Please try login again!"}},
      .withAccept = true,
      .withClose = Environment::isLocal(),
      .acceptLabel = "Ok"};
  AppPopups::instance()->oopsPopupManager()->showPopup(
      make<GeneralPopup>(assets()->newErrorPopup(), options),
      {.type = PopupType::MIRVO_LOGIN_FAIL});
  KontAgent::trackEvent("Oops Error", "NULL token from Mirvo");
}

}  // namespace bg
