#include "app/services/i_assets.h"
#include "runtime/per_world.h"

#include <algorithm>
#include <array>

namespace bg {

Ref<Clip> IAssets::create(std::string_view) {
  return nullptr;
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
