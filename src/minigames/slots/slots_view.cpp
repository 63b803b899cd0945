/*
 * Connects the controls and text fields of the panel with the bet and with the spin logic. Clicks
 * change the bet or ask the logic to spin, and the logic calls back to lock controls, start reels
 * and show wins. Changes of the bet, the balance or the free spins end in updateState, which
 * clamps the values and redraws them. One text field serves both the total bet and the last win,
 * and isWinShown_ tells which of them it holds. While a spin runs the bet is frozen, so updates
 * that arrive then wait until the reels stand.
 */
#include "minigames/slots/slots_view.h"

#include "app/helpers/i18n.h"
#include "app/services/kont_agent.h"
#include "app/services/purchase_source.h"
#include "minigames/common/wins_in_row_message.h"
#include "minigames/slots/info_table.h"
#include "model/player/my_wallet.h"
#include "runtime/art/art.h"

#include <algorithm>
#include <string>
#include <utility>

namespace bg::Slots {

namespace {

constexpr const char* NAME = PurchaseSource::MINIGAME_SLOTS;

void trackClick(const char* label) {
  KontAgent::trackEvent("Slots", "Board Clicks", label);
}

}  // namespace

// The logic receives this view before the reels, the win animation and the bet exist, so its
// constructor may do no more than keep the reference and subscribe. It has to be made before the
// reels and the animation, since their callbacks are bound to it.
SlotsView::SlotsView()
    : ui(Art::create("slots_panel")),
      playfield_(ui.get("playfield")),
      betTxt_(playfield_.get<TextField>("bet_txt")),
      winTxt_(playfield_.get<TextField>("winAmount_txt")),
      winLabel_(playfield_.get<TextField>("winAmount_label")),
      balanceTxt_(ui.get<TextField>("balance_txt")),
      wallet_(MyWallet::instance()),
      logic_(ui.own(make<SlotsLogic>(*this))) {
  add(ui.art());
  const Reels::Callbacks callbacks{.allStopped = {logic_, &SlotsLogic::onWheelStopped},
                                   .lineReplayed = {logic_, &SlotsLogic::onLineReplayed}};
  reels_ = ui.own(make<Reels>(playfield_.art(), callbacks));
  winAnimation_ =
      ui.own(make<WinAnimation>(Callback<>{logic_, &SlotsLogic::onWinAnimationFinished}));
  MiniGamePanel::addWindowLayer(*playfield_.art())->add(winAnimation_);

  wireControls();
  FittedText(playfield_.get<TextField>("lines_label")).set(I18n::getVar("Lines"));
  FittedText(playfield_.get<TextField>("bet_label")).set(I18n::getVar("Bet"));
  updateTotalBetText();
  balanceTxt_.setColour(MiniGamePanel::RED);
  show(Screen::Playfield);
  ui.on(wallet_, MyWalletEvent::UPDATE, {this, &SlotsView::walletUpdated});
}

// Defined here, where MyWallet is a complete type; the header only declares it.
SlotsView::~SlotsView() = default;

void SlotsView::wireControls() {
  ui.button("close_btn", "slots.closeBtn", {this, [] { MiniGamePanel::requestClose(); }});
  ui.button("buy_btn", "slots.buyBtn", MiniGamePanel::BUY_LABEL, {this, &SlotsView::buyCoins});
  ui.button("info_btn", "slots.infoBtn", {this, [this] { show(Screen::Paytable); }});
  ui.button("hide_btn", "slots.hideBtn", {this, [this] { show(Screen::Playfield); }});

  const auto control = [this](const char* name, const char* id, auto action) {
    return playfield_.button(name, id, {this, action});
  };
  control("betUp_btn", "slots.betUpBtn", [this] { changeBet(bet_.step, "Higher Bet"); });
  control("betDown_btn", "slots.betDownBtn", [this] { changeBet(-bet_.step, "Lower Bet"); });
  control("linesUp_btn", "slots.linesUpBtn", [this] { changeLines(1, "More Lines"); });
  control("linesDown_btn", "slots.linesDownBtn", [this] { changeLines(-1, "Less Lines"); });
  control("maxlines_btn", "slots.maxLinesBtn", [this] {
    // Adding nine always overshoots, and changeLines cuts the sum to nine before updateState
    // lowers it to what the balance covers. During free spins the number stays as it is.
    changeLines(logic_->freeSpins().count > 0 ? 0 : SlotsConst::NUM_LINES, "Max Lines");
  })->setLabel(I18n::getVar("Max Lines"));
  control("spin_btn", "slots.spinBtn", [this] {
    if (!maySpin("Spin")) return;
    // A manual spin ends an auto-spin run, and must do so before the spin starts, as lockUI leaves
    // the auto-spin button enabled while a run is active.
    logic_->endAutoSpins();
    logic_->doSpin();
  });
  control("autospin_btn", "slots.autoSpinBtn", [this] {
    if (maySpin("Auto Spin")) logic_->onAutoSpinClick();
  });
  resetAutoSpinsButton();
}

void SlotsView::setConfig(const Value& config) {
  // The flag is set by the first call whatever the configuration holds, so a later one cannot
  // overwrite a bet or free spins already in play.
  if (std::exchange(isConfigured_, true)) return;
  config_ = SlotsConfig::from(config);
  bet_.linesNum = config_.lines;
  // The logic must know the free spins before the update below, which reads their count for the
  // label and their bet and lines for the clamping.
  logic_->setSpinsData(config_);
  balanceTxt_.set(MiniGamePanel::dollars(balance()));
  updateButtonsAfterWinning();
  InfoTable::setInfo(ui.get("paytable"), config_, reels_->symbols());
}

std::int32_t SlotsView::balance() const {
  return wallet_->currentBalance();
}

// Screens.

void SlotsView::show(Screen screen) {
  // Remembered so that walletUpdated leaves the low-balance screen when coins arrive, but does not
  // close the paytable.
  screen_ = screen;
  for (const char* name : {"playfield", "info_btn", "close_btn"}) {
    ui.show(name, screen == Screen::Playfield);
  }
  for (const char* name : {"balance_txt", "balanceTitle_txt", "buy_btn"}) {
    ui.show(name, screen == Screen::LowBalance);
  }
  ui.show("paytable", screen == Screen::Paytable);
  ui.show("gameTitle", screen != Screen::Paytable);
  ui.show("hide_btn", screen != Screen::Playfield);
}

void SlotsView::lowBalanceAlert(bool isShown) {
  // Returning from this screen starts with a single line, the cheapest spin at a given bet.
  if (isShown) bet_.linesNum = 1;
  show(isShown ? Screen::LowBalance : Screen::Playfield);
  updateState();
}

/// The popup is a part of the playfield, and hides with it.
void SlotsView::showWinsInRow(std::int32_t count) {
  const Callback<> onLeave{this, [this] {
                             // Must be cleared before the logic is told, because isSpinDisabled
                             // stays true while the popup is held and the next spin would be
                             // turned down.
                             winsInRow_ = nullptr;
                             logic_->onWinInRowMessageComplete();
                           }};
  winsInRow_ = make<WinsInRowMessage>(count, onLeave, WinsInRowMessage::SLOTS);
  playfield_.art()->add(winsInRow_);
  KontAgent::trackEvent(NAME, "Share_WinsInRow", "Display");
}

/// A spin that takes the last coins is shown to its end, and free spins need no coins.
void SlotsView::walletUpdated() {
  balanceTxt_.set(MiniGamePanel::dollars(balance()));
  if (balance() > 0) {
    if (screen_ == Screen::LowBalance) lowBalanceAlert(false);
  } else if (!logic_->isSpinning() && logic_->freeSpins().count == 0) {
    lowBalanceAlert(true);
  }
  updateButtonsAfterWinning();
}

// Controls.

void SlotsView::changeBet(std::int32_t amount, const char* label) {
  // Lets updateState replace a displayed win with the new total bet.
  isWinShown_ = false;
  bet_.currentBet += amount;
  // From now on updateBetsAndStep no longer lifts the bet to the default, though the clamping
  // still applies.
  bet_.isChosen = true;
  updateState();
  trackClick(label);
}

void SlotsView::changeLines(std::int32_t count, const char* label) {
  isWinShown_ = false;
  logic_->endAutoSpins();
  // Only the upper end is cut here; updateState brings a number below 1 back to 1, or down to 0 if
  // no line can be paid.
  bet_.linesNum = std::min(bet_.linesNum + count, SlotsConst::NUM_LINES);
  updateState();
  trackClick(label);
}

bool SlotsView::maySpin(const char* label) {
  // A low balance does not count during a spin, so the auto-spin button can still pause a run
  // whose current spin has taken the last coins.
  const bool isLow = !logic_->isSpinning() && logic_->isLowBallance();
  if (isLow) {
    lowBalanceAlert(true);
  } else {
    trackClick(label);
  }
  return !isLow;
}

void SlotsView::buyCoins() {
  KontAgent::trackEvent(NAME, "Buy coins", "Click");
  MiniGamePanel::openCoinsStore(NAME);
}

// Called once the logic has marked the spin as running and used up a free spin, so the label
// already shows how many remain after this one.
void SlotsView::startSpin() {
  updateSpinButton();
  lockUI(true);
  updateTotalBetText();
  reels_->startSpin();
}

// Unlocking enables every button listed, even those the bet does not allow, so callers follow it
// with updateState. The auto-spin button stays enabled during a run, as a click on it is the way
// to pause.
void SlotsView::lockUI(bool on) {
  for (const char* name :
       {"betUp_btn", "betDown_btn", "spin_btn", "maxlines_btn", "linesUp_btn", "linesDown_btn"}) {
    button(name)->setEnabled(!on);
  }
  button("autospin_btn")->setEnabled(!on || logic_->autoSpinsActive());
}

// Fields.

void SlotsView::updateButtonsAfterWinning() {
  updateSpinButton();
  // The bet of a running spin stays: free spins that it wins are played with it.
  if (logic_->isSpinning()) return;
  // The range has to be renewed before the clamping in updateState, which would otherwise use the
  // limits of the old balance.
  bet_.updateBetsAndStep(config_, balance());
  updateState();
}

void SlotsView::updateState() {
  if (logic_->isSpinning()) return;
  bet_.updateState(config_, balance(), logic_->freeSpins());
  button("linesUp_btn")->setEnabled(bet_.canAddLine);
  button("linesDown_btn")->setEnabled(bet_.canRemoveLine);
  button("betUp_btn")->setEnabled(bet_.canRaise);
  button("betDown_btn")->setEnabled(bet_.canLower);
  betTxt_.set(MiniGamePanel::dollars(bet_.currentBet));
  playfield_.text("lines_txt", std::to_string(bet_.linesNum));
  // A win stays on display through wallet updates, until a new spin or a change of bet or lines
  // takes it away.
  if (!isWinShown_) updateTotalBetText();
}

void SlotsView::updateWinState(std::int32_t winSum) {
  isWinShown_ = true;
  setWinFieldText("Win Amount", winSum);
}

void SlotsView::updateTotalBetText() {
  isWinShown_ = false;
  setWinFieldText("Total Bet", bet_.totalBet());
}

void SlotsView::setWinFieldText(const Text& caption, double amount) {
  winLabel_.set(I18n::getVar(caption));
  winTxt_.set(MiniGamePanel::dollars(amount));
}

void SlotsView::updateSpinButton() {
  const std::int32_t count = logic_->freeSpins().count;
  // With three free spins left the label ends in " : 3"; with none it has no suffix.
  const std::string suffix = count > 0 ? " : " + std::to_string(count) : "";
  button("spin_btn")->setLabel(I18n::getVar("Spin") + suffix);
}

void SlotsView::updateAutoSpinButton(std::int32_t step) {
  button("autospin_btn")->setLabel(I18n::getVar("Auto Spin : ") + std::to_string(step));
}

void SlotsView::resetAutoSpinsButton() {
  button("autospin_btn")->setLabel(I18n::getVar("Auto Spin"));
}

void SlotsView::dispose() {
  ui.dispose();
  playfield_.dispose();
  removeAll();
}

}  // namespace bg::Slots
