/*
 * Joins the betting rules to their views for one match. The views raise the player's answers, the
 * logic listens to them and judges the roll, and this class passes the outcome to the server and
 * to a result popup. An event drawn by checkServerEventsEnabling waits in drawnEvent_ until
 * checkForServerEvents offers it; a refusal or a failed request clears it.
 */
#include "bonuses/side_bets/in_game_betting.h"

#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "bonuses/one_reply.h"
#include "bonuses/side_bets/in_game_betting_popup_controller.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

bool InGameBetting::isEnabled() {
  const List<Value>& entries = StaticConfig->config->game_bettings;
  return entries && std::ranges::any_of(entries, [](const Value& entry) {
           return fromJson<bool>(entry["enabled"]);
         });
}

// views_ is declared before logic_, so it already exists when the logic subscribes to it.
InGameBetting::InGameBetting(const Setup& setup)
    : views_(make<InGameBettingPopupController>(setup.popups, setup.rollBtn)),
      logic_(make<InGameBettingLogic>(*views_, StaticConfig->config->game_bettings)) {
  logic_->listen(InGameBettingEvent::FINISH_BETTING, {this, [roll = setup.onFinish] { roll(); }});
  for (const char* outcome : {InGameBettingEvent::WIN_BETTING, InGameBettingEvent::LOSE_BETTING}) {
    logic_->listen(outcome, {this, &InGameBetting::processInGameBettingEvent});
  }
}

InGameBetting::~InGameBetting() = default;

void InGameBetting::checkServerEventsEnabling() {
  drawnEvent_ = World::current().random().next() <= 0.5 ? InGameBettingStates::FIVE_AND_SIX
                                                        : InGameBettingStates::SIX_AND_ONE;
  // A disabled event stays in drawnEvent_ without a request; tryActivate turns it down later by
  // the same flag.
  if (!logic_->states().find(drawnEvent_)->enabled) return;
  const auto answered = [this](const Value& reply) {
    if (reply["enable"] == Value(false)) drawnEvent_ = nullptr;
  };
  // Listening begins before the request goes out, so the reply cannot be missed.
  permission_ = OneReply::await({.loaded = BGLoaderEvent::IGB_TRIGGER_EVENT_LOADED,
                                 .onLoad = {this, answered},
                                 .failed = BGLoaderEvent::IGB_TRIGGER_EVENT_FAILED,
                                 .onFail = {this, [this] { drawnEvent_ = nullptr; }}});
  service()->checkGbEvent(drawnEvent_, InGameBettingLogic::currentBet());
}

void InGameBetting::checkForServerEvents() {
  // A request still unanswered does not hold the offer back.
  if (!drawnEvent_.isNull()) logic_->checkForServerEvents(drawnEvent_);
}

void InGameBetting::showLuckyButton(bool shown) {
  shown ? views_->showLuckyButton(logic_->getActiveEventState()) : views_->hideLuckyButton();
}

void InGameBetting::closeOffer() {
  views_->hideLuckyButton();
  views_->closeOfferPopup();
}

/// The reply is not awaited: the popup shows the client's own amounts.
void InGameBetting::processInGameBettingEvent(const InGameBettingEvent& judged) {
  const InGameBettingState& state = *judged.state;
  service()->processIGBEvent(Globals->userId, state.name, state.curGameBet, state.isWon);
  state.isWon ? views_->showWinPopup(state) : views_->showLosePopup();
}

void InGameBetting::dispose() {
  logic_->deactivate();
  views_->dispose();
  // Letting go of the waiter keeps a late reply from reaching this object.
  permission_ = nullptr;
}

}  // namespace bg
