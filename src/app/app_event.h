#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

namespace bg {

/// What the parts of the app tell each other over its bus. Whoever raises one says what its data
/// is.
class AppEvent final : public Event {
 public:
  static constexpr const char* INVOKE = "Invoke";
  static constexpr const char* APP_CONFIG_CREATED = "AppConfigCreated";
  static constexpr const char* LOGIN = "Login";
  static constexpr const char* STATES_TRANSITION = "StatesTransition";
  static constexpr const char* PURCHASE_BEGIN = "PurchaseBegin";
  static constexpr const char* PURCHASE_SUCCESS = "PurchaseSuccess";
  static constexpr const char* PURCHASE_FAIL = "PurchaseFail";
  static constexpr const char* PURCHASE_CANCEL = "PurchaseCancel";
  static constexpr const char* REPORT_PURCHASE = "ReportPurchase";
  static constexpr const char* LOCK_LOGIN_SCREEN = "LockLoginScreen";
  static constexpr const char* OPEN_LEADERBOARD_TOP = "OpenLeaderboardTop";
  static constexpr const char* CLOSE_LEADERBOARD_TOP = "CloseLeaderboardTop";
  static constexpr const char* OPEN_SETTINGS_POPUP = "OpenSettingsPopup";
  static constexpr const char* CLOSE_SETTINGS_POPUP = "CloseSettingsPopup";
  static constexpr const char* COINS_STORE_DATA_LOADED = "CoinsStoreDataLoaded";
  static constexpr const char* COINS_STORE_CLOSED = "CoinsStoreClosed";
  static constexpr const char* OPEN_SLOT = "OpenSlot";
  static constexpr const char* CLOSE_SLOT = "CloseSlot";
  static constexpr const char* CLOSE_WIN_DON = "CloseWinDon";
  static constexpr const char* UNLOCK_LOCATION = "UnlockLocation";
  static constexpr const char* START_GAME_CONNECTION = "StartGameConnection";
  static constexpr const char* CLOSE_RATE_US_STARS = "CloseRateUsStars";
  static constexpr const char* VIEW_IS_INITED = "ViewIsInited";
  static constexpr const char* CHANGE_STATE = "ChangeState";
  static constexpr const char* CLOSE_MINIGAME = "CloseMiniGame";
  static constexpr const char* GOT_COUPON_LOCATION = "GotCouponLocation";
  static constexpr const char* OPEN_CAROUSEL_LOCATION = "OpenCarouselLocation";
  static constexpr const char* BOARD_LOADED = "BoardLoaded";
  static constexpr const char* POPUP_OPENED = "PopupOpened";
  static constexpr const char* POPUP_CLOSED = "PopupClosed";
  static constexpr const char* STOP_POPUP_QUEUE = "StopPopupQueue";
  static constexpr const char* CLOSE_POPUP = "ClosePopup";
  static constexpr const char* PLAY = "Play";
  static constexpr const char* PLAY_BOARD_NO_COINS = "PlayBoardNoCoins";
  static constexpr const char* PLAY_BOARD_FAILED = "PlayBoardFailed";
  static constexpr const char* SEND_INVITATION = "SendInvitation";
  static constexpr const char* INVITATION_ACCEPTED = "InvitationAccepted";
  static constexpr const char* ANE_CREATED = "AneCreated";
  static constexpr const char* ANE_USED = "AneUsed";
  static constexpr const char* ANE_RESULT = "AneResult";
  static constexpr const char* ADS_BANNER_CLICKED = "AdsBannerClicked";
  static constexpr const char* ADS_OFFERS_AVAILABILITY_CHANGE = "AdsOffersAvailabilityChange";
  static constexpr const char* ADS_VIDEO_AVAILABILITY_CHANGE = "AdsVideoAvailabilityChange";
  static constexpr const char* ADS_VIDEO_COMPLETED = "AdsVideoCompleted";
  static constexpr const char* ADS_BUTTON_CLICKED = "AdsOfferwallShow";
  static constexpr const char* ADS_SHOW_OFFER = "AdsShowOffer";
  static constexpr const char* GOT_GUID = "GotGUID";
  static constexpr const char* SESSION_EXPIRED = "SessionExpired";
  static constexpr const char* COUPON_RECIEVED = "couponRecieved";
  static constexpr const char* ON_COUPON = "onCoupon";
  static constexpr const char* ON_PLAY_JS = "onPlayJs";

  explicit AppEvent(std::string type, Value with = {})
      : Event(std::move(type)), data(std::move(with)) {}

  const Value data;
};

}  // namespace bg
