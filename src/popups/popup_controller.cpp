#include "popups/popup_controller.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "app/widgets/art_button.h"
#include "framework/records/from_json.h"
#include "popups/popup_event.h"
#include "runtime/display/pointer_event.h"

#include <cstdint>

namespace bg {

namespace {

constexpr std::int32_t LIMIT_MESSAGE_SEARCH = 30;

const PerWorld<Ref<PopupController>> controller;
const PerWorld<Logger> popupControllerLog{"PopupController", 100};

}  // namespace

void PopupController::create(const Ref<PopupManager>& manager) {
  *controller = make<PopupController>(manager);
  PopupQueue::setInstance(*controller);
}

const Ref<PopupController>& PopupController::getInstance() {
  return *controller;
}

PopupController::PopupController(const Ref<PopupManager>& manager) : manager_(manager) {
  App::addEventListener(AppEvent::ON_PLAY_JS, {this, &PopupController::postponeQueue});
  App::addEventListener(AppEvent::ON_COUPON, {this, &PopupController::gotCoupon});
  listenToPage();
}

void PopupController::listenToPage() {
  const auto offer = [this](const char* function, const char* type) {
    JavaScript::addCallback(function, {this, [this, type] { interrupt(type); }});
  };
  offer("showStoreMessage", PopupData::COINS_STORE);
  offer("showPremiumMessage", PopupData::PREMIUM);
  offer("showLikeMessage", PopupData::LIKE);
  JavaScript::addCallback("showInviteFriendsMessage", {this, &PopupController::inviteFriends});
  JavaScript::addCallback("showFreeGiftsMessage", {this, &PopupController::giveGifts});
}

void PopupController::inviteFriends() {
  interrupt(PopupData::INVITE_FRIENDS);
  Globals->sendGiftSource = "tab";
}

void PopupController::giveGifts() {
  interrupt(PopupData::FREE_GIFTS);
  KontAgent::trackEvent("Free Gift Tab", "clicks", "", 1);
}

/// Stops the queue first, so that closing the current popup does not open the next.
void PopupController::interrupt(const Text& type) {
  stopQueue();
  show({type});
  goOnWhenClosed();
}

/// Another coupon takes the place of the one that shows.
void PopupController::gotCoupon() {
  const Ref<Popup> current = manager_->getCurrentPopup();
  const bool showsCoupon = current && current->type == PopupData::COUPON;
  if (showsCoupon && shownCoupon_ == Globals->coupon()) return;
  if (queueEnabled() && !showsCoupon) return add({PopupData::COUPON}, {});
  if (!showsCoupon) requeueUnused();
  play({PopupData::COUPON});
  goOnWhenClosed();
}

void PopupController::yieldToInvitation() {
  service()->listen(BGLoaderEvent::INVITATION_RECIEVED, {this, &PopupController::gotInvitation});
}

/// The lobby shows the notice, and asks again for what was answered before it opened.
void PopupController::gotInvitation(const BGLoaderEvent& result) {
  if (Screens::currentStateIs(Screens::LOAD)) return;
  service()->unlisten(BGLoaderEvent::INVITATION_RECIEVED, {this, &PopupController::gotInvitation});
  if (!fromJson<bool>(result.data["invitor"])) return;
  postponeQueue();
}

void PopupController::add(const PopupData& popup, const QueueOptions& options) {
  const auto [purge, isHighPriority] = options;
  PopupData data = popup;
  if (data.message) data.type = PopupData::WRAPPER;
  popupControllerLog->log("add ", data.type, ", purge=", purge,
                          ", isHighPriority=", isHighPriority);
  if (purge) return showAtOnce(data);
  // A saved queue keeps others out until the next lobby, but not the sign-in that a guest taps for.
  if (model_->hasData(data.type) || (model_->savedQueueEnabled() && !isHighPriority)) return;
  model_->add(data, isHighPriority);
  if (manager_->isShowing() || manager_->isReplacing()) return goOnWhenClosed();
  playQueue();
}

/// In the lobby the others follow when it closes; elsewhere they would cover another screen. On the
/// loading screen the queue is the next lobby's.
void PopupController::showAtOnce(const PopupData& popup) {
  if (!Screens::currentStateIs(Screens::LOBBY)) {
    stopQueue();
    if (!Screens::currentStateIs(Screens::LOAD)) model_->clearQueue();
    manager_->clear();
    return show(popup);
  }
  requeueUnused();
  model_->drop(popup);
  stopQueue();
  manager_->clear();
  show(popup);
  goOnWhenClosed();
  playQueue();
}

/// What the queue is showing comes again first, after the popup that replaces it. The coins store
/// does not: it has a button in the lobby.
void PopupController::requeueUnused() {
  const std::optional<PopupData> replaced = unusedPopup();
  if (replaced && replaced->type != PopupData::COINS_STORE) model_->add(*replaced, true);
}

void PopupController::playQueue() {
  if (manager_->isShowing() || manager_->isReplacing()) return;
  if (!queueEnabled()) return stopQueue();
  goOnWhenClosed();
  std::optional<PopupData> next = takeNext();
  while (next && !play(*next)) next = takeNext();
}

void PopupController::stopQueue() {
  manager_->unlisten(PopupEvent::ON_CLOSED, {this, &PopupController::playQueue});
}

void PopupController::goOnWhenClosed() {
  manager_->listen(PopupEvent::ON_CLOSED, {this, &PopupController::playQueue});
}

void PopupController::purgeAllQueue() {
  model_->clearQueue();
  manager_->clear();
}

void PopupController::saveQueue() {
  model_->saveQueue(unusedPopup());
}

void PopupController::postponeQueue() {
  saveQueue();
  purgeAllQueue();
}

void PopupController::loadQueue() {
  model_->loadQueue();
  if (queueEnabled() && manager_->isShowing()) goOnWhenClosed();
}

/// What the queue is showing, unless the player has already used it.
std::optional<PopupData> PopupController::unusedPopup() const {
  const Ref<Popup> current = manager_->getCurrentPopup();
  if (!current || current != unused_.popup.lock()) return std::nullopt;
  return unused_.entry;
}

/// Skips entries that still wait for the server's answer, and those without a maker.
std::optional<PopupData> PopupController::takeNext() {
  for (std::int32_t taken = 0; taken < LIMIT_MESSAGE_SEARCH; ++taken) {
    std::optional<PopupData> next = model_->shiftMessageData();
    if (!next || next->callback) continue;
    if (canOpen(*next)) return next;
    popupControllerLog->warn("skipped ", next->type, ": no maker for this type");
  }
  return std::nullopt;
}

/// Shows a popup that comes by itself, unless its maker has nothing to show.
bool PopupController::play(const PopupData& entry) {
  const Ref<Popup> popup = makePopup(entry);
  if (!popup) return false;
  popup->listen(PointerEvent::DOWN, {this, &PopupController::popupPressed});
  unused_ = {popup, entry};
  manager_->showPopup(popup, {.background = true});
  return true;
}

/// A press beside the buttons has no effect, such as one that was meant for the lobby while the
/// popup still loads.
void PopupController::popupPressed(const PointerEvent& press) {
  if (press.target().is<ArtButton>()) unused_ = {};
}

void PopupController::show(const PopupData& entry) {
  manager_->showPopup(makePopup(entry), {.background = true});
}

/// Null if the type has no maker or the maker returns null.
Ref<Popup> PopupController::makePopup(const PopupData& data) {
  if (data.callback) return nullptr;
  const Value& source = data.data["purchaseSource"];
  if (data.type == PopupData::COINS_STORE && !source.isNull()) {
    Globals->purchaseSource = source.as<Text>();
  }
  if (data.type == PopupData::COUPON) shownCoupon_ = Globals->coupon();
  const Ref<Popup> popup = open(data).as<Popup>();
  if (popup) popup->type = data.type;
  return popup;
}

}  // namespace bg
