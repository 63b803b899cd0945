/*
 * Shows the rating steps one after another. A due step is kept per world, outside the flow object,
 * so that a later flow can take it up. begin() shows it once the screen is free, and each step's
 * closing event reaches stepEnded(), which picks the next step or ends the flow.
 */
#include "popups/promotions/rate_us_flow.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "framework/records/from_json.h"
#include "popups/promotions/rate_us_popups.h"

#include <optional>
#include <utility>

namespace bg {

namespace {

constexpr double RATE_US_PAUSE_SECONDS = 1;

/// What a player still has to see, however many sessions begin meanwhile: the first step, to which
/// the server has agreed, or the last one, which grants the bonus for the stars.
struct DueStep {
  // A step is due only for this user, not for another who signs in later.
  std::int32_t userId = 0;
  // Empty for the first step.
  std::optional<std::int32_t> stars;
};
const PerWorld<std::optional<DueStep>> dueStep;

}  // namespace

RateUsFlow::RateUsFlow(const Ref<Container>& layer, std::function<bool()> isBusy)
    : layer_(layer), isBusy_(std::move(isBusy)) {
  ui.onApp(AppEvent::CLOSE_RATE_US_STARS, {this, &RateUsFlow::stepEnded});
  waiting_ = ui.later(RATE_US_PAUSE_SECONDS, {this, &RateUsFlow::begin});
}

RateUsFlow::~RateUsFlow() = default;

bool RateUsFlow::isDue() {
  return *dueStep && (*dueStep)->userId == Globals->userId;
}

void RateUsFlow::ask() {
  ui.onService(BGLoaderEvent::RATE_US_POPUP_INVOKED, {this, &RateUsFlow::answered});
  service()->showRatePopup();
}

void RateUsFlow::answered(const BGLoaderEvent& result) {
  if (!fromJson<bool>(result.data["show"]) || step_ || isDue()) return;
  *dueStep = {Globals->userId};
  begin();
}

void RateUsFlow::begin() {
  // answered() may get here while the constructor's timer still runs; cancelling leaves one timer
  // at most.
  waiting_.cancel();
  if (!isDue()) return;
  if (isBusy_()) {
    waiting_ = ui.later(RATE_US_PAUSE_SECONDS, {this, &RateUsFlow::begin});
    return;
  }
  // The bonus step stays due until it ends, so an interrupted one comes back.
  if (const auto stars = (*dueStep)->stars) return show(make<RateUsBonusPopup>(*stars));
  dueStep->reset();
  show(make<RateUsStarsPopup>());
}

// With a minimum of 4, five sent stars lead to the confirmation, while three end the flow.
void RateUsFlow::stepEnded(const AppEvent& event) {
  const Value& sent = event.data["stars"];
  const Value& confirmed = event.data["starsNum"];
  if (!sent.isNull() && RateUsStarsPopup::earnsBonus(sent.as<std::int32_t>())) {
    show(make<RateUsConfirmPopup>(sent.as<std::int32_t>()));
  } else if (!confirmed.isNull()) {
    *dueStep = {Globals->userId, confirmed.as<std::int32_t>()};
    show(make<RateUsBonusPopup>(*(*dueStep)->stars));
  } else {
    dueStep->reset();
    show(nullptr);
  }
}

void RateUsFlow::show(const Ref<RateUsStep>& step) {
  if (const Ref<RateUsStep> before = std::exchange(step_, step)) {
    before->detach();
    before->dispose();
  }
  if (step) layer_->add(step);
  layer_->setVisible(step != nullptr);
}

void RateUsFlow::dispose() {
  ui.dispose();
  // Leaves dueStep alone.
  show(nullptr);
}

}  // namespace bg
