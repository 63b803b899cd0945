/*
 * Keeps the stake and its ceiling in step with the wallet, the opponent's balance and the doubling
 * cube. A new stake is first a request, marked by isChangeBetRequestPending_, and becomes
 * currentBet_ when gotBet (against the bot) or got_stakes_changed (against a person) confirms it.
 * newMatch must run before the play of each match, since it clears what the last one left and sets
 * a fresh ceiling. Once the opponent's balance is known, maxBet_ can only fall until the next
 * match.
 */
#include "match/screen/play/game_stakes.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "model/match/my_tracker.h"
#include "model/player/my_wallet.h"
#include "protocol/requests.h"
#include "room/client/room_logic.h"

#include <algorithm>

namespace bg {

namespace {

std::int32_t myBalance() {
  return MyWallet::instance()->currentBalance();
}

/// The amount is wide, since a sum or a multiple of coins may not fit.
std::int32_t capped(std::int64_t amount, std::int32_t limit) {
  // Twice 1,500,000,000 is 3,000,000,000, which 32 bits cannot hold. The minimum is taken in 64
  // bits, so the cast gets a value no greater than the limit.
  return static_cast<std::int32_t>(std::min<std::int64_t>(amount, limit));
}

}  // namespace

GameStakes::GameStakes(Ref<GameSession> shared) : ScreenPart(std::move(shared)) {
  setMaxBet(0);
  view().topBar()->setCurrentBet(0);
  view().myDetails()->setBalance(myBalance());
  ui.on(MyWallet::instance(), MyWalletEvent::UPDATE, {this, &GameStakes::updateBalance});
  ui.on(session->game, EntryEvent::ACCEPTED, {this, &GameStakes::gotEntry});
}

void GameStakes::newMatch() {
  const Level& level = *session->level;
  isChangeBetRequestPending_ = false;
  currentBet_ = 0;
  storedBalance_.reset();
  view().topBar()->setCurrentBet(0);
  // The flag and the stake must be cleared by now, because updateBalance skips the limit while a
  // request is pending and adds the stake to the balance. As storedBalance_ is empty, it also
  // stores the balance for the opponent's client.
  updateBalance();
  // updateBalance can only lower the previous match's limit, so the limit is taken afresh here.
  ownLimit_ = myBalance();
  knowsOpponentBalance_ = false;
  startLimit(session->opUser->tokensInLeague());
  changeBet(level.minBet, 0);
}

void GameStakes::matchOver() {
  isChangeBetRequestPending_ = false;
  MyWallet::instance()->setSinglePlayerBet(0);
  view().msmMeta()->closePopup(PopupType::BET_FAIL);
}

/// The player may leave in mid-match.
void GameStakes::dispose() {
  ScreenPart::dispose();
  MyWallet::instance()->setSinglePlayerBet(0);
}

void GameStakes::changeBet(std::int32_t amount, std::int32_t alreadyStaked) {
  if (session->isTournamentLocation()) return;
  // The flag goes up before the request leaves, so an answer that came within the call would still
  // take it down.
  isChangeBetRequestPending_ = true;
  if (session->isSingle) {
    session->game->doStore(MatchKey::BET, amount);
    UserDetails& bot = *view().opDetails();
    // Only the increase is taken from the bot's shown balance: a raise from 100 to 200 costs it
    // another 100.
    bot.setBalance(bot.tokens() - (amount - alreadyStaked));
    return;
  }
  const Stake stake = Stake::createStakeFromTokens(amount);
  RoomLogic::SINGLETON()->doSendOffer(Do_agree_on_stakes{
      {StakeChange{session->playerIds[0], stake}, StakeChange{session->playerIds[1], stake}}});
  MyTracker::betStarted();
}

// Entries of the shared state.

void GameStakes::gotEntry(const EntryEvent& entry) {
  if (!session->isGameInProgress) return;
  const Text& key = entry.key;
  if (key == MatchKey::DOUBLE || key == MatchKey::DOUBLE_BOT || key == MatchKey::BEAVER) {
    gotDouble(fromJson<std::int32_t>(entry.value));
  } else if (key == MatchKey::BET && session->isSingle) {
    gotBet(fromJson<std::int32_t>(entry.value));
  } else if (key == MatchKey::SET_BALANCE && !session->isMe(entry.storedByUserId)) {
    // A negative balance counts as 0, so limitBy cannot bring the ceiling below the stake already
    // made.
    gotOpponentBalance(std::max(fromJson<std::int32_t>(entry.value), 0));
  }
}

void GameStakes::gotDouble(std::int32_t cube) {
  // The cube multiplies the minimum stake, not the current one. With a minimum of 100, a cube of 8
  // asks for 800, or for 500 if that is the ceiling.
  const std::int32_t bet = capped(std::int64_t{cube} * session->level->minBet, maxBet_);
  changeBet(bet, currentBet_);
  // At the ceiling another double could not raise the stake, so betting is switched off.
  if (bet == maxBet_ || session->isTournamentLocation()) setEnableBets(false);
}

void GameStakes::gotBet(std::int32_t bet) {
  isChangeBetRequestPending_ = false;
  // This needs the old currentBet_, the part already taken from the free balance, and so comes
  // before the assignment below. With 300 free and 200 staked the player can cover 500.
  setMaxBet(capped(std::int64_t{myBalance()} + currentBet_, maxBet_));
  if (bet <= maxBet_) {
    currentBet_ = bet;
  } else {
    showBetFailMessage();
    // Storing a stake that fails as well would never end.
    if (bet != currentBet_) session->game->doStore(MatchKey::BET, currentBet_);
  }
  view().topBar()->setCurrentBet(currentBet_);
  // currentBet_ is new and the flag is down by now, so the update adds the right stake to the
  // reduced balance.
  MyWallet::instance()->setSinglePlayerBet(currentBet_);  // leads to updateBalance
}

void GameStakes::gotOpponentBalance(std::int32_t balance) {
  session->opUser->setTokensInLeague(balance);
  view().opDetails()->setBalance(balance);
  if (std::exchange(knowsOpponentBalance_, true)) return limitBy(balance);
  startLimit(balance);
}

// The server's stake agreement.

void GameStakes::got_stakes_changed(const Got_stakes_changed& change) {
  isChangeBetRequestPending_ = false;
  MyTracker::betSuccess();
  // The pot holds the equal stakes of both players: 400 in it means a bet of 200.
  currentBet_ = change.pot.tokensInLeague() / 2;
  view().topBar()->setCurrentBet(currentBet_);
  MyWallet::instance()->getCoins();
}

void GameStakes::got_reserved_stakes(const Got_reserved_stakes& reserved) {
  const Stake& missing = reserved.wishToReserveMissing;
  if (!missing.isNull() && !missing.isEmpty()) showBetFailMessage();
}

void GameStakes::got_agreement_change(const Got_agreement_change& change) {
  // An offer that the match's end has rejected concerns nobody.
  if (!session->isGameInProgress || !change.rejectedMessage.is<Do_agree_on_stakes>()) return;
  if (change.lastUser == session->opUser->id) {
    RoomLogic::SINGLETON()->doSendOffer(Do_clear_agreement{});
  }
  // The opponent can also offer and withdraw a stake that this game has not asked for.
  const bool isWithdrawn = change.waitingForUsers.isNull() && change.agreedByUsers.isNull();
  if (isWithdrawn && isChangeBetRequestPending_) showBetFailMessage();
}

// The limit.

/// Both clients start from the balances that they have stored in this match, and so agree. Until
/// the opponent's arrives, the last known one stands in for it.
void GameStakes::startLimit(std::int32_t opponentBalance) {
  const Level& level = *session->level;
  setMaxBet(std::min({ownLimit_, opponentBalance, level.maxBet}));
  // Doubling needs room above the minimum. With a minimum and a ceiling of 100 there is nothing to
  // raise.
  setEnableBets(level.minBet < maxBet_);
}

void GameStakes::updateBalance() {
  const std::int32_t balance = myBalance();
  view().myDetails()->setBalance(balance);
  // The balance may already lack a raise that is not in the current stake yet.
  if (!isChangeBetRequestPending_) {
    // ownLimit_ remembers each fall, so that startLimit does not undo it when the opponent's first
    // balance arrives later.
    ownLimit_ = capped(std::int64_t{balance} + currentBet_, ownLimit_);
    limitBy(balance);
  }
  // An empty storedBalance_ equals no number, so the first balance of a match is stored, and after
  // it only changes are.
  if (session->isSingle || storedBalance_ == balance) return;
  storedBalance_ = balance;
  session->game->doStore(MatchKey::SET_BALANCE, balance);
}

/// A player can stake the free balance and what is at stake already.
void GameStakes::limitBy(std::int32_t balance) {
  const std::int32_t limit = capped(std::int64_t{balance} + currentBet_, maxBet_);
  // An unchanged ceiling leaves the enabled state alone, so this cannot undo an earlier switching
  // off.
  if (limit == maxBet_) return;
  setMaxBet(limit);
  setEnableBets(currentBet_ < maxBet_);
}

void GameStakes::setMaxBet(std::int32_t maxBet) {
  maxBet_ = maxBet;
  view().topBar()->setMaxBet(maxBet);
}

void GameStakes::setEnableBets(bool enableBets) {
  enableBets_ = enableBets && !session->isTournamentLocation();
  session->game->setEnableBets(enableBets_);
}

void GameStakes::showBetFailMessage() {
  const Dict texts{
      {"title", I18n::getVar("Attention")},
      {"txt", I18n::getVar("You or your opponent doesn't have enough coins to raise the bet")}};
  view().msmMeta()->showPopup(
      make<GeneralPopup>(assets()->newErrorPopup(),
                         GeneralPopupOptions{.texts = texts,
                                             .withAccept = true,
                                             .withClose = true,
                                             .acceptLabel = I18n::getVar("Ok")}),
      {.type = PopupType::BET_FAIL});
  // The order counts: updateBalance sets the limit only with the flag down, and it may enable
  // betting, so betting is switched off after it.
  isChangeBetRequestPending_ = false;
  updateBalance();
  setEnableBets(false);
  MyTracker::betFailed();
}

bool GameStakes::botAutoAcceptDouble() const {
  const double reserve = StaticConfig->config->opponent.double_cube_offer_auto_accept;
  const std::int32_t next = capped(2 * std::int64_t{currentBet_}, maxBet_);
  // The bot needs the next stake and a reserve on top. With a bet of 200 and a reserve of 0.5, it
  // accepts from 600 coins.
  return next * (1 + reserve) <= session->opUser->tokensInLeague();
}

}  // namespace bg
