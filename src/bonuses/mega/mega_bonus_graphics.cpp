/*
 * Shows the mega bonus in one of two panels, chosen by whether the display is in full screen. The
 * timer and the buttons are set on both panels at once, so a resize only has to place the big one
 * and swap which is visible. show and enable settle isShown_, and layOut applies it, also on a
 * RESIZE. init must come first, as it makes the panels and the coins that the other methods use.
 */
#include "bonuses/mega/mega_bonus_graphics.h"

#include "app/display/display.h"
#include "app/display/display_port.h"
#include "app/helpers/display_utils.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr Point SMALL_PLACE{318, 118};

}  // namespace

void MegaBonusGraphics::init(const Ref<TextField>& tokensTF, const Ref<Container>&) {
  tokensTF_ = tokensTF;
  big_ = ui.own(make<MegaBonusBigGraphics>());
  small_ = ui.own(make<MegaBonusSmallGraphics>());
  coins_ = ui.own(make<CoinsAnimation>());
  small_->moveTo(SMALL_PLACE);
  add(big_);
  add(small_);
  // Added last, so that the coins fly over both panels.
  add(coins_);
  ui.on(&World::current().stage(), DisplayEvent::RESIZE, {this, &MegaBonusGraphics::layOut});
}

void MegaBonusGraphics::enable(bool value) {
  // Only switching off acts at once: after enable(true) the panels stay hidden until show(true).
  if (!value) show(false);
  isEnabled_ = value;
}

void MegaBonusGraphics::show(bool value) {
  isShown_ = value && isEnabled_;
  layOut();
}

void MegaBonusGraphics::layOut() {
  big_->moveTo(calcBigFullScreenPosition());
  big_->show(isShown_ && Display::isFullScreen());
  small_->show(isShown_ && !Display::isFullScreen());
}

Point MegaBonusGraphics::calcBigFullScreenPosition() const {
  const Rect port = DisplayPort::instance()->portBox();
  const double bottom = std::min(DisplayPort::DEFAULT_HEIGHT, port.height) / 2;
  // With a bottom of 300 and a panel 120 high, y is 300 - 120 - 40 = 140. trunc drops fractions,
  // so the panel sits on whole units.
  return {std::trunc(port.x - 65), std::trunc(bottom - big_->height() - 40)};
}

void MegaBonusGraphics::showTimer(bool value) {
  for (Panel* panel : panels()) panel->showTimer(value);
}

void MegaBonusGraphics::showCollectButton(bool value) {
  for (Panel* panel : panels()) panel->showButton(Panel::COLLECT, value);
}

void MegaBonusGraphics::showMegaCollectButton(bool value) {
  for (Panel* panel : panels()) panel->showButton(Panel::MEGA_COLLECT, value);
}

void MegaBonusGraphics::enableCollectButton(bool value) {
  for (Panel* panel : panels()) panel->enableButton(Panel::COLLECT, value);
}

void MegaBonusGraphics::enableMegaCollectButton(bool value) {
  for (Panel* panel : panels()) panel->enableButton(Panel::MEGA_COLLECT, value);
}

void MegaBonusGraphics::updateTimer(const Text& timeStr) {
  for (Panel* panel : panels()) panel->updateTimer(timeStr);
}

void MegaBonusGraphics::showButtonCoinsAnimation(const Ref<Button>& button) {
  // The button may be in either panel, so its place is converted to this view's coordinates and
  // then raised by the button's own height.
  coins_->showButtonAnimation(Utils::localToLocal(*button, *this) - Point{0, button->height()});
}

void MegaBonusGraphics::showFieldCoinsAnimation() {
  // For a field of 100 x 20 the coins are placed 75 to the right of its origin and 50 below it.
  const Point shift{tokensTF_->width() * 0.75, tokensTF_->height() * 2.5};
  coins_->showFieldAnimation(Utils::localToLocal(*tokensTF_, *this) + shift);
}

}  // namespace bg
