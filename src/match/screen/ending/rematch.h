#pragma once

#include "match/screen/game_session.h"
#include "protocol/notifications.h"
#include "runtime/tween/frame_clock.h"

namespace bg {

class BGLoaderEvent;
class EndGamePopup;

/// Another match against the same opponent: the offers of both sides, and the bot's decision.
class Rematch final : public ScreenPart {
 public:
  struct Listeners {
    Callback<> sendStartOffer;
    Callback<> onTooFewCoins;  ///< the player cannot pay the location's stake
  };
  Rematch(Ref<GameSession> shared, Listeners listeners);

  /// The bot decides whether it wants a rematch, and says so or leaves a little later.
  void resultShown();
  void newMatch();
  /// Checks both players' coins, then makes the offer. The popup offers the rematch again if one of
  /// them has too few, or a balance does not come in time. The server counts the rematches of a
  /// series under the id of its first match.
  void offer(const Text& firstGameMatchId);

  void got_agreement_change(const Got_agreement_change& change);
  void opponentLeft();

 private:
  /// Null unless it is showing.
  Ref<EndGamePopup> endPopup() const;
  bool canOpponentPay() const;
  void botOfferRematch();
  void gotOwnCoins();
  void gotCoins(const BGLoaderEvent& result);
  void offerIfBothCanPay();
  void notOffered();

  const Listeners listeners_;
  Text firstGameMatchId_;
  bool botWantsRematch_ = false;
  bool waitsForOpponentCoins_ = false;
  Pending botOffer_;
  Pending botLeave_;
};

}  // namespace bg
