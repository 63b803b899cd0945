/*
 * Holds one event bus per world and offers a few actions that any part of the app can start. The
 * static event calls pass straight to that bus. The actions choose by environment and sign-in
 * between the popup queue, the social service and the login popup.
 */
#include "app/app.h"

#include "app/display/display.h"
#include "app/display/modal.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "runtime/core/per_world.h"

namespace bg {

namespace {
const PerWorld<EventDispatcher> theBus;
}

void App::dispatchEvent(std::string_view type, const Value& data) {
  // The type is copied into the event, so the caller's view has to last only for this call.
  theBus->dispatch(AppEvent(std::string(type), data));
}

void App::addEventListener(std::string_view type, const Listener& listener) {
  theBus->listen(type, listener);
}

void App::removeEventListener(std::string_view type, const Listener& listener) {
  theBus->unlisten(type, listener);
}

bool App::hasEventListener(std::string_view type) {
  return theBus->hasListeners(type);
}

bool App::hasEventListener(std::string_view type, const Listener& listener) {
  return theBus->hasListener(type, listener);
}

// This is the dispatcher behind the static calls, so a listener added through it also hears
// App::dispatchEvent.
Ref<EventDispatcher> App::bus() {
  return &*theBus;
}

void App::openCoinsStore() {
  if (Environment::getState() != Environment::MOBILE_DEV) Display::exitFullScreen();
  PopupQueue::addMessage({PopupData::COINS_STORE}, {.purge = true});
}

void App::sendMultipleGifts(const Text& messageType) {
  // Tested before the environment, so a guest gets the login popup everywhere and this method
  // leaves full screen alone.
  if (Globals->isGuest) return Shell::instance()->openLoginPopup();
  if (Environment::isWeb()) Display::exitFullScreen();
  if (Environment::isMirvo() || Environment::isWebOrLocal()) {
    PopupQueue::addMessage({PopupData::FREE_GIFTS}, {.purge = true});
  } else {  // a phone without the messenger knows no friends, so nothing happens
    Factory::getInstance()->getSocial()->sendMultipleGifts(messageType);
  }
}

void App::showModal(bool withLoader) {
  Modal::show(withLoader);
}

void App::hideModal() {
  Modal::hide();
}

void App::trackFacebookAppEvent(std::string_view, double) {}

void App::trackFacebookPurchase() {}

}  // namespace bg
