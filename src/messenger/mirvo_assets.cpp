/*
 * Supplies art by name, refusing or swapping a few names before the request reaches
 * IAssets::create(). The refused names are checked first, then the two substitutions; other names
 * pass unchanged.
 */
#include "messenger/mirvo_assets.h"

#include "app/edition/environment.h"

#include <algorithm>
#include <array>

namespace bg {

Ref<MirvoAssets> MirvoAssets::getInstance() {
  static const PerWorld<MirvoAssets> assets;
  return &*assets;
}

double MirvoAssets::lobbyBckShelfY() {
  return Environment::isPhone() ? 180 : 204;
}

Ref<Clip> MirvoAssets::create(std::string_view operation) {
  static constexpr std::array<std::string_view, 12> MISSING{
      "newSpecialSaleAFKPopup",       "newEmailPopup",           "newTutorialMatchTimer",
      "newTutorialTournamentTooltip", "newTournamentLobbyBck",   "tournamentTree",
      "tournamentTree4Players",       "tournamentTree8Players",  "tournamentOutOfCoinsPopup",
      "newTournamentEndGamePopup",    "newTournamentLeavePopup", "newTournamentLostPopup"};
  // A listed name yields null instead of a clip, so its caller has to cope without one.
  if (std::find(MISSING.begin(), MISSING.end(), operation) != MISSING.end()) return nullptr;
  // A phone, or a tablet in another edition, keeps the normal button.
  if (operation == "closeBtn" && Environment::isMirvo() && Environment::isTablet()) {
    return IAssets::create("closeBtnLarge");
  }
  return IAssets::create(operation == "newYellowButton" ? "newBlueButton" : operation);
}

}  // namespace bg
