/*
 * Shows a footer panel in which a countdown and a stage bar take turns, until one of two collect
 * buttons replaces both. init has to run first, since it attaches the art whose children the other
 * methods look up by name. Calls of updateTimer drive the alternation through a shared counter,
 * and clicks leave as MegaBonusEvent objects that carry the pressed button.
 */
#include "bonuses/mega/mega_bonus_mobile_graphics.h"

#include "app/helpers/display_utils.h"
#include "app/helpers/i18n.h"
#include "runtime/data/letter_case.h"

namespace bg {

namespace {

constexpr const char* TIMER = "timer";
constexpr const char* STAGES = "stages";
constexpr std::int32_t SWITCH_PERIOD = 2;  // in updates of the time

}  // namespace

void MegaBonusMobileGraphics::init(const Ref<TextField>& tokensTF,
                                   const Ref<Container>& megaBonusPanel) {
  tokensTF_ = tokensTF;
  ui.setArt(megaBonusPanel);
  addButton(COLLECT, "megaBonus.collectBtn", "Collect bonus", MegaBonusEvent::COLLECT_CLICK);
  addButton(MEGA_COLLECT, "megaBonus.megaCollectBtn", "Collect mega bonus",
            MegaBonusEvent::MEGA_COLLECT_CLICK);
  coins_ = ui.own(make<CoinsAnimation>());
  add(coins_);
  hideParts();
}

void MegaBonusMobileGraphics::addButton(const char* name, const Text& id, const Text& label,
                                        const char* event) {
  ui.button(name, id, upperCase(I18n::getVar(label)),
            {this, [this, name, event] { dispatch(MegaBonusEvent(event, ui.get<Button>(name))); }});
}

void MegaBonusMobileGraphics::hideParts() {
  for (const char* part : {TIMER, STAGES, COLLECT, MEGA_COLLECT}) ui.hide(part);
}

/// The panel goes as well, or its empty plate would stay in the footer.
void MegaBonusMobileGraphics::enable(bool value) {
  // Enabling makes nothing visible by itself: it lifts the block in show, and a later show(true)
  // brings the panel back.
  isEnabled_ = value;
  if (value) return;
  hideParts();
  ui.art()->setVisible(false);
}

void MegaBonusMobileGraphics::show(bool value) {
  if (!isEnabled_) return;
  ui.art()->setVisible(value);
  updates_ = 0;
}

void MegaBonusMobileGraphics::showTimer(bool value) {
  ui.show(TIMER, value);
  ui.show(STAGES, !value);
  updates_ = 0;
}

void MegaBonusMobileGraphics::showButton(const char* name, bool value) {
  ui.show(name, value);
  // Hiding a button leaves the timer and the stages hidden; showTimer has to bring one of them
  // back.
  if (!value) return;
  ui.hide(TIMER);
  ui.hide(STAGES);
}

void MegaBonusMobileGraphics::enableButton(const char* name, bool value) {
  ui.get<Button>(name)->setEnabled(value);
  showButton(name, value);
}

void MegaBonusMobileGraphics::updateTimer(const Text& timeStr) {
  ui.text("timer/timer_tf", timeStr);
  // The first update makes the counter 1, the second makes it 2 and swaps the pair. showTimer then
  // zeroes it, so the equality can be met again.
  if (++updates_ == SWITCH_PERIOD) showTimer(!ui.get(TIMER)->visible());
}

void MegaBonusMobileGraphics::updateBar(std::int32_t stage) {
  // Stage 1 scales the bar to 0, which is empty; stage 3 scales it to twice its drawn width.
  ui.get("stages/mc_bar")->setScaleX(stage - 1);
}

void MegaBonusMobileGraphics::showButtonCoinsAnimation(const Ref<Button>& button) {
  const Point shift{button->width() / 4, -button->height() / 4};
  coins_->showButtonAnimation(Utils::localToLocal(*button, *this) + shift);
}

void MegaBonusMobileGraphics::showFieldCoinsAnimation() {
  const Point shift{tokensTF_->width() / 4, tokensTF_->height() * 1.25};
  coins_->showFieldAnimation(Utils::localToLocal(*tokensTF_, *this) + shift);
}

}  // namespace bg
