/*
 * Adapts the shared friend picker to free gifts by giving the base class its labels, its
 * configuration section and its analytics. The base class decides when the tracking overrides run;
 * they only report and change no state of the popup. All callers of getInstance reach the popup
 * through the same static holder.
 */
#include "social/pickers/free_gifts_popup.h"

#include "app/edition/globals.h"
#include "app/services/tracking.h"
#include "config/static_config.h"

namespace bg {

namespace {
constexpr const char* PANEL = "Free Gift Panel";
}

Ref<FreeGiftsPopup> FreeGiftsPopup::getInstance() {
  static const PerWorld<FreeGiftsPopup> popup;
  return &*popup;
}

FreeGiftsPopup::FreeGiftsPopup()
    : BaseFreeGiftsAndInvitePopup({.popupName = "freeGiftsPopup",
                                   .sendLabel = "Send Gifts",
                                   .items = "gifts",
                                   .listsPlayers = true,
                                   .hasIcon = true}) {}

Value FreeGiftsPopup::configSection() const {
  return StaticConfig->config->freeGifts;
}

void FreeGiftsPopup::trackDisplay() {
  KontAgent::trackEvent(PANEL, "Display", "", 1);
}

// Sends two events per call: with 12 friends selected, the first has the value 1 and the second
// the value 12.
void FreeGiftsPopup::trackSend(std::size_t selected) {
  KontAgent::trackEvent(PANEL, "Send request", "", 1);
  KontAgent::trackEvent(PANEL, "invitation sent", "", static_cast<double>(selected));
}

void FreeGiftsPopup::trackDeselect() {
  KontAgent::trackEvent(PANEL, "deselect", "", 1);
}

void FreeGiftsPopup::trackSendingGift() {
  KontAgent::trackEvent("New Users", PANEL, "invitation sent", 1);
}

// For a friend the game server does not know, item.id() gives the empty text, and invitedUserId
// goes out empty.
void FreeGiftsPopup::trackSocialEvent(const FriendItem& item) {
  const Dict attributes{{"giftId", std::to_string(StaticConfig->config->curGiftId())},
                        {"userId", Globals->userId},
                        {"invitedUserId", item.id()}};
  service()->trackEvent("social", "Send gift", Globals->sendGiftSource, 1, attributes);
}

}  // namespace bg
