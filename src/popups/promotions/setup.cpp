/*
 * Gives PopupQueue a maker for each type of promotional popup, so that start() itself builds none
 * and a popup comes into being when its maker runs. Two makers hand data on, the new player's
 * callback and the announcement's content; the rest ignore their entry and either build a new
 * popup or fetch a shared one.
 */
#include "popups/promotions/setup.h"

#include "app/popup_queue.h"
#include "popups/promotions/announcement_popup.h"
#include "popups/promotions/coupon_popup.h"
#include "popups/promotions/page_popups.h"
#include "popups/promotions/premium_popup.h"
#include "popups/promotions/register_email_popup.h"
#include "popups/promotions/welcome_bonus_popup.h"

namespace bg::PromotionsSetup {

namespace {

template <class Class>
void makeAnew(const char* type) {
  PopupQueue::setMaker(type, [](const PopupData&) { return make<Class>(); });
}

template <class Class>
void reuse(const char* type) {
  PopupQueue::setMaker(type, [](const PopupData&) { return Class::getInstance(); });
}

}  // namespace

void start(const Callback<>& playNewPlayerGame) {
  // The callback is captured by value, since the maker outlives start()'s argument.
  PopupQueue::setMaker(PopupData::WELLCOME_BONUS, [playNewPlayerGame](const PopupData&) {
    return make<WelcomeBonusPopup>(playNewPlayerGame);
  });
  PopupQueue::setMaker(PopupData::ANNOUNCMENT, [](const PopupData& entry) {
    return make<AnnouncementPopup>(entry.anouncment, entry.anouncmentTexts);
  });
  makeAnew<CouponPopup>(PopupData::COUPON);
  makeAnew<RegisterEmailPopup>(PopupData::VIP_REGISTER);
  makeAnew<EmailPopup>(PopupData::EMAIL);
  reuse<PremiumPopup>(PopupData::PREMIUM);
  reuse<LikePopup>(PopupData::LIKE);
}

}  // namespace bg::PromotionsSetup
