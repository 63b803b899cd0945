#pragma once

#include "match/screen/ending/don_rounds.h"
#include "match/screen/ending/special_bonus.h"

namespace bg {

/// The ways off the game screen: through the chain of popups that follows the result, straight to
/// the lobby or the bracket, or into a search for a new opponent.
class ScreenExit final : public ScreenPart {
 public:
  ScreenExit(Ref<GameSession> shared, Ref<SpecialBonus> bonus, Ref<DonRounds> don);

  /// Shows the next popup of the chain, each of which calls this again; in the end, leaves.
  void onCloseEndGamePopup();
  void exitGame();
  void playAgain();
  /// Shows the zero-coins or the low-coins popup, whichever the balance calls for.
  void showCoinsPopup(const Ref<PopupManager>& manager);
  void dispose() override;

 private:
  bool tryShowUnlockLocationMessage();
  bool tryShowSharePopup();
  void signedIn();
  void popupClosedWithoutCoins();
  void playLowerTable();
  void play(const Ref<Level>& level);
  void disconnectGame(const Callback<>& onComplete = {});
  void returnToPrevState();

  const Ref<SpecialBonus> bonus_;
  const Ref<DonRounds> don_;
  bool didShowSharePopup_ = false;
  bool isDisconnectingStarted_ = false;
  bool isDisposed_ = false;
};

}  // namespace bg
