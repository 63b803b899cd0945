/*
 * Gives the panels their shared text fitting, bet rounding, clipping and ways out to the rest of
 * the app. Only FittedText keeps anything, the size and height its field was drawn with; the rest
 * are plain functions.
 */
#include "minigames/common/panel_parts.h"

#include "app/app.h"
#include "app/display/display.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace bg {

FittedText::FittedText(const Ref<TextField>& field)
    : field_(field), size_(field->format().size.value_or(0)), y_(field->y()) {}

void FittedText::set(const Text& text, double minSize) const {
  constexpr double DOWN_PER_POINT = 0.6;  // keeps the letters in the middle of their plate
  // Size and height are put back before each fit; otherwise a long text would leave the field
  // small and shifted for the short one after it.
  field_->setFormat({.size = size_});
  field_->setY(y_);
  field_->setText(text);
  StaticGUI::fitTextSize(field_, minSize, DOWN_PER_POINT);
}

Ref<Container> MiniGamePanel::addWindowLayer(Container& panel) {
  const auto layer = make<Container>();
  const auto window = make<Container>();
  StaticGUI::drawRect(window->drawing(), {-105, -60, 211, 122}, 0);
  panel.add(layer);
  panel.add(window);
  // Whatever leaves the window's rectangle of 211 by 122 is not drawn.
  layer->setMask(window);
  return layer;
}

std::int32_t MiniGamePanel::roundBet(double amount) {
  // 0.3 becomes 1 and 9.2 becomes 10, but 10.9 also becomes 10. Zero stays 0.
  return cutAmount(amount < 10 ? std::ceil(amount) : amount);
}

std::int32_t MiniGamePanel::cutAmount(double amount) {
  constexpr double MOST = std::numeric_limits<std::int32_t>::max();
  // Converting a double that doesn't fit the integer is undefined, so the amount is clamped first.
  // NaN would pass through the clamp, and is taken as 0.
  return std::isnan(amount) ? 0 : static_cast<std::int32_t>(std::clamp(amount, -MOST, MOST));
}

Text MiniGamePanel::dollars(double amount) {
  return "$" + StaticGUI::commaNum(amount);
}

Text MiniGamePanel::freeBetText(std::int32_t bet, std::int32_t spins) {
  return I18n::getVar("Free $$bet$ ($spins$)",
                      {{"bet", StaticGUI::commaNum(bet)}, {"spins", spins}});
}

void MiniGamePanel::requestClose() {
  App::dispatchEvent(AppEvent::CLOSE_MINIGAME);
}

void MiniGamePanel::openCoinsStore(const Text& purchaseSource) {
  Display::exitFullScreen();
  Globals->purchaseSource = purchaseSource;
  App::openCoinsStore();
}

}  // namespace bg
