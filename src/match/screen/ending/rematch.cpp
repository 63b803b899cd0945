/*
 * Brings about another match against the same opponent. On the opponent's side, room messages or,
 * for the bot, two delayed calls tell the end-game popup that an offer came or that the opponent
 * left. On the player's side, offer() checks the player's coins and then a human opponent's, and
 * both paths meet in offerIfBothCanPay(), which sends the offer or puts the popup back. Replies
 * may be late, so the steps that touch the popup look it up anew.
 */
#include "match/screen/ending/rematch.h"

#include "app/helpers/i18n.h"
#include "app/helpers/utils.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "match/result/end_game_popup.h"
#include "model/player/my_wallet.h"
#include "protocol/requests.h"
#include "room/client/room_logic.h"
#include "runtime/world/world.h"

namespace bg {

Rematch::Rematch(Ref<GameSession> shared, Listeners listeners)
    : ScreenPart(std::move(shared)), listeners_(std::move(listeners)) {
  ui.onService(BGLoaderEvent::COINS, {this, &Rematch::gotCoins});
}

Ref<EndGamePopup> Rematch::endPopup() const {
  return view().msmGame()->getCurrentPopup().as<EndGamePopup>();
}

bool Rematch::canOpponentPay() const {
  return session->opUser->tokensInLeague() >= session->level->minBet;
}

// The opponent's side.

void Rematch::resultShown() {
  if (!session->isSingle) return;
  const XML_opponent_rematch& habits = StaticConfig->config->opponent.rematch;
  // habits.max is inclusive: with a limit of 3 the bot can still agree after the third match, but
  // not after the fourth.
  botWantsRematch_ = World::current().random().next() < habits.accept_rematch_probability &&
                     session->totalMatches <= habits.max && canOpponentPay();
  if (botWantsRematch_)
    botOffer_ = ui.later(Utils::random(2, 6), {this, &Rematch::botOfferRematch});
  // An offer comes after 2 to 6 seconds, so a patience of at least 60 leaves the player time to
  // answer it.
  const std::int32_t patience = botWantsRematch_ ? Utils::random(60, 120) : Utils::random(4, 10);
  botLeave_ = ui.later(patience, {this, &Rematch::opponentLeft});
}

/// What the bot had planned for the last result must not reach the next one.
void Rematch::newMatch() {
  botOffer_.cancel();
  botLeave_.cancel();
}

void Rematch::botOfferRematch() {
  // After the player's very first match the bot does not offer by itself, yet botWantsRematch_
  // stays true, so an offer from the player is still taken up.
  const bool wasFirstMatchEver = session->totalMatches == 1 && session->myUser->totalMatches() == 1;
  if (wasFirstMatchEver || !canOpponentPay()) return;
  if (const Ref<EndGamePopup> popup = endPopup()) popup->opponentOfferRematch();
}

void Rematch::got_agreement_change(const Got_agreement_change& change) {
  const Ref<EndGamePopup> popup = endPopup();
  if (!popup || change.lastUser != session->opUser->id) return;
  if (change.message.is<Do_agree_new_match>()) {
    popup->opponentOfferRematch();
  } else if (change.rejectedMessage.is<Do_agree_new_match>()) {
    opponentLeft();
  }
}

/// One who has a second connection is still there, and could accept the player's offer later.
void Rematch::opponentLeft() {
  const Ref<EndGamePopup> popup = endPopup();
  if (!popup || popup->didOpponentLeave()) return;
  RoomLogic::SINGLETON()->chatChannel()->send(Do_clear_agreement{});
  popup->opponentLeft();
}

// The player's side.

void Rematch::offer(const Text& firstGameMatchId) {
  firstGameMatchId_ = firstGameMatchId;
  // The wait starts before the request, because gotOwnCoins() drops a reply that finds nothing
  // waiting.
  ui.answer().begin({this, &Rematch::notOffered});
  MyWallet::instance()->getCoins({this, &Rematch::gotOwnCoins});
}

void Rematch::gotOwnCoins() {
  if (!ui.answer().isWaiting()) return;
  if (session->isSingle) return offerIfBothCanPay();
  // gotCoins() hears COINS events from the constructor on, and acts on one only while this flag is
  // up.
  waitsForOpponentCoins_ = true;
  service()->getCoins(session->opUser->id);
}

void Rematch::gotCoins(const BGLoaderEvent& result) {
  if (!waitsForOpponentCoins_) return;
  const std::optional<Balance> balance = Balance::from(result, session->opUser->id);
  if (!balance) return;
  waitsForOpponentCoins_ = false;
  session->opUser->setTokensInLeague(balance->current());
  offerIfBothCanPay();
}

void Rematch::offerIfBothCanPay() {
  // Ends the wait first, so that its timeout cannot call notOffered() after an offer has gone out.
  ui.answer().end();
  const Ref<EndGamePopup> popup = endPopup();
  // Either player may have moved on while the balances were on their way.
  if (!popup || popup->didOpponentLeave()) return;
  if (MyWallet::instance()->currentBalance() < session->level->minBet) {
    notOffered();
    return listeners_.onTooFewCoins();
  }
  if (!canOpponentPay()) {
    notOffered();
    view().msmMeta()->showGeneralPopup(
        {.texts = {{"txt", I18n::getVar("Opponent doesn't have enough coins")}}, .withClose = true},
        {.background = true, .tween = true, .type = PopupType::OPPONENT_DONT_HAVE_ENOUGH_COINS});
    return;
  }
  if (session->isSingle && !botWantsRematch_) return;  // the bot leaves soon, without an answer
  // A rematch is counted when this offer completes the agreement: at once for a willing bot, and
  // against a person only if their offer is already in.
  listeners_.sendStartOffer();
  if (session->isSingle || popup->didOpponentOfferRematch())
    service()->countRematch(firstGameMatchId_);
}

void Rematch::notOffered() {
  waitsForOpponentCoins_ = false;
  if (const Ref<EndGamePopup> popup = endPopup()) popup->rematchNotOffered();
}

}  // namespace bg
