#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

namespace bg {

/// The events of the app bus and of the components' dispatcher. One without a comment has no data.
class AppEvent final : public Event {
 public:
  /// Data: {reason, arguments}.
  static constexpr const char* INVOKE = "Invoke";
  static constexpr const char* APP_CONFIG_CREATED = "AppConfigCreated";
  /// Data: {userID, isGuest}.
  static constexpr const char* LOGIN = "Login";
  /// Data: {prev_state, curr_state}.
  static constexpr const char* STATES_TRANSITION = "StatesTransition";
  static constexpr const char* PURCHASE_BEGIN = "PurchaseBegin";
  static constexpr const char* PURCHASE_SUCCESS = "PurchaseSuccess";
  static constexpr const char* PURCHASE_FAIL = "PurchaseFail";
  static constexpr const char* PURCHASE_CANCEL = "PurchaseCancel";
  /// Data: the purchase to report.
  static constexpr const char* REPORT_PURCHASE = "ReportPurchase";
  static constexpr const char* LOCK_LOGIN_SCREEN = "LockLoginScreen";
  static constexpr const char* OPEN_LEADERBOARD_TOP = "OpenLeaderboardTop";
  static constexpr const char* CLOSE_LEADERBOARD_TOP = "CloseLeaderboardTop";
  static constexpr const char* OPEN_SETTINGS_POPUP = "OpenSettingsPopup";
  /// Data: the store id.
  static constexpr const char* COINS_STORE_DATA_LOADED = "CoinsStoreDataLoaded";
  static constexpr const char* COINS_STORE_CLOSED = "CoinsStoreClosed";
  static constexpr const char* OPEN_SLOT = "OpenSlot";
  static constexpr const char* CLOSE_SLOT = "CloseSlot";
  /// Data: {recoup}.
  static constexpr const char* CLOSE_WIN_DON = "CloseWinDon";
  /// Data: the location id.
  static constexpr const char* UNLOCK_LOCATION = "UnlockLocation";
  static constexpr const char* START_GAME_CONNECTION = "StartGameConnection";
  /// Data: {stars}, {starsNum} or none.
  static constexpr const char* CLOSE_RATE_US_STARS = "CloseRateUsStars";
  /// Data: the new screen.
  static constexpr const char* CHANGE_STATE = "ChangeState";
  static constexpr const char* CLOSE_MINIGAME = "CloseMiniGame";
  /// Data: the location id.
  static constexpr const char* GOT_COUPON_LOCATION = "GotCouponLocation";
  /// Data: the location id.
  static constexpr const char* OPEN_CAROUSEL_LOCATION = "OpenCarouselLocation";
  /// Data: the board's art.
  static constexpr const char* BOARD_LOADED = "BoardLoaded";
  /// Data: {id}: the popup's class.
  static constexpr const char* POPUP_OPENED = "PopupOpened";
  /// Data: {id}: the popup's class.
  static constexpr const char* POPUP_CLOSED = "PopupClosed";
  static constexpr const char* PLAY_BOARD_NO_COINS = "PlayBoardNoCoins";
  static constexpr const char* PLAY_BOARD_FAILED = "PlayBoardFailed";
  /// Data: {recipient, userpic, message, matchString}.
  static constexpr const char* SEND_INVITATION = "SendInvitation";
  /// Data: {matchString}.
  static constexpr const char* INVITATION_ACCEPTED = "InvitationAccepted";
  /// Data: {id}: the native extension.
  static constexpr const char* ANE_CREATED = "AneCreated";
  /// Data: {id, action}.
  static constexpr const char* ANE_USED = "AneUsed";
  /// Data: {id, action, result}.
  static constexpr const char* ANE_RESULT = "AneResult";
  static constexpr const char* ADS_BANNER_CLICKED = "AdsBannerClicked";
  static constexpr const char* ADS_BUTTON_CLICKED = "AdsOfferwallShow";
  /// Data: false.
  static constexpr const char* GOT_GUID = "GotGUID";
  static constexpr const char* SESSION_EXPIRED = "SessionExpired";
  static constexpr const char* COUPON_RECIEVED = "couponRecieved";
  static constexpr const char* ON_COUPON = "onCoupon";
  static constexpr const char* ON_PLAY_JS = "onPlayJs";

  // Reserved: nothing raises or hears these.
  static constexpr const char* CLOSE_SETTINGS_POPUP = "CloseSettingsPopup";
  static constexpr const char* VIEW_IS_INITED = "ViewIsInited";
  static constexpr const char* STOP_POPUP_QUEUE = "StopPopupQueue";
  static constexpr const char* CLOSE_POPUP = "ClosePopup";
  static constexpr const char* PLAY = "Play";
  static constexpr const char* ADS_OFFERS_AVAILABILITY_CHANGE = "AdsOffersAvailabilityChange";
  static constexpr const char* ADS_VIDEO_AVAILABILITY_CHANGE = "AdsVideoAvailabilityChange";
  static constexpr const char* ADS_VIDEO_COMPLETED = "AdsVideoCompleted";
  static constexpr const char* ADS_SHOW_OFFER = "AdsShowOffer";

  explicit AppEvent(std::string type, Value with = {})
      : Event(std::move(type)), data(std::move(with)) {}

  const Value data;
};

}  // namespace bg
