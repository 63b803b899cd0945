/*
 * Turns server messages and screen requests into callbacks for the game, queued in the container,
 * and into requests on the channel. A server message runs through the handlers here before the
 * container sees it, so what they queue for the game comes ahead of what the container adds for
 * the same message. The list of bets in StaticGraphics is shared by these handlers: a new match
 * fills it, finished players leave it, and the check for betting reads it. In a review, a reported
 * position sets a timer, and the timer asks the container for the next position.
 */
#include "room/game/game_main.h"

#include "config/static_config.h"
#include "framework/collections/lists.h"
#include "protocol/old_board.h"
#include "protocol/requests.h"
#include "room/game/agreement_data.h"
#include "room/game/game_container.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Logger> ignoredOffers{"IGNORE_OFFER", 10};

/// Whether all players can still pay more than the pot.
bool canGameSendBet(const Stake& pot) {
  // The comparison is strict: with a pot of 100, players holding 150 and 100 give false, because
  // 100 is not more than 100. A pot that names more than one id, or a single remaining bet, gives
  // false before any tokens are compared.
  const auto& bets = StaticGraphics->ongoingPlayerBets;
  if (pot.getIds().size() > 1 || bets.size() == 1) return false;
  return std::all_of(bets.begin(), bets.end(), [&](const Ref<PlayerBet>& bet) {
    return bet->player->tokensInLeague() > pot.tokensInLeague();
  });
}

}  // namespace

GameMain::GameMain(const Ref<RoomDisplay>& display, const Ref<Channel>& gameChannel)
    : display_(display), gameChannel_(gameChannel) {
  // The container keeps only a weak reference back to this object, so the two do not keep each
  // other alive.
  gameContainer_ = make<GameContainer>(this, display, gameChannel);
}

void GameMain::gotServerCallback(const Record& message) {
  deliver(*this, message);
  // This message has no handler in this class, so it is queued here directly.
  if (message.is<API_Got_no_available_moves>()) gameContainer_->sendCallback(message);
  gameContainer_->gotServerCallback(message);
}

void GameMain::got_new_match(const Got_new_match& match) {
  for (const Got_stored_user_data& player : match.allPlayers) {
    const Ref<User> user = User::staticGet(player.user_id);
    // The details must be filled in before the next call, since passUserInfo passes a user to the
    // game just once.
    if (user->isUnknownUserTemplate) user->updateFromPairs(player.pairs);
    passUserInfo(user);
  }
  // The exchange returns the old value, so this block runs for the first match of the instance and
  // is skipped afterwards.
  if (!std::exchange(isFirstMatchStarted_, true)) {
    display_.lock()->closeAllMessages();
    passCustomInfo({{API_Message::CUSTOM_INFO_KEY_reflection, Dict::make()},
                    {API_Message::CUSTOM_INFO_KEY_i18n, Dict::make()},
                    {API_Message::CUSTOM_INFO_KEY_myUserId, StaticConfig->my_user_id}});
  }
  passCustomInfo({{API_Message::CUSTOM_INFO_KEY_secondsPerMatch, match.seconds_per_match},
                  {API_Message::CUSTOM_INFO_KEY_secondsPerMove, match.seconds_per_move}});
  display_.lock()->closeAllMessages();

  List<Ref<PlayerBet>> bets = StaticGraphics->ongoingPlayerBets;
  // The players of the last match must have left the list through got_match_over_info, or their
  // bets would mix with the new ones.
  StaticFunctions::assert_(bets.empty(), "GameMain: ", bets);
  const auto& started = match.startedMsg.as<API_GotMatchStarted>();
  // With allPlayerIds 1, 2, 3 and finishedPlayerIds 2, bets are made for 1 and 3.
  for (const std::int32_t userId :
       StaticFunctions::subtractArray(started.allPlayerIds, started.finishedPlayerIds)) {
    bets.add(make<PlayerBet>(User::staticGet(userId)));
  }
  // This has to follow the loop, because canGameSendBet looks at the bets of the new match.
  passCustomInfo({{API_Message::CUSTOM_INFO_KEY_canBet, canGameSendBet(Stake::empty())}});
}

void GameMain::got_stakes_changed(const Got_stakes_changed& stakes) {
  passCustomInfo({{"stakePot", stakes.pot.encode()},
                  {API_Message::CUSTOM_INFO_KEY_canBet, canGameSendBet(stakes.pot)}});
}

void GameMain::got_reserved_stakes(const Got_reserved_stakes& stakes) {
  const auto bet = General::equality_find(StaticGraphics->ongoingPlayerBets, stakes.user_id);
  // A user without a bet, such as a player who has already finished, is ignored.
  if (!bet) return;
  bet->total_reserved = stakes.total_reserved;
  bet->reserve_left = stakes.reserve_left;
}

void GameMain::got_match_over_info(const Got_match_over_info& info) {
  const auto& bets = StaticGraphics->ongoingPlayerBets;
  for (const std::int32_t userId : containerMatchOver2Ids(info.finishedPlayers)) {
    // The removal happens inside the argument of the assertion, so the call is needed even where
    // the check is not. A player named twice fails it, as the first removal has taken the bet.
    StaticFunctions::assert_(General::equality_remove(bets, userId) != nullptr,
                             "got_match_over_info", userId, bets);
  }
  display_.lock()->closeAllMessages();
}

void GameMain::passUserInfo(const Ref<User>& user) {
  // The flag is set before the callback is queued, so later changes to the same user send nothing
  // more.
  if (std::exchange(user->didPassToGame, true)) return;
  gameContainer_->sendCallback(API_GotUserInfo{user->id, user->asInfoEntries()});
}

void GameMain::gotUserChanged(const GotUserChanged& change) {
  if (change.changeType != EnumChangeType::REMOVED) return passUserInfo(change.user);
  gameContainer_->sendCallback(API_GotUserDisconnected{change.user->id});
}

void GameMain::passCustomInfo(const Dict& info) {
  gameContainer_->sendCallback(createGotCustomInfo(info));
}

void GameMain::doChatIsInFocus(bool isInFocus) {
  passCustomInfo({{API_Message::CUSTOM_INFO_KEY_isFocusInChat, isInFocus}});
}

void GameMain::doChooseToLose() {
  gameChannel_->send(Do_chose_to_lose{});
}

void GameMain::doSendOffer(const Record& offer) {
  if (offer.isNull()) return gameChannel_->send(Do_clear_agreement{});
  const bool startsMatch = OngoingMatch::isStartingGameMsg(offer);
  // An offer to start a match fits only when none is in progress, and any other offer only when
  // one is. Equal values therefore mean the wrong moment: a starting offer during a match is true
  // == true and is ignored.
  if (startsMatch == StaticGraphics->isGameInProgress()) {
    return ignoredOffers->info("Ignored offer:", offer);
  }
  disableOffers();
  gameChannel_->send(Do_agree_on{offer, startsMatch ? OngoingMatch::getIdsFromStartingGameMsg(offer)
                                                    : StaticGraphics->getOngoingPlayerIds()});
}

void GameMain::got_agreement_change(const Got_agreement_change& change) {
  // Without a pending proposal the players may offer again at once. A rejected one keeps offers
  // disabled for 25000 milliseconds, and one still open leaves them disabled with no timer started
  // here.
  if (change.lastUser == -1 || isAgreementReached(change)) return enableOffers();
  disableOffers();
  if (!change.rejectedMessage) return;
  offersTimer_.start({this, &GameMain::enableOffers}, MIN_INTERVAL_BETWEEN_OFFERS_MILLI);
}

void GameMain::disableOffers() {
  // Outside a match the flag is left alone, because the first condition ends the test before the
  // exchange. During a match the screens are told only when the flag changes.
  if (!StaticGraphics->isGameInProgress() || std::exchange(areOffersDisabled_, true)) return;
  display_.lock()->passToRoomGraphics(GotDisableOffers{false});
}

void GameMain::enableOffers() {
  if (!std::exchange(areOffersDisabled_, false)) return;
  display_.lock()->passToRoomGraphics(GotDisableOffers{true});
}

void GameMain::got_directly_to_game(const Got_directly_to_game& direct) {
  if (direct.message.is<API_Got_move_number>()) {
    const auto& number = direct.message.as<API_Got_move_number>();
    // The added one counts the present as a position: a total_moves_num of 5 gives the positions 0
    // to 5, so totalMoves_ is 6.
    gotMoveNumber(number.current_move_num, number.total_moves_num + 1);
  }
  gameContainer_->sendCallback(direct.message);
}

void GameMain::gotMoveNumber(std::int32_t currentMove, std::int32_t totalMoves) {
  // A repeated report must not restart the timer of a running replay.
  if (currentMove == currentMove_ && totalMoves == totalMoves_) return;
  currentMove_ = currentMove;
  totalMoves_ = totalMoves;
  // The screens count the last recorded move and the present as one.
  const bool isPresent = currentMove == totalMoves - 1;
  // With totalMoves 6, the present is 5 and is shown as 4 of 5, just like position 4.
  display_.lock()->passToRoomGraphics(
      GotMoveNum{isPresent ? currentMove - 1 : currentMove, totalMoves - 1});
  scheduleAutoJump();
}

void GameMain::doJumpToMove(std::int32_t move) {
  // A request for the last recorded move means the present: with totalMoves_ 6, position 4 becomes
  // 5, while 3 stays 3. An automatic replay takes this path too, so it steps from 3 to 5.
  jumpToMove(move == totalMoves_ - 2 ? totalMoves_ - 1 : move);
}

void GameMain::jumpToMove(std::int32_t move) {
  // While the total is still -1, this refuses every move.
  if (move < 0 || move >= totalMoves_ || move == currentMove_) return;
  gameContainer_->doJumpToMove(currentMove_, move);
}

void GameMain::doSetAutoJumpSpeed(double speed) {
  autoJumpSpeed_ = speed;
  scheduleAutoJump();
}

void GameMain::boardCalledDoRegister() {
  doSetAutoJumpSpeed(0);
}

bool GameMain::canAutoJump() const {
  // A positive speed also keeps the division in scheduleAutoJump away from zero. At the present
  // there is no next move to wait for.
  return autoJumpSpeed_ > 0 && currentMove_ >= 0 && totalMoves_ >= 0 &&
         currentMove_ != totalMoves_ - 1;
}

void GameMain::scheduleAutoJump() {
  if (!canAutoJump()) return;
  // A gap of 3000 milliseconds at speed 2 gives a delay of 1500. The limits below keep the result
  // at 1 or more and inside the range of the integer cast.
  const double delay = gameContainer_->getNextUpdateTime(currentMove_) / autoJumpSpeed_;
  // Two moves may have been recorded at the same time.
  const double possible = std::clamp(delay, 1.0, double{INT32_MAX});
  autoJumpTimeout_.start({this, &GameMain::autoJump}, static_cast<std::int32_t>(possible));
}

void GameMain::autoJump() {
  // The test is repeated because setting the speed to 0, or reaching the present, does not clear a
  // timer that is already running.
  if (canAutoJump()) doJumpToMove(currentMove_ + 1);
}

API_GotCustomInfo GameMain::createGotCustomInfo(const Dict& info) {
  List<InfoEntry> entries = List<InfoEntry>::make();
  for (const auto& [key, value] : info) entries.add({key, value});
  return {entries};
}

List<std::int32_t> GameMain::containerMatchOver2Ids(const List<ContainerMatchOver>& players) {
  List<std::int32_t> ids = List<std::int32_t>::make();
  for (const ContainerMatchOver& player : players) ids.add(player.playerId);
  return ids;
}

void GameMain::iOS_Reset() {
  gameContainer_->iOS_Reset();
  // Both timers stop before display_ is dropped, since enableOffers would use it when its timer
  // fires.
  offersTimer_.clear();
  autoJumpTimeout_.clear();
  StaticGraphics->ongoingPlayerBets = List<Ref<PlayerBet>>::make();
  display_ = nullptr;
  gameChannel_ = nullptr;
}

Text GameMain::toString() const {
  return QDRJSON::instanceToString("GameMain",
                                   {{"gameContainer", gameContainer_},
                                    {"areOffersDisabled", areOffersDisabled_},
                                    {"total_moves_num", totalMoves_},
                                    {"ongoingPlayerBets", StaticGraphics->ongoingPlayerBets}});
}

}  // namespace bg
