#include "bonuses/daily/slot_machine.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "app/services/slot_failure.h"
#include "bonuses/daily/prize_list.h"
#include "bonuses/daily/slot_machine_graphics.h"
#include "bonuses/daily/slot_sounds.h"
#include "bonuses/daily/wheels.h"
#include "framework/records/from_json.h"
#include "popups/popup.h"
#include "runtime/world/world.h"

#include <utility>

namespace bg {

namespace {

constexpr double SECONDS_TO_NEXT_QUESTION = 5;

const PerWorld<Ref<SlotMachine>> machine;

}  // namespace

Ref<SlotMachine> SlotMachine::getInstance() {
  if (!*machine) *machine = make<SlotMachine>();
  return *machine;
}

void SlotMachine::dispose() {
  if (const Ref<SlotMachine> old = std::exchange(*machine, nullptr)) old->tearDown();
}

SlotMachine::SlotMachine() = default;
SlotMachine::~SlotMachine() = default;

void SlotMachine::init() {
  if (view_) service()->getSpins();
  if (std::exchange(isInited_, true)) return;
  add(assets()->newLoadingIcon());
  SlotSounds::attach();
  ui.onApp(AppEvent::CLOSE_SLOT, {this, &SlotMachine::closed});
  loading_.onService(BGLoaderEvent::SLOT_CONFIG_LOADED, {this, &SlotMachine::configLoaded});
  ui.onService(SlotFailure::LOAD, {this, &SlotMachine::askLater});
  expectAnswer();
  ask();
}

void SlotMachine::expectAnswer() {
  loading_.answer().begin({this, [] { App::dispatchEvent(AppEvent::CLOSE_SLOT); }});
}

void SlotMachine::configLoaded(const BGLoaderEvent& result) {
  if (prizes_) return;  // the second reply, after a load that was given up
  config_ = fromJson<SlotConfig>(result.data.isDict() ? result.data : Dict::make());
  if (config_.prizes.empty()) return loading_.answer().giveUp();
  prizes_ = make<PrizeList>();
  prizes_->initPrizes(config_.prizes);
  prizes_->mixPrizes();
  expectAnswer();
  prizes_->loadAll({this, &SlotMachine::picturesLoaded});
}

/// The reels take long to draw, so this is not left to the frame that shows them.
void SlotMachine::picturesLoaded() {
  wheels_ = make<Wheels>(prizes_);
  ui.onService(BGLoaderEvent::GOT_SPINS, {this, &SlotMachine::gotSpins});
  expectAnswer();
  ask();
}

void SlotMachine::gotSpins(const BGLoaderEvent& result) {
  const std::int32_t spins = result.data.isInteger() ? result.data.as<std::int32_t>() : 0;
  // A spin since the question may be counted or not.
  const bool isOutdated = fromJson<double>(result.request["time"]) < lastSpin_;
  if (view_ && (view_->isSpinning() || isOutdated)) return askLater();
  if (view_) return view_->setSpins(spins);
  nextQuestion_.cancel();
  loading_.dispose();
  removeAll();
  view_ = ui.own(
      make<SlotMachineGraphics>(config_, prizes_, wheels_, Callback<>(this, &SlotMachine::spin)));
  add(view_);
  if (const Ref<Popup> popup = parent().as<Popup>()) popup->fit();
  ui.onService(BGLoaderEvent::SPIN_COMPLETE, {this, &SlotMachine::spinComplete});
  ui.onService(SlotFailure::SPIN, {view_, &SlotMachineGraphics::spinFailed});
  view_->init(spins);
}

void SlotMachine::askLater() {
  nextQuestion_.cancel();
  nextQuestion_ = ui.later(SECONDS_TO_NEXT_QUESTION, {this, &SlotMachine::ask});
}

/// A popup that has closed asks at its next opening. One that loads asks again, also when a request
/// gets no answer at all.
void SlotMachine::ask() {
  if (!stage()) return;
  if (!view_) askLater();
  if (prizes_) return service()->getSpins();
  service()->loadSlotConfig(Globals->userId);
}

void SlotMachine::spin() {
  service()->spin();
}

void SlotMachine::spinComplete(const BGLoaderEvent& result) {
  lastSpin_ = static_cast<double>(World::now());
  view_->spinComplete(result.data);
}

/// A load is dropped with its popup, so that no spin is spent unseen.
void SlotMachine::closed() {
  if (!view_) return tearDown();
  SlotSounds::stopSounds();
  view_->showResultAtOnce();
}

void SlotMachine::tearDown() {
  SlotSounds::stopSounds();
  loading_.dispose();
  ui.dispose();
  removeAll();
  view_ = nullptr;
  wheels_ = nullptr;
  prizes_ = nullptr;
  isInited_ = false;
}

}  // namespace bg
