#pragma once

#include "match/screen/game_session.h"
#include "model/match/don_data.h"
#include "model/match/end_game_dto.h"

namespace bg {

class AppEvent;
class BGLoaderEvent;
class DoubleOrNothing;
class XpAwards;

/// Double or nothing for the winnings of the last match: the offer, the rounds and their results.
class DonRounds final : public ScreenPart {
 public:
  /// Calls back when the player has declined or stopped, or the server has not answered.
  DonRounds(Ref<GameSession> shared, Ref<XpAwards> xp, Callback<> onDone);

  void resultShown(const EndGameDto& result, std::int32_t bet);
  /// Whether the last result allows it, and it was neither offered nor played.
  bool canOffer() const { return isDon_; }
  void showOffer();
  void play();
  void dispose() override;

 private:
  void gotResult(const BGLoaderEvent& result);
  void showResult();
  void resultClosed(const AppEvent& event);
  void giveUp();
  void removeDuel();
  void showPopups(bool shown);

  const Ref<XpAwards> xp_;
  const Callback<> onDone_;
  Text matchId_;
  bool isDon_ = false;
  std::int32_t donBet_ = 0;
  DONData donData_;
  Ref<DoubleOrNothing> duel_;  // null between rounds
};

}  // namespace bg
