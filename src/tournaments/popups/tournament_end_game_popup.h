#pragma once

#include "tournaments/popups/tournament_popup.h"

namespace bg {

/// Ends a tournament match on the game screen: the winner and the loser. It calls back once, at its
/// close button or after five seconds, and goes with the screen.
class TournamentEndGamePopup final : public TournamentPopup {
 public:
  static constexpr const char* CLOSE_BUTTON_NAME = "close_btn";
  static constexpr const char* LOOSER_PROFILE_IMAGE = "looser_profile_image";
  static constexpr const char* WINNER_PROFILE_IMAGE = "winner_profile_image";

  TournamentEndGamePopup(bool isWin, Callback<> onClose);

  void postConstruct() override;
  /// 1 single, 2 gammon, 3 backgammon.
  void showResult(std::int32_t winType) const;

 private:
  void showPlayers();
  void close();

  const bool isWin_;
  Callback<> onClose_;
};

}  // namespace bg
