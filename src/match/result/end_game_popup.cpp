/*
 * Shows the end of a match in stages. init shows win or loss at once, and showResult fills in the
 * amounts when they are known and starts a chain: countAmount runs the amount, showTip takes off a
 * dealer's tip if there is one, and showOutcome moves the balance and brings in the reason.
 * amounts_ carries the figures through that chain, so it is set before the first count. Meanwhile
 * the opponent's offer or departure switches the rematch button, its bubble and the status text
 * that replaces them.
 */
#include "match/result/end_game_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "match/bot/bot_user.h"
#include "match/result/result_texts.h"
#include "model/match/game.h"
#include "model/player/drop_potential.h"
#include "model/player/tokens_animation.h"
#include "model/stats.h"
#include "popups/game_score_panel.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/data/number.h"
#include "runtime/input/input.h"
#include "runtime/tween/tween.h"
#include "social/shares/share.h"

#include <algorithm>

namespace bg {

namespace {

// The children of the layer that stays hidden until the result has come.
constexpr const char* RESULT_LAYER = "result";
constexpr const char* REMATCH_BTN = "result/rematch_btn";
constexpr const char* RESULT_PLAY_BTN = "result/play_btn";
constexpr const char* RESULT_DOUBLE_BTN = "result/double_btn";
constexpr const char* WIN_TXT = "result/win_txt";
constexpr const char* BALANCE_TXT = "result/balance_txt";
constexpr const char* REASON_TXT = "result/reason_txt";
constexpr const char* REMATCH_TXT = "result/rematch_txt";
constexpr const char* REMATCH_BUBBLE = "result/rematch_bubble";

constexpr const char* WIN_CUE = "bg_win_cue";
constexpr const char* LOSE_CUE = "bg_lose_cue";

constexpr double BADGE_ROOM = 27;
constexpr double POP_IN_SECONDS = 0.1;
constexpr double EARLY_TAP_SECONDS = 0.5;
constexpr double RESULT_FADE_SECONDS = 0.5;
constexpr double DOUBLE_BUTTON_DELAY = 2;

// The text names what the loser did, so isWin picks whose act it was: CHOSE_TO_LOSE reads
// "Opponent resigned" for a winner and "You resigned" for a loser. A reason not handled here gives
// an empty text.
Text reasonText(EnumMatchOver reason, bool isWin) {
  if (reason == EnumMatchOver::DISCONNECTED) return I18n::getVar("Opponent disconnected");
  if (reason == EnumMatchOver::CHOSE_TO_LOSE) {
    return I18n::getVar(isWin ? "Opponent resigned" : "You resigned");
  }
  if (reason == EnumMatchOver::MOVE_TIMEOUT) {
    return I18n::getVar(isWin ? "Opponent ran out of time" : "You ran out of time");
  }
  if (reason == EnumMatchOver::NORMAL_FINISH) return isWin ? "You won" : "You lost";
  return "";
}

void closeTips() {
  Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, Tutorial::REMATCH_BTN);
  Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, Tutorial::CLOSE_WIN_MESSAGE);
}

}  // namespace

EndGamePopup::EndGamePopup(const Ref<GameScreen>& game, bool isWin,
                           const ContainerMatchOver& opPlayer, Callback<> onClose)
    : Popup(assets()->newEndGamePopup()),
      game_(game),
      isWin_(isWin),
      opPlayer_(opPlayer),
      onClose_(std::move(onClose)) {}

void EndGamePopup::init() {
  ui.button(REMATCH_BTN, "endGamePopup.rematchBtn", I18n::getVar("Play again"),
            {this, &EndGamePopup::rematch});
  ui.button(RESULT_PLAY_BTN, "endGamePopup.playAgainBtn", I18n::getVar("Play New Opponent"),
            {this, &EndGamePopup::playNewOpponent});
  ui.button(RESULT_DOUBLE_BTN, "endGamePopup.doubleBtn", I18n::getVar("Double or nothing"),
            {this, &EndGamePopup::playDoubleOrNothing});
  ui.button("close_btn", "endGamePopup.closeBtn", {this, &EndGamePopup::close});
  // Hiding the layer hides all that lies in it. Its double button, reason, status and bubble are
  // also hidden one by one, so that they stay hidden when showResult shows the layer.
  for (const char* child : {RESULT_LAYER, RESULT_DOUBLE_BTN, REASON_TXT, REMATCH_TXT,
                            REMATCH_BUBBLE, "close_btn", "tip_txt"}) {
    ui.hide(child);
  }
  ui.get(REMATCH_BUBBLE)->setPointerEnabled(false);
  ui.get(REMATCH_BUBBLE)->setChildrenEnabled(false);
  // The panel is optional in the art; without one scorePanel_ stays null, which setScore and
  // showResult check.
  if (ui.has("score_panel")) {
    scorePanel_ = ui.own(make<GameScorePanel>(ui.get("score_panel"), opPlayer_.playerId));
    ui.hide("score_panel");
  }

  ui.get<Clip>("win_title")->stopAt(isWin_ ? "win" : "lose");
  if (!isWin_) ui.get<TextField>(WIN_TXT)->setFormat({.colour = LOST_AMOUNT_COLOUR});
  ui.get<Clip>("win_type")->stopAt("x1");
  playCueSound(isWin_);
  ui.show("coins_ani");
  ui.get<Clip>("coins_ani")->play();
  // The close button stays hidden until this wait calls back, or until showResult ends the wait
  // and shows the button itself.
  ui.answer().begin({this, &EndGamePopup::showCloseButton}, {.coinsAtStake = true});
}

void EndGamePopup::playCueSound(bool isWin) {
  SoundManager::instance()->playSoundSfx(isWin ? WIN_CUE : LOSE_CUE);
}

void EndGamePopup::setScore(const List<std::int32_t>& scores) {
  if (scorePanel_) scorePanel_->setScore(scores);
}

void EndGamePopup::showResult(std::int32_t winType, std::int32_t bet, std::int32_t delta,
                              std::int32_t dealerTip, std::int32_t currentTokens, bool isDon) {
  ui.answer().end();
  // A win with bet 100, delta 90, tip 5 and 1085 coins now gives 1085 - 90 + 5 = 1000 before the
  // match. The sums are worked in double, because in 32-bit integers they could overflow.
  amounts_ = {.bet = static_cast<double>(bet),
              .delta = static_cast<double>(delta),
              .dealerTip = isWin_ ? static_cast<double>(dealerTip) : 0,
              .prevTokens = static_cast<double>(currentTokens) - delta + dealerTip,
              .currentTokens = static_cast<double>(currentTokens)};
  isDon_ = isDon;

  ignoreEarlyTaps();
  ui.show(RESULT_LAYER);
  if (scorePanel_) ui.show("score_panel");
  checkDoubleOrNothing();
  ui.text(BALANCE_TXT, balanceText(wrapToInt(amounts_.prevTokens)));
  ui.get<Clip>("coins_ani")->stop();
  ui.hide("coins_ani");
  if (isWin_ && winType >= 2) SoundManager::instance()->playSoundSfx("bg_win_applause");
  if (isWin_ && !Environment::isMirvo()) registerWinPost(winType);
  showCloseButton();
  showTutorials();
  showWinType(winType);

  if (!isWin_) DropPotential::analyze(wrapToInt(amounts_.prevTokens), currentTokens);
  if (game_.lock()->isSingle()) settleBot();
  // A winner's count starts from the stake: with bet 100, delta 90 and tip 5 it runs from 100 to
  // 190, and showTip then takes it down to 185. A loser's count starts from 0.
  const double start = isWin_ ? amounts_.bet : 0;
  countAmount(start, start + amounts_.delta,
              amounts_.dealerTip > 0 ? &EndGamePopup::showTip : &EndGamePopup::showOutcome);
}

/// When the clock runs out, a finger may still be moving checkers where the buttons appear.
void EndGamePopup::ignoreEarlyTaps() {
  setChildrenEnabled(false);
  ui.later(EARLY_TAP_SECONDS, {this, [this] {
                                 setChildrenEnabled(true);
                                 Input::current().forgetClick();
                               }});
}

void EndGamePopup::showCloseButton() {
  ui.show("close_btn");
}

void EndGamePopup::showWinType(std::int32_t winType) {
  ui.get<Clip>("win_type")->stopAt("x" + std::to_string(std::clamp(winType, 1, 3)));
  if (winType < 2) return;
  for (const char* path : {WIN_TXT, "tip_txt", REASON_TXT, BALANCE_TXT}) {
    const auto text = ui.get<TextField>(path);
    // The shift adds to the current place, so a second call for the same popup would move the
    // texts another 27 down.
    text->setY(text->y() + BADGE_ROOM);
  }
}

void EndGamePopup::registerWinPost(std::int32_t winType) const {
  Globals->shareSource = "congratulation";
  // The table is looked at only when the match is not a single-player one, and it may be null; the
  // order of the tests guards the access.
  const bool isInvite =
      !game_.lock()->isSingle() && Game->table && Game->table->tableInfo.isSentInvitation;
  Share::addShare(make<ShareWin>(
      ShareWin::Match{.winType = winType, .isInvite = isInvite, .opponentId = opPlayer_.playerId}));
}

void EndGamePopup::showTutorials() {
  if (isPoppingIn()) {  // the buttons reach their places when the popup has popped in
    ui.later(POP_IN_SECONDS, {this, &EndGamePopup::showTutorials});
    return;
  }
  const bool isPhone = Environment::isPhone();
  // The button is hidden if the opponent has left already, and then just the close tip is offered.
  if (const auto button = ui.get<Button>(REMATCH_BTN); button->visible()) {
    Tutorial::INSTANCE->tryShow2(
        {Tutorial::GAME, Tutorial::REMATCH_BTN, assets()->newTutorialRematch(),
         I18n::getVar("Rematch"), I18n::getVar("Click ‘Play again’ to start a rematch.")},
        button, isPhone ? Point{button->width() / 2, 15} : Point{85, 40});
  }
  Tutorial::INSTANCE->tryShow2(
      {Tutorial::GAME, Tutorial::CLOSE_WIN_MESSAGE, assets()->newTutorialCloseWin(),
       I18n::getVar("Close"), I18n::getVar("Close this message to start a new match.")},
      ui.get<Button>("close_btn"), isPhone ? Point{21, 34} : Point{10, -4});
}

/// The bot's balance exists only on this client.
void EndGamePopup::settleBot() const {
  const Ref<User> bot = BotUser->user;
  const double stake = std::abs(amounts_.delta);
  // The bot's change is the reverse of the player's: it loses the stake when the player wins, and
  // otherwise gains it less a tip, which is due if its level and the bet both reach their minimum.
  // With stake and bet 100 and a percentage of 0.05, the tip is 10 and the change 90.
  double change = -stake;
  if (!isWin_) {
    const XML_tip_to_dealer& rule = StaticConfig->config->tip_to_dealer;
    const bool paysTip = bot->xp_level() >= rule.min_xp_level && amounts_.bet >= rule.min_bet;
    change = stake - (paysTip ? wrapToInt(rule.percentage * (stake + amounts_.bet)) : 0);
  }
  // Added in double and then clamped, so a bot with 30 coins that loses 100 ends at 0 instead of
  // below it.
  bot->setTokensInLeague(
      wrapToInt(std::clamp<double>(bot->tokensInLeague() + change, 0, INT32_MAX)));
}

void EndGamePopup::countAmount(double from, double to, void (EndGamePopup::*then)()) {
  // Shown at once, so the text does not keep its old content until the first update.
  showAmount(wrapToInt(from));
  TokensAnimation::addAnimation(this, {.from = wrapToInt(from),
                                       .to = wrapToInt(to),
                                       .onUpdate = {this, &EndGamePopup::showAmount},
                                       .onComplete = {this, then}});
}

void EndGamePopup::showAmount(std::int32_t amount) {
  ui.text(WIN_TXT, amountText(isWin_ ? "+" : "-", amount));
}

void EndGamePopup::showTip() {
  const Ref<TextField> tip =
      ui.text("tip_txt", I18n::getVar("Tip the dealer $$tip$", {{"tip", amounts_.dealerTip}}));
  tip->setVisible(true);
  tip->setAlpha(0);
  tween(tip, {.alpha = 1}, RESULT_FADE_SECONDS);
  const double pot = amounts_.bet + amounts_.delta;
  countAmount(pot, pot - amounts_.dealerTip, &EndGamePopup::showOutcome);
}

void EndGamePopup::showOutcome() {
  const auto showBalance = [this](std::int32_t coins) { ui.text(BALANCE_TXT, balanceText(coins)); };
  TokensAnimation::addAnimation(this, {.from = wrapToInt(amounts_.prevTokens),
                                       .to = wrapToInt(amounts_.currentTokens),
                                       .onUpdate = {this, showBalance}});
  showReason();
}

/// The reason takes the place of the tip line.
void EndGamePopup::showReason() {
  const Ref<TextField> reason = ui.text(REASON_TXT, reasonText(opPlayer_.reason, isWin_));
  reason->setVisible(true);
  reason->setAlpha(0);
  // The tip is gone at 1.5 seconds, just when the reason starts to appear, so the two texts do not
  // overlap.
  tween(ui.get<TextField>("tip_txt"), {.alpha = 0}, RESULT_FADE_SECONDS, {.delay = 1});
  tween(reason, {.alpha = 1}, RESULT_FADE_SECONDS, {.delay = 1.5});
}

void EndGamePopup::opponentOfferRematch() {
  // Remembered, because showStatus hides the bubble and rematchNotOffered has to bring it back.
  opponentOfferRematch_ = true;
  ui.show(REMATCH_BUBBLE);
}

void EndGamePopup::opponentLeft() {
  opponentOfferRematch_ = false;
  // A repeated call stops here, so the double button is not put on its timer twice.
  if (std::exchange(opponentLeft_, true)) return;
  showStatus(I18n::getVar("Opponent left"));
  Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, Tutorial::REMATCH_BTN);
  checkDoubleOrNothing();
}

/// The status takes the place of the rematch button.
void EndGamePopup::showStatus(const Text& status) {
  ui.hide(REMATCH_BTN);
  ui.hide(REMATCH_BUBBLE);
  ui.text(REMATCH_TXT, status);
  ui.show(REMATCH_TXT);
}

void EndGamePopup::rematchNotOffered() {
  // Once the opponent has left, the status must stay: there is nobody to offer a rematch to.
  if (opponentLeft_) return;
  ui.hide(REMATCH_TXT);
  ui.show(REMATCH_BTN);
  ui.show(REMATCH_BUBBLE, opponentOfferRematch_);
}

void EndGamePopup::checkDoubleOrNothing() {
  // showResult and opponentLeft may come in either order. Both call this after setting their own
  // flag, so whichever comes second starts the delay.
  if (!isDon_ || !opponentLeft_) return;
  ui.later(DOUBLE_BUTTON_DELAY, {this, &EndGamePopup::showDoubleButton});
}

void EndGamePopup::showDoubleButton() {
  showOnceCalm(RESULT_DOUBLE_BTN, {this, [this] {
                                     ui.hide(REMATCH_TXT);
                                     KontAgent::trackEvent("Double or nothing", "Show");
                                   }});
}

void EndGamePopup::rematch() {
  closeTips();
  showStatus(I18n::getVar("Waiting.."));
  game_.lock()->sendRematchOffer();
  KontAgent::trackEvent("Click Rematch");
}

void EndGamePopup::playNewOpponent() {
  Globals->isFirstBot = false;
  closeTips();
  game_.lock()->playAgain();
  KontAgent::trackEvent("Click Find New Opponent", "From Win Message");
}

void EndGamePopup::playDoubleOrNothing() {
  closeTips();
  ui.hide(RESULT_DOUBLE_BTN);
  const auto play = ui.get<Button>(RESULT_PLAY_BTN);
  // A width of 120 gives x = -60, which centres the button on zero now that the double button is
  // hidden.
  play->setX(-play->width() / 2);
  SoundManager::instance()->stopSoundSfx(WIN_CUE);
  SoundManager::instance()->stopSoundSfx(LOSE_CUE);
  ++Stats->playDONCounter;
  game_.lock()->playDoubleOrNothing();
  KontAgent::trackEvent("Double or nothing", "Accept", std::to_string(Stats->playDONCounter));
}

void EndGamePopup::close() {
  Globals->isFirstBot = false;
  closeTips();
  onClose_();
}

void EndGamePopup::dispose() {
  Popup::dispose();
  // The fades of showTip and showReason and the counts of the amount and the balance may still be
  // running; left alone, they would go on changing the texts of a popup that has been disposed.
  cancelTweens(ui.get<TextField>("tip_txt"));
  cancelTweens(ui.get<TextField>(REASON_TXT));
  TokensAnimation::removeAll(this);
}

}  // namespace bg
