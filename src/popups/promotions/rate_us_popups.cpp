/*
 * Three steps that report their outcome through end(). The stars popup takes a rating and sends it
 * itself if it is too low for the bonus; a higher one is carried by RateUsFlow through the
 * confirmation to the bonus popup, which sends it.
 */
#include "popups/promotions/rate_us_popups.h"

#include "app/app.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

#include <utility>

namespace bg {

namespace {

constexpr double SMALLEST_TEXT = 10;

struct RatePopup {
  std::int32_t bonus_min_stars = 0;
  Text feedback_text;
  Text text;
  Text amount;
};
FIELDS(RatePopup, bonus_min_stars, feedback_text, text, amount)

RatePopup settings() {
  return fromJson<RatePopup>(StaticConfig->config->promotion["rate_popup"]);
}

}  // namespace

RateUsStep::RateUsStep(const Ref<Container>& art, const Text& text) : ui(art) {
  add(art);
  ui.text("field", I18n::getVar(text), SMALLEST_TEXT);
}

void RateUsStep::end(const Value& data) {
  // One tap can reach end() twice, from a button and from the popup behind it; the flag lets only
  // the first outcome through.
  if (!std::exchange(hasEnded_, true)) App::dispatchEvent(AppEvent::CLOSE_RATE_US_STARS, data);
}

RateUsStarsPopup::RateUsStarsPopup()
    : RateUsStep(assets()->newRateUsPopupStars(), settings().feedback_text) {
  const Ref<Container> stars = ui.get("stars");
  stars->setHandCursor(true);
  // The row takes taps as a whole, and starsTapped() works out the star from the place.
  stars->setChildrenEnabled(false);
  ui.on(stars, PointerEvent::CLICK, {this, &RateUsStarsPopup::starsTapped});
  ui.button("send_btn", "rateUsStars.sendBtn", I18n::getVar("SEND FEEDBACK"),
            {this, &RateUsStarsPopup::send});
  ui.button("close_btn", "rateUsStars.closeBtn", {this, [this] { end(); }});
  // Starts with all stars lit, so sending without a tap gives five.
  light(NUM_STARS);
}

bool RateUsStarsPopup::earnsBonus(std::int32_t stars) {
  return stars >= settings().bonus_min_stars;
}

Ref<Clip> RateUsStarsPopup::star(std::int32_t index) const {
  return ui.get<Clip>("stars/star_" + std::to_string(index));
}

void RateUsStarsPopup::starsTapped(const PointerEvent& event) {
  // Counts the stars whose x lies left of the tap. With stars at 0, 40, 80, 120 and 160, a tap at
  // 90 gives 3, and one at 0 or further left gives 0.
  const double x = ui.get("stars")->globalToLocal(event.place).x;
  std::int32_t count = 0;
  while (count < NUM_STARS && star(count)->x() < x) ++count;
  light(count);
}

void RateUsStarsPopup::light(std::int32_t count) {
  starsNum_ = count;
  for (std::int32_t i = 0; i < NUM_STARS; ++i) star(i)->stopAt(i < count ? "active" : "passive");
}

void RateUsStarsPopup::send() {
  // With a minimum of 4, a 3 goes out here, while a 4 waits for RateUsBonusPopup.
  if (!earnsBonus(starsNum_)) service()->rateApp(starsNum_);
  end(Dict{{"stars", starsNum_}});
}

RateUsConfirmPopup::RateUsConfirmPopup(std::int32_t starsNum)
    : RateUsStep(assets()->newRateUsPopupBonus(), settings().text + " $" + settings().amount) {
  const Controls::Listener decline{this, [this] { end(); }};
  const auto rate = [this, starsNum] {
    World::current().device().open(fromJson<Text>(StaticConfig->config->promotion["url"]));
    end(Dict{{"starsNum", starsNum}});
  };
  ui.button("rate_button", "rateUsConfirm.rateBtn", I18n::getVar("Definitely"), {this, rate});
  ui.button("no_button", "rateUsConfirm.dontBtn", I18n::getVar("No, Thanks"), decline);
  ui.button("maybe_button", "rateUsConfirm.maybeBtn", I18n::getVar("Maybe later"), decline);
  ui.button("close_btn", "rateUsConfirm.closeBtn", decline);
  // A tap beside the buttons declines. A tap on the rate button bubbles up to here too, but rate
  // has already ended the step.
  ui.on(this, PointerEvent::CLICK, decline);
}

RateUsBonusPopup::RateUsBonusPopup(std::int32_t starsNum)
    : RateUsStep(assets()->newRateUsPopupThanks(), "We appreciate your feedback!") {
  // The buttons do nothing themselves: their taps bubble up to the popup's listener, and an action
  // of their own would send the rating twice.
  const Controls::Listener bubbleUp{this, [] {}};
  ui.button("collect_btn", "rateUsPopup.collectBtn", I18n::getVar("Collect Bonus"), bubbleUp);
  ui.button("close_btn", "rateUsPopup.closeBtn", bubbleUp);
  const auto rate = [this, starsNum] {
    service()->rateApp(starsNum);
    end();
  };
  ui.on(this, PointerEvent::CLICK, {this, rate});
}

}  // namespace bg
