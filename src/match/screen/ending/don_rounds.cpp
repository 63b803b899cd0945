/*
 * Runs the double-or-nothing rounds that follow a match. `resultShown` keeps the match id and the
 * stake for the offer; a round then goes from the request in `play` through the server's answer
 * and the duel's animation to the result popup. Closing that popup ends the rounds or leads to the
 * recoup offer. A set `duel_` marks a running round, during which the popup layers are hidden, and
 * `removeDuel` brings them back however the round ends.
 */
#include "match/screen/ending/don_rounds.h"

#include "app/app_event.h"
#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "match/result/double_or_nothing.h"
#include "match/result/offer_play_don_popup.h"
#include "match/result/recoup_loss_popup.h"
#include "match/result/win_don_popup.h"
#include "match/screen/play/xp_awards.h"
#include "match/screen/view/game_side_bar.h"
#include "model/player/my_wallet.h"
#include "model/stats.h"

namespace bg {

namespace {

constexpr const char* DRUM_ROLL = "bg_drum_roll_loop";

}  // namespace

DonRounds::DonRounds(Ref<GameSession> shared, Ref<XpAwards> xp, Callback<> onDone)
    : ScreenPart(std::move(shared)), xp_(std::move(xp)), onDone_(std::move(onDone)) {
  Stats->playDONCounter = 0;
  ui.onService(BGLoaderEvent::DOUBLE_OR_NOTHING_RESULT, {this, &DonRounds::gotResult});
  ui.onApp(AppEvent::CLOSE_WIN_DON, {this, &DonRounds::resultClosed});
}

void DonRounds::resultShown(const EndGameDto& result, std::int32_t bet) {
  matchId_ = result.matchId;
  isDon_ = result.isDon;
  // A bet of 100 with a delta of 95 and a tip of 5 gives 190. Starting from 0.0 keeps the sum in
  // reals, so it cannot overflow on the way. After a loss the previous value stays.
  if (Stats->isWinner) donBet_ = wrapToInt(0.0 + bet + result.delta - result.tip);
}

void DonRounds::showOffer() {
  isDon_ = false;
  view().msmGame()->showPopup(make<OfferPlayDONPopup>(donBet_, session->screen.lock(), onDone_),
                              dimAndPopIn());
}

void DonRounds::play() {
  // One round at a time: a further call while a duel is on screen does nothing.
  if (duel_) return;
  isDon_ = false;
  duel_ = make<DoubleOrNothing>(GameSideBar::WIDTH);
  if (!Environment::isPhone()) {  // on a phone the duel fits itself to the board
    duel_->setScale(session->game->scaleX());
    duel_->moveTo(session->game->place());
  }
  view().layerDices()->add(duel_);
  showPopups(false);
  session->game->showDices(false);
  SoundManager::instance()->playSoundSfx(DRUM_ROLL, 1, 0, 10);
  // The wait begins before the request goes out, because `gotResult` ignores the round when
  // nothing is waiting.
  ui.answer().begin({this, &DonRounds::giveUp}, {.coinsAtStake = true});
  service()->doubleOrNothing(matchId_);
}

void DonRounds::gotResult(const BGLoaderEvent& result) {
  const std::optional<DONData> data = DONData::from(result.data);
  if (!data) return ui.answer().giveUp();
  // Set before the check for a wait, so that even an answer that comes too late corrects the
  // balance.
  MyWallet::instance()->setBalance(data->walletBalance, data->currentBalance);
  // After `giveUp` the duel is gone and `duel_` is null, so a late answer must not reach the
  // animation.
  if (!ui.answer().isWaiting()) return;
  ui.answer().end();
  SoundManager::instance()->stopSoundSfx(DRUM_ROLL);
  // Kept because the result popup, and perhaps the recoup offer, are built from it after the
  // animation.
  donData_ = *data;
  duel_->playAnimation(data->win, {this, &DonRounds::showResult});
  KontAgent::trackEvent("Double or nothing", data->win ? "win" : "lost");
}

void DonRounds::showResult() {
  removeDuel();
  view().msmGame()->showPopup(make<WinDONPopup>(session->screen.lock(), donData_),
                              {.background = true});
  xp_->showLevelUps();
}

void DonRounds::resultClosed(const AppEvent& event) {
  // On the recoup path `onDone_` is handed to the next popup, which calls it when it closes.
  if (!event.data["recoup"].as<bool>()) return onDone_();
  view().msmGame()->showPopup(make<RecoupLossPopup>(matchId_, donData_, onDone_),
                              {.background = true});
}

void DonRounds::giveUp() {
  removeDuel();
  onDone_();
}

void DonRounds::removeDuel() {
  // Emptying `duel_` first makes repeated calls harmless: `dispose` may follow a round that has
  // already ended, and then the popup layers are left alone.
  const Ref<DoubleOrNothing> duel = std::exchange(duel_, nullptr);
  if (!duel) return;
  SoundManager::instance()->stopSoundSfx(DRUM_ROLL);
  duel->dispose();
  duel->detach();
  showPopups(true);
}

void DonRounds::showPopups(bool shown) {
  view().msmGame()->setVisible(shown);
  view().msmMeta()->setVisible(shown);
  view().layerTutorial()->setVisible(shown);
}

void DonRounds::dispose() {
  removeDuel();
  ScreenPart::dispose();
}

}  // namespace bg
