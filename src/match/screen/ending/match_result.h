#pragma once

#include "match/screen/game_session.h"
#include "model/match/end_game_dto.h"
#include "protocol/notifications.h"

#include <optional>

namespace bg {

/// The end popup of a match and the score of the series. The popup opens at the match-over message,
/// and is filled once both the server's result and the end of the board's animations are in, in
/// either order.
class MatchResult final : public ScreenPart {
 public:
  struct Listeners {
    Callback<const EndGameDto&> onShown;
    Callback<> onClose;  ///< the player has closed the popup
  };
  MatchResult(Ref<GameSession> shared, Listeners listeners);

  /// People who have not agreed on a stake played for nothing. Such a match counts for nobody.
  bool isForNothing() const;

  void gotMatchOver(const Got_match_over_info& info);
  void gotResult(const EndGameDto& result);
  void animationsFinished();

  /// The player's wins on this screen, and the opponent's.
  List<std::int32_t> scores() const { return {wins_, losses_}; }
  /// The match id of the first result on this screen.
  const Text& firstGameMatchId() const { return firstGameMatchId_; }

 private:
  struct Records {
    ContainerMatchOver mine;
    ContainerMatchOver opponent;
  };
  Records recordsOf(const Got_match_over_info& info) const;
  Ref<Popup> newEndPopup(const ContainerMatchOver& opponent) const;
  void readInviteBonus() const;
  void reportBrokenBotMatch(EnumMatchOver reason);

  void tryShowEndWebMsg();
  void countScore();
  void fillPopup(const EndGameDto& result) const;
  void reportBotResult() const;

  const Listeners listeners_;
  bool isWin_ = false;
  bool waitForWebMsg_ = false;
  bool lastAnimationIsOver_ = false;
  bool gameEndedWithBug_ = false;
  std::optional<EndGameDto> endWebMsg_;
  Text matchId_;
  Text firstGameMatchId_;
  std::int32_t wins_ = 0;
  std::int32_t losses_ = 0;
  std::int32_t numWinsInRow_ = 0;
};

}  // namespace bg
