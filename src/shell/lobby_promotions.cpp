/*
 * Decides what a newly shown lobby offers without being asked. The constructor loads the popup
 * queue, lets the single offers join or start, and plays the queue at the end. Follow-up notices
 * come later, when the sign-up popup or a slot is closed; guests get theirs at once. What may
 * happen once per run is kept in `offers`, which outlives the lobby, while the rating and slot
 * flags belong to one showing. Clicks on the action buttons of popups arrive through the stage and
 * are sorted by type.
 */
#include "shell/lobby_promotions.h"

#include "app/app.h"
#include "app/debug/test_unit.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "lobby/view/lobby_view.h"
#include "popups/popup_controller.h"
#include "popups/popup_event.h"
#include "popups/promotions/announcement_popup.h"
#include "popups/promotions/deserve_coins_popup.h"
#include "popups/promotions/rate_us_flow.h"
#include "popups/promotions/register_email_popup.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"
#include "shell/state_lobby.h"
#include "social/invitations/play_with_friends_popup.h"
#include "store/items/store.h"
#include "store/items/store_container.h"

#include <utility>

namespace bg {

namespace {

constexpr double STORE_DELAY_SECONDS = 2;

/// What holds for the whole run.
struct Offers {
  bool wasEmailShown = false;
  // Set by the service's answer and used up by the next follow-up.
  bool isDeserveEnabled = false;
  bool wasDeserveShown = false;
};
const PerWorld<Offers> offers;

}  // namespace

LobbyPromotions::LobbyPromotions(const Ref<StateLobby>& lobby)
    : lobby_(lobby),
      rateUs_(ui.own(
          make<RateUsFlow>(lobby->view()->layers().rateUs, [this] { return isLobbyBusy(); }))) {
  ui.onApp(AppEvent::OPEN_SLOT, {this, [this] { isSlotShowing_ = true; }});
  ui.onApp(AppEvent::CLOSE_SLOT, {this, &LobbyPromotions::slotClosed});
  ui.on(&World::current().stage(), PopupEvent::ON_ACTION_BUTTON_CLICKED,
        {this, &LobbyPromotions::actionClicked});

  // First, because a saved queue takes no further popups. It waits for the end of a match that the
  // lobby has begun by itself.
  if (!lobby->isSearching()) PopupController::getInstance()->loadQueue();
  // Ahead of `playQueue`, so that the sign-up can still be part of what is played.
  offerEmailRegistration();
  if (Globals->isGuest) showFollowUp();
  const auto [showings, signedInShowings] = *StateLobby::counters;
  // A signed-in player needs a second showing on both counters: 2 and 2 will do, 2 and 1 will not.
  // A guest qualifies from the first showing, but nobody does before the first match.
  isRatingWanted_ = !StaticConfig->isUserFirstMatch() &&
                    ((showings > 1 && signedInShowings > 1) || Globals->isGuest);
  if (Environment::isWeb()) askForDeservedCoins();
  if (showings == 1 && !Environment::isLocal()) openStoreIfPageWants();
  PopupController::getInstance()->playQueue();
}

LobbyPromotions::~LobbyPromotions() = default;

void LobbyPromotions::offerEmailRegistration() {
  const Value& vip = StaticConfig->config->user_info.vip;
  if (!fromJson<bool>(vip["show"]) || Environment::isPhone()) return;
  // The sign-up waits for the second lobby showing that this counter has counted.
  if (StateLobby::counters->showLobbyCounterAuth < 2) return;
  if (TestUnit::isActive(TestUnitsEnum::DISABLE_POPUPS)) return;
  if (PopupsModel::getInstance()->hasData(PopupData::VIP_REGISTER)) return;  // the queue brings it
  // Checked last, because it also uses up the run's one offer. A showing that fails an earlier
  // condition leaves the offer for a later one.
  if (std::exchange(offers->wasEmailShown, true)) return;
  const Callback<> onClose{this, &LobbyPromotions::showFollowUp};
  PopupQueue::addMessage({.message = make<RegisterEmailPopup>(fromJson<Text>(vip["bg"]), onClose)});
}

void LobbyPromotions::askForDeservedCoins() {
  // Captures nothing of the lobby and writes to the run's state. The answer opens no popup by
  // itself; it waits for the next `showFollowUp`.
  const auto answered = [](const BGLoaderEvent& result) {
    offers->isDeserveEnabled = fromJson<bool>(result.data["show"]);
  };
  ui.onService(BGLoaderEvent::DESERVE_COINS_ENABLED, {this, answered});
  service()->checkDeserveCoins();
}

void LobbyPromotions::openStoreIfPageWants() {
  const Value settings = JavaScript::call("qdr.backgammon.store.getConfig");
  if (!fromJson<bool>(settings["autoOpen"])) return;
  const auto category = fromJson<Text>(settings["autoOpenCategory"]);
  // The category is captured by value, since the page's settings are gone when the delay ends.
  ui.later(STORE_DELAY_SECONDS,
           {this, [category] { StoreContainer::INSTANCE()->openOn(category); }});
}

void LobbyPromotions::showFollowUp() {
  // The first exchange uses up the service's permission in any case; the second runs only if there
  // was one. So the first permission shows the popup, and a second one in the same run is cleared
  // and falls through to the rating.
  if (std::exchange(offers->isDeserveEnabled, false) &&
      !std::exchange(offers->wasDeserveShown, true)) {
    lobby_.lock()->view()->msm()->showPopup(make<DeserveCoinsPopup>(),
                                            {.background = true, .tween = true});
    return;
  }
  if (!Environment::isMobile()) return;
  const bool hasRated = fromJson<bool>(StaticConfig->config->promotion["rate_popup"]["rated"]);
  if (std::exchange(isRatingWanted_, false) || !hasRated) rateUs_->ask();
}

// Handed to the RateUsFlow as its test for a bad moment: a match is being sought, something covers
// the lobby, or the tutorial is showing.
bool LobbyPromotions::isLobbyBusy() const {
  const Ref<StateLobby> lobby = lobby_.lock();
  return lobby->isSearching() || lobby->view()->isCovered() || Tutorial::INSTANCE->isShowing();
}

void LobbyPromotions::slotClosed() {
  // Counts only a slot whose opening this object has seen, and clears the flag, so that a repeated
  // close event brings no second notice.
  if (std::exchange(isSlotShowing_, false)) showFollowUp();
}

void LobbyPromotions::actionClicked(const PopupEvent& event) {
  const auto type = fromJson<Text>(event.data["type"]);
  // Some actions carry no id; they get -1, which is passed on as it is.
  const auto id = event.data["id"].isNull() ? -1 : fromJson<std::int32_t>(event.data["id"]);
  if (type == AnnouncementPopup::PLAY_WITH_FRIENDS_TYPE) {
    // What the click opens takes the place of the remaining popups, so the queue is put off first.
    // The gift and store actions leave it running.
    PopupController::getInstance()->postponeQueue();
    lobby_.lock()->view()->msm()->showPopup(make<PlayWithFriendsPopup>(), {.background = true});
  } else if (type == AnnouncementPopup::FREE_GIFTS_TYPE) {
    App::sendMultipleGifts();
  } else if (type == AnnouncementPopup::PLAY_NOW_TYPE) {
    PopupController::getInstance()->postponeQueue();
    lobby_.lock()->chooseLocation(id);
  } else if (type == AnnouncementPopup::GET_IT_NOW_TYPE) {
    Store::INSTANCE()->getItNow(id);
  } else if (type == AnnouncementPopup::BUY_IT_NOW_TYPE) {
    Store::INSTANCE()->buyItNow(id);
  }
}

}  // namespace bg
