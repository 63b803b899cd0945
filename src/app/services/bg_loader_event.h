/*
 * Carries the outcome of a game-server call, or an update the server pushed, to the listeners of
 * one name. IService hands callService a success name, and often a failure name, along with the
 * request. The answer then comes back as an event of that name, not as a return value. A listener
 * picks its events by the type text, reads the reply from data and, where several callers may have
 * asked, looks at request to see which question was answered. Some operations use one name for
 * both outcomes, so there the data has to tell success from failure.
 */
#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

namespace bg {

/// A result of the game-server API, raised on the service. Every listener of a name hears every
/// result of that name, whoever asked for it.
class BGLoaderEvent final : public Event {
 public:
  // Results of operations. The data is the parsed reply; a failure has none.
  static constexpr const char* SERVICE_LOGIN = "ServiceLogin";
  // The login of a guest has no failure name of its own in this list, unlike this one.
  static constexpr const char* SERVICE_LOGIN_FAILED = "ServiceLoginFailed";
  static constexpr const char* GUEST_LOGIN = "GuestLogin";
  static constexpr const char* CONFIG_LOADED = "ConfigLoaded";
  static constexpr const char* CONFIG_FAILED = "ConfigFailed";  ///< data: the reason
  // Answers IService::loadSlotConfig, the slot of the bonus spins. SLOTS_CONFIG_LOADED differs by
  // one letter and answers loadSlotsConfig, the mini-game, so mixing them up compiles but listens
  // for the wrong reply.
  static constexpr const char* SLOT_CONFIG_LOADED = "SlotConfigLoaded";
  static constexpr const char* LEADERBOARD_TOP_SEGMENTED_LOADED = "LeaderboardTopSegmentedLoaded";
  static constexpr const char* LEADERBOARD_TOP_SEGMENTED_FAILED = "LeaderboardTopSegmentedFailed";
  // Answers loadLeaderboardUserInfo. It is kept apart from USER_DETAILS_LOADED, which answers
  // getUserDetails, so a listener of one does not react to the other's request about a player.
  static constexpr const char* LEADERBOARD_USER_INFO_LOADED = "LeaderboardUserInfoLoaded";
  static constexpr const char* LEADERBOARD_USER_INFO_FAILED = "LeaderboardUserInfoFailed";
  static constexpr const char* COLLECT_GIFTS_LIST_LOADED = "CollectGiftsListLoaded";
  static constexpr const char* MEGA_BONUS_STAGE_LOADED = "MegaBonusStageLoaded";
  static constexpr const char* MEGA_BONUS_STAGE_FAILED = "MegaBonusStageFailed";
  static constexpr const char* MEGA_BONUS_COLLECT_LOADED = "MegaBonusCollectLoaded";
  static constexpr const char* MEGA_BONUS_COLLECT_FAILED = "MegaBonusCollectFailed";
  // Answers IService::checkGbEvent, which sends an event name and a bet. IGB_PROCESS_EVENT_LOADED
  // is a separate result with a failure name of its own.
  static constexpr const char* IGB_TRIGGER_EVENT_LOADED = "IGBTriggerEventLoaded";
  static constexpr const char* IGB_TRIGGER_EVENT_FAILED = "IGBTriggerEventFailed";
  static constexpr const char* IGB_PROCESS_EVENT_LOADED = "IGBProcessEventLoaded";
  static constexpr const char* IGB_PROCESS_EVENT_FAILED = "IGBProcessEventFailed";
  static constexpr const char* INVITATION_SENT = "InvitationSent";
  static constexpr const char* INVITATION_FAILED = "InvitationFailed";
  // Answers getInvitation, which passes no failure name. INVITATION_UPDATED below is the pushed
  // counterpart and comes without a request.
  static constexpr const char* INVITATION_RECIEVED = "InvitationRecieved";
  static constexpr const char* INVITATION_ANSWER_SUCCESS = "InvitationAnswerSuccess";
  static constexpr const char* INVITATION_ANSWER_FAILED = "InvitationAnswerFailed";
  static constexpr const char* RECIPIENTS_LIST_SUCCESS = "RecipientsListSuccess";
  static constexpr const char* RECIPIENTS_LIST_FAILED = "RecipientsListFailed";
  static constexpr const char* RATE_US_POPUP_INVOKED = "RateUsPopupInvoked";
  static constexpr const char* EMAIL_REGISTRATION_SUCCESS = "EmailRegistrationSuccess";
  static constexpr const char* EMAIL_REGISTRATION_FAILED = "EmailRegistrationFailed";
  static constexpr const char* USER_DETAILS_LOADED = "UserDetailsLoaded";
  static constexpr const char* USER_DETAILS_FAILED = "UserDetailsFailed";
  static constexpr const char* GET_ROOM_SUCCESS = "GetRoomSuccess";
  static constexpr const char* GET_ROOM_FAIL = "GetRoomFail";
  static constexpr const char* HIGH_OR_LOW_CONFIG_LOADED = "HighOrLowConfigLoaded";
  static constexpr const char* BLACK_JACK_CONFIG_LOADED = "BlackJackConfigLoaded";
  static constexpr const char* SLOTS_CONFIG_LOADED = "SlotsConfigLoaded";
  // Reaches listeners by two routes, as the answer to getCoins and as a push. After getCoins(7)
  // the request holds userId 7, while a pushed balance has a null request, so code that reads the
  // userId must check for null first.
  static constexpr const char* COINS = "Coins";
  static constexpr const char* XP = "XP";
  static constexpr const char* GOT_MESSAGES = "GotMessages";
  static constexpr const char* PURCHASE_COMPLETE = "PurchaseComplete";
  static constexpr const char* GOT_SPINS = "GotSpins";
  static constexpr const char* SPIN_COMPLETE = "SpinComplete";
  // Passed for success and for failure alike, so a listener must test the data for null before it
  // reads a result from it.
  static constexpr const char* DOUBLE_OR_NOTHING_RESULT = "DoubleOrNothingResult";
  static constexpr const char* DESERVE_COINS_ENABLED = "DeserveCoinsEnabled";
  static constexpr const char* GOT_OPPONENT_MOVE_SUCCESS = "GotOpponentMoveSuccess";
  static constexpr const char* GOT_OPPONENT_MOVE_FAIL = "GotOpponentMoveFail";
  // One name for both outcomes, as are GOT_USER_FB_ID and GOT_FREE_MATCH. A listener that waits
  // for the answer is released in either case, and null data marks the failure.
  static constexpr const char* GOT_OPPONENT = "GotOpponent";
  static constexpr const char* GOT_USER_FB_ID = "GotUserFbId";
  static constexpr const char* GOT_FREE_MATCH = "GotFreeMatch";
  static constexpr const char* GIVE_COUPON = "GiveCoupon";
  static constexpr const char* CLAIM_COUPON = "ClaimCoupon";
  static constexpr const char* HIGH_OR_LOW_PLAY = "HighOrLowPlay";
  static constexpr const char* SLOTS_SPIN_RESULT = "SlotsSpinResult";
  static constexpr const char* SLOTS_SPIN_FAIL = "SlotsSpinFail";
  // Each of the five blackjack moves has its own success name, so the table knows which move was
  // answered. Their failures share MiniGameFailure::BLACK_JACK, which is not in this class.
  static constexpr const char* BLACK_JACK_START = "BlackJackStart";
  static constexpr const char* SPLIT_BLACK_JACK = "SplitBlackJack";
  static constexpr const char* HIT_BLACK_JACK = "HitBlackJack";
  static constexpr const char* DOUBLE_BLACK_JACK = "DoubleBlackJack";
  static constexpr const char* STAND_BLACK_JACK = "StandBlackJack";
  // This result and LOAD_STORE_ITEMS_SUCCESS share the failure name ItemsFailure::LOAD, so a
  // failure's name alone does not tell which of the two lists is missing.
  static constexpr const char* LOAD_VIRTUAL_ITEMS_SUCCESS = "LoadVirtualItemsSuccess";
  static constexpr const char* LOAD_STORE_ITEMS_SUCCESS = "LoadStoreItemsSuccess";
  static constexpr const char* PURCHASE_ITEM_SUCCESS = "PurchaseItemSuccess";
  static constexpr const char* PURCHASE_ITEM_FAIL = "PurchaseItemFail";
  static constexpr const char* LOCATIONS_LOADED = "LocationsLoaded";
  static constexpr const char* LOCATIONS_FAILED = "LocationsFailed";
  static constexpr const char* COINS_STORE_LOADED = "CoinsStoreLoaded";
  static constexpr const char* COINS_STORE_FAILED = "CoinsStoreFailed";
  static constexpr const char* SPECIAL_SALE_LOADED = "SpecialSaleLoaded";
  static constexpr const char* SPECIAL_SALE_FAILED = "SpecialSaleFailed";
  // The text starts with a small letter, unlike its constant's neighbours. Names are matched as
  // text, so code that spells one out instead of using the constant must keep the case.
  static constexpr const char* FREE_GIFTS_VALID_LOADED = "freeGiftsValidLoaded";
  static constexpr const char* FREE_GIFTS_VALID_FAILED = "freeGiftsValidFailed";
  static constexpr const char* GOT_SUBSCRIPTIONS = "GotSubscriptions";
  static constexpr const char* UMT_RECEIVED = "umtReceived";

  // Pushed updates whose data is the pushed value. COINS is pushed as well.
  static constexpr const char* INVITATION_UPDATED = "InvitationUpdated";
  static constexpr const char* AD_COMPLETED = "AdCompleted";
  static constexpr const char* TOURNAMENT_MOVED_UP = "TournamentMovedUp";
  static constexpr const char* TOURNAMENT_ACHIEVEMENT_RECEIVED = "TournamentAchievementReceived";

  // Pushed updates without data.
  static constexpr const char* UPDATE_COINS_STORE = "UpdateCoinsStore";
  static constexpr const char* UPDATE_VIRTUAL_STORE = "UpdateVirtualStore";
  static constexpr const char* GOT_WARNING_MESSAGE = "GotWarningMessage";

  // Raised by the friends leaderboard ({users}) and by the coupon popup.
  static constexpr const char* LEADERBOARD_LOADED = "LeaderboardLoaded";
  static constexpr const char* CLOSE_COUPON = "CloseCoupon";
  static constexpr const char* GET_COUPON_LEVEL = "GetCouponLevel";

  // Reserved: no operation that the app calls raises these.
  static constexpr const char* LEADERBOARD_TOP_LOADED = "LeaderboardTopLoaded";
  static constexpr const char* FRIENDS_LIST_FOR_INVITES_LOADED = "FriendsListForInvitesLoaded";
  static constexpr const char* MINIGAME_RESULT = "MiniGameResult";
  static constexpr const char* MINI_BLACK_JACK_RESULT = "MiniBlackJackResult";
  static constexpr const char* UPDATE_LOCATIONS_CONFIG = "UpdateLocationsConfig";
  static constexpr const char* STORE_OPEN_GRAPH_LOADED = "StoreOpenGraphLoaded";
  static constexpr const char* STORE_OPEN_GRAPH_FAILED = "StoreOpenGraphFailed";

  // A name alone is enough: data and request then stay null, which is the form of a pushed update
  // without data. The constructor is explicit, so a bare string does not turn into an event by
  // accident.
  explicit BGLoaderEvent(std::string type, Value with = {}, Dict answerTo = {})
      : Event(std::move(type)), data(std::move(with)), request(std::move(answerTo)) {}

  // Const, as one event object goes to several listeners and none of them may replace what the
  // next one reads.
  const Value data;
  /// The fields of the request that this result answers; null for a pushed update.
  const Dict request;
};

}  // namespace bg
