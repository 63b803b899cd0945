/*
 * Supplies art clips by name and lays out the one for a won tournament. tournamentWonPopup() gets
 * its clip from create(), passes on a null, and centres the prize again whenever the label
 * resizes.
 */
#include "app/services/i_assets.h"
#include "runtime/display/display_event.h"
#include "runtime/display/text_field.h"
#include "runtime/per_world.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace bg {

namespace {

void centrePrize(const Container& popup) {
  constexpr double GAP = -8;
  constexpr double SHIFT = -11;
  const auto label = popup.child<TextField>("label");
  const auto icon = popup.child("icon");
  if (!label || !icon) return;
  // With a text 100 wide and an icon 48 wide, half is (100 + 48 - 8) / 2 = 70, and the label's x
  // becomes -70 + 48 - 4 - 11 = -37.
  const double half = std::floor(std::trunc(label->textWidth() + icon->width() + GAP) / 2);
  label->setX(-half + icon->width() + GAP / 2 + SHIFT);
  icon->setX(icon->x() - icon->bounds().x - half - GAP / 2 + SHIFT);
}

}  // namespace

Ref<Clip> IAssets::create(std::string_view) {
  return nullptr;
}

Ref<Clip> IAssets::tournamentWonPopup() {
  const Ref<Clip> popup = create("tournamentWonPopup");
  if (!popup) return nullptr;
  // The lambda captures a raw pointer, since a counted reference kept by the popup's own label
  // would form a cycle and keep both alive.
  popup->child("label")->listen(DisplayEvent::RESIZE,
                                {popup, [popup = popup.get()] { centrePrize(*popup); }});
  centrePrize(*popup);
  return popup;
}

Ref<WebAssets> WebAssets::getInstance() {
  static const PerWorld<WebAssets> assets;
  return &*assets;
}

Ref<Clip> WebAssets::create(std::string_view operation) {
  static constexpr std::array<std::string_view, 10> MISSING{
      "newSettingsBtn",      "newLobbyFooter",       "newTrialPayButton", "newStateLogin",
      "newSettingsPopup",    "newOpponentLeftPopup", "newDoneButton",     "newRateUsPopupBonus",
      "newRateUsPopupStars", "newRateUsPopupThanks"};
  const bool missing = std::find(MISSING.begin(), MISSING.end(), operation) != MISSING.end();
  return missing ? nullptr : IAssets::create(operation);
}

}  // namespace bg
