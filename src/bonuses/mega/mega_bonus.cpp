/*
 * Links the mega bonus's view and logic to the server. init builds both and asks for the stage;
 * the reply goes to the logic, which calls back loadStage after a cooldown and collectStage after
 * a click. A collect ends in stageCollected whatever its outcome, and that loads the stage again.
 * reply_ holds one request at a time, and dispose lets go of it together with the view and the
 * logic.
 */
#include "bonuses/mega/mega_bonus.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "bonuses/mega/mega_bonus_graphics.h"
#include "bonuses/mega/mega_bonus_logic.h"
#include "bonuses/mega/mega_bonus_mobile_graphics.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

const PerWorld<Logger> megaBonusLog{"MegaBonus", 10};

}  // namespace

Ref<MegaBonus> MegaBonus::getInstance() {
  static const PerWorld<MegaBonus> instance;
  return &*instance;
}

MegaBonus::MegaBonus() = default;
MegaBonus::~MegaBonus() = default;

void MegaBonus::init(const Ref<Container>& layer, const Ref<TextField>& tokensTF,
                     const Ref<Container>& megaBonusPanel) {
  // A second init thus starts afresh, without the view and the logic of the screen before.
  dispose();
  graphics_ = Environment::isMobile() ? Ref<IMegaBonusGraphics>(make<MegaBonusMobileGraphics>())
                                      : make<MegaBonusGraphics>();
  // Comes before the logic and the first load, since the web view makes its panels here and a
  // reply changes them.
  graphics_->init(tokensTF, megaBonusPanel);
  layer->add(graphics_);
  logic_ = ui.own(make<MegaBonusLogic>(graphics_, Callback<>(this, &MegaBonus::loadStage),
                                       Callback<>(this, &MegaBonus::collectStage)));
  ui.own(graphics_);
  const bool enabled = fromJson<bool>(StaticConfig->config->megabonus["enabled"]);
  enabled ? loadStage() : graphics_->enable(false);
}

void MegaBonus::loadStage() {
  // Listens before the request goes out, so that even an immediate reply is heard.
  reply_ =
      OneReply::await({.loaded = BGLoaderEvent::MEGA_BONUS_STAGE_LOADED,
                       .onLoad = {this, &MegaBonus::stageLoaded},
                       .failed = BGLoaderEvent::MEGA_BONUS_STAGE_FAILED,
                       .onFail = {this, [] { megaBonusLog->log("The stage was not loaded"); }}});
  service()->loadMegaBonusStage(Globals->userId);
}

void MegaBonus::stageLoaded(const Value& reply) {
  const std::optional<MegaBonusData> data = MegaBonusData::from(reply);
  data ? logic_->updateState(*data) : graphics_->enable(false);
}

void MegaBonus::collectStage() {
  // A failed reply, and the callback given to the answer, pass on an empty value. It holds no
  // success, so the button is offered again just as after a refused collect.
  reply_ = OneReply::await({.loaded = BGLoaderEvent::MEGA_BONUS_COLLECT_LOADED,
                            .onLoad = {this, &MegaBonus::stageCollected},
                            .failed = BGLoaderEvent::MEGA_BONUS_COLLECT_FAILED,
                            .onFail = {this, [this] { stageCollected({}); }}});
  ui.answer().begin({this, [this] { stageCollected({}); }}, {.coinsAtStake = true});
  service()->collectMegaBonusStage(Globals->userId);
  KontAgent::trackEvent("Mega Bonus", "MegaCollect_" + std::to_string(logic_->stage()));
}

/// Without a success the bonus is offered again, until the stage shows what became of it.
void MegaBonus::stageCollected(const Value& reply) {
  ui.answer().end();
  fromJson<bool>(reply["success"]) ? logic_->collected() : logic_->offerCollect();
  // collected only plays the coins; the next stage and its delay come with this load.
  loadStage();
}

void MegaBonus::dispose() {
  ui.dispose();
  // init also calls this before the first view exists, hence the check.
  if (graphics_) graphics_->detach();
  graphics_ = nullptr;
  logic_ = nullptr;
  reply_ = nullptr;
}

}  // namespace bg
