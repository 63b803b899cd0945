/*
 * Fills one row of the received-gift list and handles its button. The art is set up in init(),
 * where the picture is placed relative to the finished button. A tap runs collect(), which accepts
 * the gift, sends one back by the way the platform needs, and finally reports both through
 * track().
 */
#include "social/gifts/collect_gifts_list_item.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/tracking.h"
#include "app/widgets/image.h"
#include "framework/records/from_json.h"
#include "social/lists/names.h"

namespace bg {

namespace {

constexpr std::size_t NAME_LIMIT = 17;
constexpr double GIFT_SIZE = 32;
// Measured from the button's left edge to the picture's centre, and used only in the large layout.
constexpr double GIFT_TO_BUTTON = 45;

bool isLarge() {
  return Environment::isMirvo() || Environment::isPhone();
}

}  // namespace

void CollectGiftsListItem::init() {
  stripe(position_);
  ui.text("user_name", Names::shorten(gift_.fbName, NAME_LIMIT));
  ui.text("gift_str", I18n::getVar("sent you gift"));
  ui.avatar("user_avatar", Environment::isMobile() ? 78 : 52, gift_.fbPicture);
  addGiftPicture(*ui.button("collect_btn", "collectGiftsListItem.collectBtn",
                            I18n::getVar("Collect & send"),
                            {this, &CollectGiftsListItem::collect}));
}

void CollectGiftsListItem::addGiftPicture(const DisplayObject& button) {
  const auto picture = make<Image>(
      gift_.image, Image::Options{.center = true, .width = GIFT_SIZE, .height = GIFT_SIZE});
  // The 32-unit picture becomes 64 wide in the large layout and 48 elsewhere. With its centre 45
  // left of the button, the large one ends 13 units short of it (45 - 32).
  picture->setScale(isLarge() ? 2 : 1.5);
  picture->moveTo(isLarge() ? button.bounds().x - GIFT_TO_BUTTON : asset()->width() / 2,
                  asset()->height() / 2);
  asset()->add(picture);
}

void CollectGiftsListItem::collect() {
  // Disabled before the requests go out, so that a second tap cannot accept the gift and send one
  // back again.
  ui.get<Button>("collect_btn")->setEnabled(false);
  service()->acceptGift(gift_.id, gift_.senderSiteId);
  if (Environment::isMirvo()) {
    service()->sendGiftToUsers({gift_.senderSiteId});
    social()->sendGift(gift_.senderSiteId);
  } else {
    social()->sentGiftToFriend(fromJson<Text>(gift_.id), gift_.senderSiteId,
                               fromJson<Text>(gift_.itemId));
  }
  track();
}

void CollectGiftsListItem::track() const {
  const bool isCoins = gift_.isCoins();
  if (Environment::isMobile()) {
    KontAgent::trackEvent("Collect", "CollectGift",
                          (isCoins ? "Coins " : "StoreItem ") + std::to_string(gift_.amount));
    KontAgent::trackEvent(isCoins ? "SendGift" : "SendVirtualGift", "SendBack");
  } else {
    // The null test comes first, so a null id is never converted. A null id or 0 and above counts
    // as an item, while -1 is reported as "SendGift".
    const bool isItem = gift_.itemId.isNull() || fromJson<double>(gift_.itemId) >= 0;
    KontAgent::trackEvent("CollectGift", "Collect", isCoins ? Text("Coins") : gift_.name);
    KontAgent::trackInviteSent(isItem ? "SendVirtualGift" : "SendGift", "SendBack",
                               gift_.senderSiteId, fromJson<Text>(gift_.id));
  }
  KontAgent::trackEvent("Gift Accept", "Accept");
  KontAgent::trackEvent("Collect Gift", "clicks");
  service()->trackEvent(
      "social", "Collect gift", Globals->sendGiftSource, 1,
      Dict{{"giftId", gift_.itemId}, {"userId", gift_.id}, {"invitedUserId", gift_.senderSiteId}});
}

}  // namespace bg
