#pragma once

#include "runtime/core/macros.h"
#include "runtime/display/clip.h"

#include <string_view>

namespace bg {

#define ASSETS(...) FOR_EACH(ASSET, __VA_ARGS__)
#define ASSET(operation)       \
  Ref<Clip> operation() {      \
    return create(#operation); \
  }

/// The edition's art. Each operation gives a new instance of one drawing, or null where the edition
/// has none: `newErrorPopup()` is drawn in error_popup.svg.
class IAssets : public Object {
 public:
  /// The y of the shelf in the lobby's background, and in the tournament lobby's.
  virtual double lobbyBckShelfY() { return 0; }
  virtual double tournamnetLobbyBckShelfY() { return 0; }

  // Lobby and game.
  ASSETS(newLobbyBck, newLobbyArrowBtn, newLoadingScreen, newLoadingIcon, newSfxBtn,
         newSoundtrackBtn, newFullScreenBtn, newSettingsBtn, newDisableChatBtn, newResignBtn,
         newLobbyHighOrLowBtn, newLobbyBlackjackBtn, newLobbySlotsBtn, newGameHighOrLowBtn,
         newGameBlackjackBtn, newGameSlotsBtn, newChat, newLobbyTopBar, newGameBar, newMyInfo,
         newOpInfo, newLobbyFooter, newStateLogin)

  // Popups, animations and the buttons of the board.
  ASSETS(newCollectGiftsPopup, newCollectGiftsListItem, newDailyBonusPopup, newSharePopup,
         newShareComponent, newOutOfTokensPopup, newLowOnTokensPopup, newLevelUpAnimation,
         newXpAnimation, newUnlockLevelPopup, newSearchPopup, newOpponentLeftPopup,
         newInviteNotification, newErrorPopup, newJavaPopup, newBlackPopup, newWaitPopup,
         newResignPopup, newPurchasePopup, newEndGamePopup, newWinPopup, newGeneralPopup,
         newWarningPopup, newHackerWarningPopup, newAchievementPopup, newDoublePopup,
         newLeaderboardTop, newSegmentedLeaderboardItem, newLoginPopup, newPlayWithFriendsPopup,
         newPlayWithFriendsListItem, newCouponPopup, newWelcomeBonusPopup, newRegisterEmailPopup,
         newDeserveCoinsPopup, newDoublePrompt, newSpecialSalePopup, newSpecialSaleAFKPopup,
         newEmailPopup, newSettingsPopup, newYellowButton, newRedButton, newDoneButton,
         newDONOfferPopup, newDONGamePopup, newDONResultPopup, newIGBOfferPopup, newIGBWinPopup,
         newIGBLosePopup, newIGBLuckyButton, newRateUsPopupBonus, newRateUsPopupStars,
         newRateUsPopupThanks)

  // Offer walls.
  ASSETS(newTrialPayButton, newSupersonicButton, newSupersonicOfferPopup, newSupersonicResultPopup)

  // Store.
  ASSETS(closeBtn, coinsStoreRadioButton, coinsStoreHeaderText, coinsStoreBuyBtn, newStore,
         newStoreItem, newStoreTooltip, newStoreTab, newStoreLowOnTokensPopup,
         newPremiumSubscribeButton, newPremiumCancelButton)

  // Tips.
  ASSETS(newTutorialAcceptDouble, newTutorialBuyButton, newTutorialCloseWin, newTutorialDouble,
         newTutorialHowToMove, newTutorialInviteFriend, newTutorialLeaderboardTop,
         newTutorialRematch, newTutorialRollDice, newTutorialFirstMove, newTutorialSecondMove,
         newTutorialOpponentsMove, newTutorialRoyalPalace, newTutorialStore, newTutorialWelcome,
         newTutorialXpBar, newTutorialMatchTimer, newTutorialTournamentTooltip, newTutorialScaleBkg)

  // Gifts and invitations.
  ASSETS(newFreeGiftsPopup, newFriendItemsBlock, newFriendItemSelected)

  // Tournaments.
  ASSETS(newTournamentLobbyBck, tournamentTree, tournamentTree4Players, tournamentTree8Players,
         tournamentOutOfCoinsPopup, newTournamentEndGamePopup, newTournamentLeavePopup,
         newTournamentLostPopup)
  /// Taps beside its buttons pass through it.
  Ref<Clip> newSpecialBonusPopup();
  /// Its prize and the prize's icon stay centred together, however long the prize is.
  Ref<Clip> tournamentWonPopup();

 protected:
  virtual Ref<Clip> create(std::string_view operation);
};

#undef ASSET
#undef ASSETS

/// The art of the web edition and of the local one.
class WebAssets final : public IAssets {
 public:
  static Ref<WebAssets> getInstance();

  double lobbyBckShelfY() override { return 32; }
  double tournamnetLobbyBckShelfY() override { return 34; }

 protected:
  Ref<Clip> create(std::string_view operation) override;
};

}  // namespace bg
