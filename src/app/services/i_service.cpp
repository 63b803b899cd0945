/*
 * Translates the game's operations into requests for the server: a dictionary whose "method" names
 * the remote operation, plus options for callService. The options give the success name, the
 * failure name and the arrival mode, in that order, or are set by field name. Nothing is returned
 * to the caller, who listens for the event instead. Two operations take another way: recoupCoins
 * calls the page's JavaScript, and loadLeaderboard asks the social service.
 */
#include "app/services/i_service.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "app/services/items_failure.h"
#include "app/services/java_script.h"
#include "app/services/mini_game_failures.h"
#include "app/services/slot_failure.h"

namespace bg {

namespace {

using Result = BGLoaderEvent;

// Tells getOpponent's request where the player is: the device platform on mobile, "Web" elsewhere.
Text platform() {
  return Environment::isMobile() ? Environment::getDevicePlatform() : "Web";
}

const char* saleType(bool isWin, bool isDrop) {
  // A drop outranks a win: with both flags set the type is "CoinsDropped". A win alone gives
  // "Win", and neither gives "PageLoad".
  if (isDrop) return "CoinsDropped";
  return isWin ? "Win" : "PageLoad";
}

}  // namespace

// The player.

void IService::getCoins(std::int32_t userId) {
  // The fields are named here because the failure name between them is left at its default. A
  // positional list would need a value for it.
  callService({{"method", "getCoins"}, {"userId", userId}},
              {.successEvent = Result::COINS, .arrival = Arrival::Repeatable});
}

void IService::doubtBalance() {
  // Asks the server for the current player's balance. The answer is an ordinary COINS event, so
  // displays that listen for it correct themselves without further code here.
  getCoins(Globals->userId);
}

void IService::getXp() {
  callService({{"method", "getXp"}}, {Result::XP});
}

void IService::xpAction(std::int32_t actionId, std::int32_t count) {
  // Without options there is no result name, so a caller cannot wait for the outcome of this call.
  callService({{"method", "xpAction"}, {"actionId", actionId}, {"count", count}});
}

void IService::readBonusMessage(const List<Text>& types, const Text& matchString) {
  callService({{"method", "readBonusMessage"}, {"types", types}, {"matchString", matchString}},
              {Result::GOT_MESSAGES});
}

void IService::deleteBonusMessage(const Text& id, const Text& matchString) {
  // Declared as not a read, since it changes what the server holds. The other deletions, useItem
  // and selectItem are marked the same way.
  callService({{"method", "deleteBonusMessage"}, {"id", id}, {"matchString", matchString}},
              {.isRead = false});
}

void IService::deleteTutorial(const Text& name) {
  callService({{"method", "deleteTutorial"}, {"name", name}}, {.isRead = false});
}

void IService::deleteTournamentTimerTooltip() {
  // The remote name does not say that it deletes, and it starts with a capital. It is sent as
  // written, so it must not be changed to match the C++ name.
  callService({{"method", "TournamentTimerTooltip"}}, {.isRead = false});
}

void IService::setVxfFeature(const Text& key, bool value) {
  callService({{"method", "setVxfFeature"}, {"key", key}, {"value", value}});
}

void IService::setUserSource(const Text& source, const Text& affid) {
  // The dictionary is built before callService runs. So is_new holds the value at the time of this
  // call, even if sending waits for the guid.
  callService({{"method", "setUserSource"},
               {"source", source},
               {"affid", affid},
               {"is_new", Globals->isNew}},
              {.waitsForGuid = true});
}

void IService::getSubscriptions() {
  callService({{"method", "getSubscriptions"}}, {Result::GOT_SUBSCRIPTIONS});
}

void IService::getUMT() {
  callService({{"method", "getUserUmt"}}, {Result::UMT_RECEIVED});
}

void IService::registerEmail(const Text& address) {
  callService({{"method", "vipEmail"}, {"e", address}},
              {Result::EMAIL_REGISTRATION_SUCCESS, Result::EMAIL_REGISTRATION_FAILED});
}

void IService::showRatePopup() {
  callService({{"method", "showRatePopup"}}, {Result::RATE_US_POPUP_INVOKED});
}

void IService::rateApp(std::int32_t stars) {
  // The number of stars is sent as given, so the caller keeps it in range.
  callService({{"method", "rateApp"}, {"stars", stars}});
}

void IService::trackEvent(const Text& type, const Text& subType, const Text& subSubType,
                          std::int32_t num, const Value& attr) {
  // The three levels of the event's type go out under the short keys evt, t and st, and the count
  // under n. The call names no result.
  callService({{"method", "bgEvent"},
               {"evt", type},
               {"t", subType},
               {"st", subSubType},
               {"n", num},
               {"attr", attr}});
}

// Matches.

void IService::getLocations() {
  callService({{"method", "getLocations"}}, {Result::LOCATIONS_LOADED, Result::LOCATIONS_FAILED});
}

void IService::getRoom(std::int32_t locationId) {
  // The location travels as "locationId" here but as "location" in tryGiveFreeMatch and
  // getOpponent. These keys belong to the remote operations and are not interchangeable.
  callService({{"method", "getRoom"}, {"locationId", locationId}},
              {Result::GET_ROOM_SUCCESS, Result::GET_ROOM_FAIL, Arrival::Repeatable});
}

void IService::tryGiveFreeMatch(std::int32_t locationId) {
  // The same name stands for success and failure, so the caller goes on in both cases and takes
  // null data as no free match.
  callService({{"method", "tryGiveFreeMatch"}, {"location", locationId}},
              {Result::GOT_FREE_MATCH, Result::GOT_FREE_MATCH});
}

void IService::getOpponent(bool force, std::int32_t locationId) {
  // One name for both outcomes, so a single listener also learns that the search failed. The
  // request adds the platform to the location and the force flag.
  callService({{"method", "getOpponent"},
               {"location", locationId},
               {"force", force},
               {"platform", platform()}},
              {Result::GOT_OPPONENT, Result::GOT_OPPONENT});
}

void IService::getOpponentMove(const Value& state) {
  callService(
      {{"method", "getOpponentMove"}, {"state", state}},
      {Result::GOT_OPPONENT_MOVE_SUCCESS, Result::GOT_OPPONENT_MOVE_FAIL, Arrival::Repeatable});
}

void IService::getUserDetails(std::int32_t userId) {
  callService({{"method", "getUserDetails"}, {"user_id", userId}},
              {Result::USER_DETAILS_LOADED, Result::USER_DETAILS_FAILED});
}

void IService::countRematch(const Text& matchId) {
  callService({{"method", "rematch"}, {"matchId", matchId}});
}

void IService::doubleOrNothing(const Text& matchId) {
  // Success and failure share a name, so the listener must check the data for null. The arrival
  // mode InTime is also given to the purchase of an item, the spins and the moves of the
  // mini-games.
  callService(
      {{"method", "doubleOrNothing"}, {"matchId", matchId}},
      {Result::DOUBLE_OR_NOTHING_RESULT, Result::DOUBLE_OR_NOTHING_RESULT, Arrival::InTime});
}

void IService::recoupCoins(const Text& matchId) {
  // Goes to a function of the page and not through callService, so no result event is requested
  // here. The purchase source is read from Globals at the moment of the call.
  JavaScript::call("qdr.backgammon.store.recoup", matchId, Globals->purchaseSource);
}

void IService::blockUserChat() {
  callService({{"method", "blockUserChat"}});
}

void IService::enterTournamentLobby() {
  callService({{"method", "EnterTournamentLobby"}});
}

// Side bets.

void IService::checkGbEvent(const Text& event, std::int32_t bet) {
  // The answer comes under the IGB_TRIGGER names, although the remote method is called
  // checkGbEvent.
  callService({{"method", "checkGbEvent"}, {"event", event}, {"bet", bet}},
              {Result::IGB_TRIGGER_EVENT_LOADED, Result::IGB_TRIGGER_EVENT_FAILED});
}

void IService::traceBetAndRollEvent() {
  callService({{"method", "betRollGbEvent"}});
}

// Friends and leaderboards.

void IService::loadLeaderboard(const Promise::Answer& callback) {
  // Both flags are set, so friends with the app and friends without it are asked for. The answer
  // reaches the callback through the Promise, and no event is named here.
  social()->getFriends(/*withApp=*/true, /*withNoApp=*/true, make<Promise>(callback));
}

void IService::loadTopSegmented(const Value& type, const Value& period, std::int32_t archive) {
  callService(
      {{"method", "getLeaderboard"}, {"type", type}, {"archive", archive}, {"period", period}},
      {Result::LEADERBOARD_TOP_SEGMENTED_LOADED, Result::LEADERBOARD_TOP_SEGMENTED_FAILED});
}

void IService::loadLeaderboardUserInfo(std::int32_t userId) {
  // Asks getUserInfo, not the getUserDetails of the method above, and has result names of its own.
  // Swapping either would leave the leaderboard waiting for the wrong event.
  callService({{"method", "getUserInfo"}, {"user_id", userId}},
              {Result::LEADERBOARD_USER_INFO_LOADED, Result::LEADERBOARD_USER_INFO_FAILED});
}

void IService::getUserFbId(std::int32_t userId) {
  // One name serves both outcomes. Null data therefore means that the id could not be had.
  callService({{"method", "getUserFbId"}, {"id", userId}},
              {Result::GOT_USER_FB_ID, Result::GOT_USER_FB_ID});
}

void IService::getRecentRecipients(bool isInvite) {
  callService({{"method", "getRecentRecipients"}, {"isInvite", isInvite}},
              {Result::RECIPIENTS_LIST_SUCCESS, Result::RECIPIENTS_LIST_FAILED});
}

void IService::sendInvite(const Text& socialId, const Text& matchString) {
  callService({{"method", "sendInvite"}, {"thirdPartyId", socialId}, {"matchString", matchString}},
              {Result::INVITATION_SENT, Result::INVITATION_FAILED});
}

void IService::getInvitation() {
  callService({{"method", "getInvites"}}, {Result::INVITATION_RECIEVED});
}

void IService::answerOnInvitation(bool accept) {
  // Accepting and declining are one remote operation, told apart by the flag. The request names no
  // invitation, so the caller cannot choose one here.
  callService({{"method", "acceptDeclineInvite"}, {"accept", accept}},
              {Result::INVITATION_ANSWER_SUCCESS, Result::INVITATION_ANSWER_FAILED});
}

void IService::getUserGifts() {
  callService({{"method", "getUserGifts"}}, {Result::COLLECT_GIFTS_LIST_LOADED});
}

void IService::acceptGift(const Value& giftId, const Text& senderSocialId) {
  // The sender's social id goes out as "fbUserId". No result is named, so the caller does not hear
  // from this call whether the gift was accepted.
  callService({{"method", "acceptUserGift"}, {"giftId", giftId}, {"fbUserId", senderSocialId}});
}

void IService::getFreeGiftsPopupValid() {
  callService({{"method", "tryForceFreeGiftsPromotion"}},
              {Result::FREE_GIFTS_VALID_LOADED, Result::FREE_GIFTS_VALID_FAILED});
}

// Stores and coupons.

void IService::getCoinsStore() {
  callService({{"method", "tryGetStore"}},
              {Result::COINS_STORE_LOADED, Result::COINS_STORE_FAILED});
}

void IService::checkDeserveCoins() {
  callService({{"method", "toShowDeserveStore"}}, {Result::DESERVE_COINS_ENABLED});
}

void IService::getSpecialSale(bool isWin, bool isDrop) {
  // The two flags become one text: getSpecialSale(true, false) sends "Win" as the type.
  callService({{"method", "tryGetSpecialSale"}, {"type", saleType(isWin, isDrop)}},
              {Result::SPECIAL_SALE_LOADED, Result::SPECIAL_SALE_FAILED});
}

void IService::giveCoupon(const Value& couponId) {
  // The remote names are easily confused: giving a coupon is "issueCoupon", while "giveUserCoupon"
  // belongs to claimCoupon below.
  callService({{"method", "issueCoupon"}, {"cpn_id", couponId}}, {Result::GIVE_COUPON});
}

void IService::claimCoupon(const Value& couponId) {
  callService({{"method", "giveUserCoupon"}, {"cpn_id", couponId}}, {Result::CLAIM_COUPON});
}

void IService::getVirtualItems() {
  // Shares its failure name with getStoreItems, so one listener can handle a failed load of either
  // list.
  callService({{"method", "getVirtualItems"}},
              {Result::LOAD_VIRTUAL_ITEMS_SUCCESS, ItemsFailure::LOAD, Arrival::Repeatable});
}

void IService::getStoreItems(const Text& rnd) {
  callService({{"method", "getItemsStore"}, {"rnd", rnd}},
              {Result::LOAD_STORE_ITEMS_SUCCESS, ItemsFailure::LOAD, Arrival::Repeatable});
}

void IService::purchaseItem(const Value& itemId) {
  callService({{"method", "purchaseItem"}, {"itemId", itemId}},
              {Result::PURCHASE_ITEM_SUCCESS, Result::PURCHASE_ITEM_FAIL, Arrival::InTime});
}

void IService::useItem(std::int32_t userId, const Value& itemId, const Text& hash, bool isSingle) {
  callService({{"method", "useItem"},
               {"userId", userId},
               {"itemId", itemId},
               {"hash", hash},
               {"isSingle", isSingle}},
              {.isRead = false});
}

void IService::selectItem(bool selected, const Value& itemId) {
  // Selecting and deselecting use the same method. The flag carries the new state, so it is not a
  // toggle and sending it twice asks for the same state.
  callService({{"method", "selectUserItem"}, {"selected", selected}, {"itemId", itemId}},
              {.isRead = false});
}

// Bonuses.

void IService::loadSlotConfig(std::int32_t /*userId*/) {
  // The user id is ignored and not sent, so passing another player's id does not change the
  // request. The failure name is shared with getSpins.
  callService({{"method", "getSlotConfig"}}, {Result::SLOT_CONFIG_LOADED, SlotFailure::LOAD});
}

void IService::getSpins() {
  callService({{"method", "getSpins"}}, {Result::GOT_SPINS, SlotFailure::LOAD});
}

void IService::spin() {
  // Has a failure name apart from that of loading, so a failed spin can be handled without
  // treating the slot as not loaded.
  callService({{"method", "spin"}}, {Result::SPIN_COMPLETE, SlotFailure::SPIN, Arrival::InTime});
}

void IService::loadMegaBonusStage(std::int32_t userId) {
  callService({{"method", "getMegaBonusStage"}, {"user_id", userId}},
              {Result::MEGA_BONUS_STAGE_LOADED, Result::MEGA_BONUS_STAGE_FAILED});
}

void IService::collectMegaBonusStage(std::int32_t userId) {
  // Sends the same user_id as loadMegaBonusStage but has its own pair of names, so collecting is
  // not taken for a fresh load of the stage.
  callService({{"method", "collectMegaBonusStage"}, {"user_id", userId}},
              {Result::MEGA_BONUS_COLLECT_LOADED, Result::MEGA_BONUS_COLLECT_FAILED});
}

// Mini-games.

void IService::loadSlotsConfig() {
  // This is the configuration of the slots mini-game. The bonus slot uses getSlotConfig and
  // SLOT_CONFIG_LOADED.
  callService({{"method", "slotsgc"}}, {Result::SLOTS_CONFIG_LOADED});
}

void IService::spinSlots(std::int32_t lines, double bet) {
  // The bet is a double here, while the bets of the other mini-games are whole numbers. Neither it
  // nor the number of lines is checked before sending.
  callService({{"method", "slotspl"}, {"lines", lines}, {"bet", bet}},
              {Result::SLOTS_SPIN_RESULT, Result::SLOTS_SPIN_FAIL, Arrival::InTime});
}

void IService::loadHighOrLowConfig() {
  callService({{"method", "HoLGetConfig"}}, {Result::HIGH_OR_LOW_CONFIG_LOADED});
}

void IService::highOrLowPlay(std::int32_t bet, const Value& dices, bool lower) {
  callService({{"method", "HoLPlay"}, {"bet", bet}, {"dices", dices}, {"lower", lower}},
              {Result::HIGH_OR_LOW_PLAY, MiniGameFailure::HIGH_OR_LOW, Arrival::InTime});
}

void IService::loadBlackJackConfig() {
  callService({{"method", "bjgc"}}, {Result::BLACK_JACK_CONFIG_LOADED});
}

void IService::blackJackStart(std::int32_t bet) {
  // Sends only the bet, as there is no match yet. The four moves below must name the match with
  // match_id, so they can follow only once a match exists.
  callService({{"method", "BJStart"}, {"bet", bet}},
              {Result::BLACK_JACK_START, MiniGameFailure::BLACK_JACK, Arrival::InTime});
}

void IService::splitBlackJack(const Value& matchId) {
  callService({{"method", "BJSplit"}, {"match_id", matchId}},
              {Result::SPLIT_BLACK_JACK, MiniGameFailure::BLACK_JACK, Arrival::InTime});
}

void IService::hitBlackJack(const Value& matchId) {
  callService({{"method", "BJHit"}, {"match_id", matchId}},
              {Result::HIT_BLACK_JACK, MiniGameFailure::BLACK_JACK, Arrival::InTime});
}

void IService::doubleBlackJack(const Value& matchId) {
  callService({{"method", "BJDouble"}, {"match_id", matchId}},
              {Result::DOUBLE_BLACK_JACK, MiniGameFailure::BLACK_JACK, Arrival::InTime});
}

void IService::standBlackJack(const Value& matchId) {
  // Like the other moves it has its own success name but the common blackjack failure, so a
  // handler of that failure must cope with any of the five moves.
  callService({{"method", "BJStand"}, {"match_id", matchId}},
              {Result::STAND_BLACK_JACK, MiniGameFailure::BLACK_JACK, Arrival::InTime});
}

}  // namespace bg
