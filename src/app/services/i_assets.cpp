/*
 * Turns the name of an operation into the symbol of a drawing and asks Art for a new instance. The
 * operations go through the virtual create, so an edition can withhold drawings by overriding it,
 * as WebAssets does.
 */
#include "app/services/i_assets.h"

#include "runtime/art/art.h"
#include "runtime/display/display_event.h"
#include "runtime/display/text/text_field.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <string>

namespace bg {

namespace {

/// newDONOfferPopup makes don_offer_popup.
std::string symbolOf(std::string_view operation) {
  if (operation.starts_with("new")) operation.remove_prefix(3);
  std::string symbol;
  for (std::size_t i = 0; i < operation.size(); ++i) {
    const bool isCapital = std::isupper(operation[i]) != 0;
    const bool ends = i > 0 && std::isupper(operation[i - 1]) == 0;
    const bool begins = i + 1 < operation.size() && std::islower(operation[i + 1]) != 0;
    // A capital starts a word after a small letter or digit, or before a small letter. The second
    // rule splits a run of capitals: in DONOffer only the second O gets an underscore.
    // tournamentTree4Players gives tournament_tree4_players.
    if (i > 0 && isCapital && (ends || begins)) symbol += '_';
    symbol += static_cast<char>(std::tolower(operation[i]));
  }
  return symbol;
}

void centrePrize(const Container& popup) {
  constexpr double GAP = -8;
  constexpr double SHIFT = -11;
  const auto label = popup.child<TextField>("label");
  const auto icon = popup.child("icon");
  if (!label || !icon) return;
  // With a text 100 wide and an icon 40 wide, the pair is 132 wide and half is 66. The label's x
  // becomes -66 + 40 - 4 - 11 = -41. The negative gap lets the two overlap by 8.
  const double half = std::floor(std::trunc(label->textWidth() + icon->width() + GAP) / 2);
  label->setX(-half + icon->width() + GAP / 2 + SHIFT);
  icon->setX(icon->x() - icon->bounds().x - half - GAP / 2 + SHIFT);
}

}  // namespace

Ref<Clip> IAssets::create(std::string_view operation) {
  return Art::create(symbolOf(operation));
}

Ref<Clip> IAssets::newSpecialBonusPopup() {
  const Ref<Clip> popup = create("newSpecialBonusPopup");
  if (popup) popup->setPointerEnabled(false);
  return popup;
}

Ref<Clip> IAssets::tournamentWonPopup() {
  const Ref<Clip> popup = create("tournamentWonPopup");
  if (!popup) return nullptr;
  // The handler captures a plain pointer, as a Ref kept by the popup's own child would be a cycle
  // that keeps both alive.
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
  // These are operation names, compared before symbolOf changes them.
  static constexpr std::array<std::string_view, 10> MISSING{
      "newSettingsBtn",      "newLobbyFooter",       "newTrialPayButton", "newStateLogin",
      "newSettingsPopup",    "newOpponentLeftPopup", "newDoneButton",     "newRateUsPopupBonus",
      "newRateUsPopupStars", "newRateUsPopupThanks"};
  const bool missing = std::find(MISSING.begin(), MISSING.end(), operation) != MISSING.end();
  return missing ? nullptr : IAssets::create(operation);
}

}  // namespace bg
