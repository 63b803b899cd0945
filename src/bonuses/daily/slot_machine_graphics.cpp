/*
 * Takes a spin from the request to the shown result. startSpin sets the reels going and sends the
 * request, spinComplete stores the reply in result_, and tryStopWheels lets the reels roll out
 * once the reply and the minimum time are both there. BonusCount then counts the winnings, and
 * finish unlocks the buttons. A refused or abandoned spin goes back to idle instead. An empty
 * result_ means that there is nothing to show yet.
 */
#include "bonuses/daily/slot_machine_graphics.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "app/services/purchase_source.h"
#include "bonuses/daily/bonus_count.h"
#include "bonuses/daily/slot_sounds.h"
#include "bonuses/daily/wheels.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "model/player/my_wallet.h"
#include "popups/notices/login_popup.h"
#include "store/coins/page_purchase.h"
#include "store/coins/store_ids_enum.h"
#include "store/items/store.h"

namespace bg {

namespace {

constexpr double WHEELS_Y = -92;
constexpr double MINIMUM_SPIN_SECONDS = 1;
constexpr const char* COMMENT = "txt5";
constexpr const char* GOT_SPINS_PURCHASED = "gotSpinsPurchased";

void closeSlot() {
  App::dispatchEvent(AppEvent::CLOSE_SLOT);
}

}  // namespace

// The members are built in the order of their declaration: ui comes before the reels and the
// count, which need it. The count reads the member config_, since the parameter has been moved
// from.
SlotMachineGraphics::SlotMachineGraphics(SlotConfig config, const Ref<PrizeList>& prizes,
                                         const Ref<Wheels>& wheels, Callback<> spin)
    : config_(std::move(config)),
      prizes_(prizes),
      spin_(std::move(spin)),
      ui(assets()->newDailyBonusPopup()),
      wheels_(ui.own(wheels)),
      count_(make<BonusCount>(ui.art(), config_)) {
  add(ui.art());
  // The phone art may hold a marker whose height says where the reels go. It is removed once its
  // position has been read.
  const Ref<Container> marker = Environment::isPhone() ? ui.find("wheels_pos") : nullptr;
  wheels_->setY(marker ? marker->y() : WHEELS_Y);
  StaticGUI::safeRemoveChild(marker);
  ui.art()->add(wheels_);

  const Controls::Listener close{this, [] { closeSlot(); }};
  ui.button("close_popup_btn", "slot.closePopupBtn", close);
  ui.button("close_btn", "slot.closeBtn", I18n::getVar("Close"), close);
  ui.button("spin_btn", "slot.spinBtn", {this, &SlotMachineGraphics::spinAgain});
  ui.button("buy_btn", "slot.buyBtn", {this, &SlotMachineGraphics::buy});
  // Only set up here; BonusCount shows and hides this button.
  ui.button("login_btn", "slot.loginBtn", I18n::getVar("Login with " + Globals->SOCIAL_NAME),
            {this, &SlotMachineGraphics::login});
  ui.text(COMMENT, I18n::getVar("Visit tomorrow and get another free spin"));
  ui.hide("close_popup_btn");
  // Billing starts at its first use, and must be ready when the player taps Buy.
  if (Environment::isMobile()) Factory::getInstance()->getCoinsStore();

  // Any purchase may have been one of spins, also one that was paid for in an earlier run.
  ui.onService(BGLoaderEvent::PURCHASE_COMPLETE, {this, [] { service()->getSpins(); }});
  JavaScript::addCallback(GOT_SPINS_PURCHASED, {this, [] { service()->getSpins(); }});
}

SlotMachineGraphics::~SlotMachineGraphics() = default;

void SlotMachineGraphics::init(std::int32_t spins) {
  spins_ = spins;
  reset();
  spins > 0 ? startSpin() : idle();
}

void SlotMachineGraphics::dispose() {
  // Stopped first, since the end of a running count leads to finish, which uses the controls.
  count_->stop();
  ui.dispose();
  removeAll();
  JavaScript::removeCallback(GOT_SPINS_PURCHASED);
}

// States.

void SlotMachineGraphics::reset() {
  // While this is empty, tryStopWheels cannot stop the new spin on the previous prize.
  result_.reset();
  count_->reset();
  ui.hide(COMMENT);
  unlock(false);
  updateSpinsLabel();
}

void SlotMachineGraphics::idle() {
  minimumTime_.cancel();
  // A late reply to an abandoned spin can then stop the reels at once. With the timer cancelled
  // and the flag still false, tryStopWheels would turn that result away.
  hasSpunEnough_ = true;
  SlotSounds::stopSounds();
  wheels_->spinSlow();
  unlock();
  ui.show("close_popup_btn");
}

// close_popup_btn is not among these: it is hidden while a spin waits for its reply.
void SlotMachineGraphics::unlock(bool isUnlocked) {
  for (const char* name : {"spin_btn", "buy_btn", "close_btn"}) {
    ui.get<Button>(name)->setEnabled(isUnlocked);
  }
}

void SlotMachineGraphics::updateSpinsLabel() {
  ui.show("spin_btn", spins_ > 0);
  ui.show("buy_btn", spins_ <= 0);
  if (spins_ > 0) {
    ui.get<Button>("spin_btn")->setLabel(I18n::getVar("Spin ($spins$ left)", {{"spins", spins_}}));
  } else {
    // In "$$spinsPrice$" the first sign is the currency and the second opens the variable.
    ui.get<Button>("buy_btn")->setLabel(
        I18n::getVar("Buy +$spinsToBuy$ spins for $$spinsPrice$",
                     {{"spinsToBuy", config_.spinsToBuy}, {"spinsPrice", config_.spinsPrice}}));
  }
}

void SlotMachineGraphics::setSpins(std::int32_t count) {
  spins_ = std::max(count, 0);
  updateSpinsLabel();
}

// A spin.

void SlotMachineGraphics::startSpin() {
  // Taken off before the server has answered: 3 becomes 2, and giveUpSpin makes it 3 again.
  setSpins(spins_ - 1);
  ui.hide("close_popup_btn");
  wheels_->spinFast();
  hasSpunEnough_ = false;
  minimumTime_ = ui.later(MINIMUM_SPIN_SECONDS, {this, &SlotMachineGraphics::minimumTimePassed});
  // The wait begins before the request is sent, so that a reply that comes at once is not taken
  // for a late one.
  ui.answer().begin({this, &SlotMachineGraphics::giveUpSpin}, {.coinsAtStake = true});
  spin_();
}

void SlotMachineGraphics::minimumTimePassed() {
  hasSpunEnough_ = true;
  tryStopWheels();
}

/// The spin is offered again; if the server has counted it, it refuses one too many.
void SlotMachineGraphics::giveUpSpin() {
  setSpins(spins_ + 1);
  idle();
}

void SlotMachineGraphics::spinComplete(const Value& obj) {
  // Only an explicit false is a refusal; a reply without the key is read as a result.
  if (obj["success"] == Value(false)) return refused(fromJson<Text>(obj["reason"]));
  const SpinResult result = SpinResult::create(obj);
  // A reply without totalBonus leaves it at -1, and so counts as a failure.
  if (result.totalBonus < 0) return spinFailed();
  if (!ui.answer().isWaiting()) service()->getSpins();  // a late reply, to a spin given back
  ui.answer().end();
  // Clears result_, so the new one is stored after it. It also locks the buttons again, which idle
  // has unlocked if the reply is late.
  reset();
  result_ = result;
  ui.show("close_popup_btn");

  const Ref<Prize> prize = prizes_->getPrize(result.prizeId);
  if (prize && prize->isItem()) {
    Store::INSTANCE()->updateVirtualItems();
  } else {
    MyWallet::instance()->getCoins();
  }
  // With the popup closed nobody sees the reels, so the result goes straight to its end.
  stage() ? tryStopWheels() : showResultAtOnce();
}

void SlotMachineGraphics::refused(const Text& reason) {
  ui.answer().end();
  if (reason == "UserHasNoSpins") {
    spins_ = 0;
  } else {
    MyErrorHandler::throwError("Slot machine Spin handler error, Server replied reason=" + reason);
  }
  // The order matters: reset locks the buttons and idle unlocks them.
  reset();
  idle();
}

void SlotMachineGraphics::tryStopWheels() {
  if (!result_ || !hasSpunEnough_) return;
  if (!prizes_->getPrize(result_->prizeId)) return showResultAtOnce();
  wheels_->rollTo(result_->prizeId, {this, &SlotMachineGraphics::countResult});
}

void SlotMachineGraphics::countResult() {
  count_->start(*result_, prizes_->getPrize(result_->prizeId),
                {this, &SlotMachineGraphics::finish});
}

/// The reels cannot stop on a prize that they do not have, and idle instead.
void SlotMachineGraphics::showResultAtOnce() {
  if (!result_) return;
  // Otherwise the timer could still fire and roll the reels to a prize that is already shown.
  minimumTime_.cancel();
  const Ref<Prize> prize = prizes_->getPrize(result_->prizeId);
  prize ? wheels_->jumpTo(prize->id) : idle();
  count_->showAtOnce(*result_, prize);
  finish();
}

void SlotMachineGraphics::finish() {
  unlock();
  ui.show(COMMENT);
}

// The buttons.

void SlotMachineGraphics::spinAgain() {
  // Locks the buttons, so a second click cannot start another spin during this one.
  reset();
  startSpin();
  KontAgent::trackEvent("DailyBonus", "SpinAgain");
}

// Adds no spins itself. The end of a purchase makes the view ask for the server's count, which
// arrives through setSpins.
void SlotMachineGraphics::buy() {
  const char* source = PurchaseSource::SLOT_MACHINE;
  Globals->purchaseSource = source;
  if (Environment::isMobile()) {
    Factory::getInstance()->getCoinsStore()->purchaseProduct(
        config_.spins_mobile_store_id, 1, Dict{{"id", StoreIDsEnum::SLOT_MACHINE}});
  } else {
    purchaseThroughPage({{"item_id", "Spins"}, {"source", source}, {"click_source", source}});
  }
  KontAgent::trackEvent("DailyBonus", "BuyMoreSpins");
}

void SlotMachineGraphics::login() {
  // Checked again at the click, since the button's visibility dates from when the lines were last
  // shown.
  if (!Globals->isGuest) return;
  closeSlot();
  LoginPopup::signIn();
}

}  // namespace bg
