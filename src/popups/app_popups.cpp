/*
 * Builds the app-wide popups and sends each to one of three managers, one for each layer. The
 * constructor gives the messages manager to the PopupController, and the connection popup reaches
 * the player through the PopupQueue. The purchase, idle and error popups skip the queue and open
 * directly on their managers, the last two on the same one.
 */
#include "popups/app_popups.h"

#include "app/debug/test_unit.h"
#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "popups/popup_controller.h"

namespace bg {

namespace {

const PerWorld<Ref<AppPopups>> popups;

}  // namespace

Ref<AppPopups> AppPopups::create(const Layers& layers, const Callback<>& backToLobby) {
  // A second call replaces the stored instance, so instance() returns the newest one.
  return *popups = make<AppPopups>(layers, backToLobby);
}

const Ref<AppPopups>& AppPopups::instance() {
  return *popups;
}

AppPopups::AppPopups(const Layers& layers, const Callback<>& backToLobby)
    : msm_(make<PopupManager>(layers.messages)),
      purchasePopupManager_(make<PopupManager>(layers.purchase)),
      oopsPopupManager_(make<PopupManager>(layers.oops)),
      backToLobby_(backToLobby) {
  // The controller gets the same manager that msm() returns, so queued popups and those shown
  // through msm() share one layer.
  PopupController::create(msm_);
}

void AppPopups::showConnectionPopup(const Callback<>& retry) {
  if (TestUnit::isActive(TestUnitsEnum::DISABLE_NO_CON_POPUP)) return;
  const auto popup = make<GeneralPopup>(
      assets()->newGeneralPopup(),
      GeneralPopupOptions{.texts = {{"txt", I18n::getVar("No Internet connection")}},
                          .onAccept = retry,
                          .acceptLabel = "Retry"});
  // The type is set on the popup itself, since addMessage() takes the popup inside a message and
  // gets no type among its options.
  popup->type = PopupType::NO_INTERNET_CONNECTION;
  PopupQueue::addMessage({.message = popup}, {.purge = true, .isHighPriority = true});
}

void AppPopups::showPurchaseCompleteMessage(bool success) {
  const GeneralPopupOptions succeeded{
      .texts = {{"title", "YOU ARE RICH!"},
                {"txt1", "PAYMENT SUCCESSFUL!"},
                {"txt2", "Your purchase will be added in a few seconds..."}},
      .withAccept = true,
      .withClose = true,
      .acceptLabel = "AWESOME!"};
  const GeneralPopupOptions failed{
      .texts = {{"title", "Oops!"},
                {"txt1", "PAYMENT UNSUCCESSFUL"},
                {"txt2", "We're sorry, the purchase failed, please try again!"}},
      .withAccept = true,
      .withClose = true,
      .acceptLabel = "CLOSE"};
  // Both outcomes use the same art; the frame label, the texts and the type must all follow
  // `success` together.
  const Ref<Clip> art = assets()->newPurchasePopup();
  art->stopAt(success ? "paid" : "not_paid");
  const auto popup = make<GeneralPopup>(art, success ? succeeded : failed);
  const Text type = success ? PopupType::PURCHASE_SUCCESS : PopupType::PURCHASE_FAIL;
  purchasePopupManager_->showPopup(popup, {.background = true, .tween = true, .type = type});
}

void AppPopups::showIdlePopup() {
  const Callback<> reload{this, [] {
                            KontAgent::trackEvent("IdlePopup", "Click");
                            Shell::instance()->reloadApp();
                          }};
  // The close button exists only in a local run; elsewhere the popup offers just Reload, because
  // the session behind it has ended.
  oopsPopupManager_->showGeneralPopup(
      {.texts = {{"txt", "Session expired\nPlease reload the page"}},
       .onAccept = reload,
       .withClose = Environment::isLocal(),
       .acceptLabel = "Reload"},
      {.background = true, .type = PopupType::IDLE});
  KontAgent::trackEvent("IdlePopup", "Display");
}

void AppPopups::showOopsError(std::int32_t reportId, bool needsReload) {
  Display::exitFullScreen();
  const std::string advice = needsReload ? "Please refresh or try on later\n" : "";
  // For report 42 the text ends in "(id:42)" on a line of its own; the advice brings its own line
  // break, so leaving it out leaves no blank line.
  const std::string message =
      "Oops an error occured.\n" + advice + "(id:" + std::to_string(reportId) + ")";
  // needsReload decides the advice, the label and the action together: either Reload starts the
  // app again, or Back runs the callback that create() was given.
  const auto popup = make<GeneralPopup>(
      assets()->newErrorPopup(),
      GeneralPopupOptions{
          .texts = {{"title", "Oops"}, {"txt", message}},
          .onAccept = needsReload ? Callback<>(Shell::instance(), &Shell::reloadApp) : backToLobby_,
          .withAccept = true,
          .withClose = Environment::isLocal(),
          .acceptLabel = needsReload ? "Reload" : "Back"});
  popup->getField("txt")->setSelectable(true);  // so that players can copy the id
  // Without a shade the player can go on where the screen below still works.
  oopsPopupManager_->showPopup(popup, {.type = PopupType::OOPS});
  KontAgent::trackEvent("Oops Error");
}

void AppPopups::clear() {
  // The queue plays on the messages layer, so it is stopped before that layer is emptied.
  PopupController::getInstance()->stopQueue();
  msm_->clear();
  oopsPopupManager_->clear();
  purchasePopupManager_->clear();
}

}  // namespace bg
