#pragma once

#include "app/widgets/controls.h"
#include "match/screen/view/match_time.h"
#include "match/screen/view/timer_bar.h"
#include "runtime/inject/components.h"

#include <optional>

namespace bg {

class User;
class XPBar;

/// The bar of the game screen: both players with their turn markers and clocks, and the bets. It
/// stands at the side on phones (GameSideBar) and at the top elsewhere (GameTopBar).
class GameBar : public Container, public Injected, public IDisposable {
 public:
  static constexpr std::int32_t MY_TURN = 1;
  static constexpr std::int32_t OP_TURN = 2;

  void setMyUser(const Ref<User>& user) { showUser(me_, user); }
  virtual void setOpponent(const Ref<User>& user) { showUser(op_, user); }
  /// The scores are the player's wins and those of the opponent, who is `user`.
  virtual void setScore(const Ref<User>& /*user*/, const List<std::int32_t>& /*scores*/) {}
  /// Makes room for the answers to an offer to double. The side bar's settings would cover them.
  virtual void foldSettings() {}
  /// Takes the size of the view, whose middle is 0,0.
  virtual void setSize(double w, double h) = 0;
  void dispose() override;

  /// Null on the side bar and in the messenger edition.
  virtual Ref<XPBar> xpBar() const;
  const Ref<Avatar>& myAvatar() const { return me_.avatar; }
  const Ref<Avatar>& opAvatar() const { return op_.avatar; }
  /// The text of the player's match clock; null without a match clock.
  Ref<TextField> matchTimer() const;

  void setCurrentBet(std::int32_t value) { showAmount("current_bet", value); }
  void setMaxBet(std::int32_t value) { showAmount("max_bet", value); }
  /// Any value but MY_TURN and OP_TURN marks nobody.
  void setTurn(std::int32_t value);

  // The move clock of the player on turn, in milliseconds. The other one is reset.
  void setMyTime(double timeLeft, double totalTime);
  void setOpTime(double timeLeft, double totalTime);
  // No effect without a match clock.
  void setMyMatchTime(std::int32_t seconds);
  void setOpMatchTime(std::int32_t seconds);

 protected:
  /// What the bar shows of one player.
  struct Player {
    std::string prefix;  ///< of the art's children
    Ref<Avatar> avatar;
    Text avatarUrl;
    Ref<Container> giftSlot;  ///< holds the gift that the other player has sent
    TimerBar timer;
    std::optional<MatchTime> matchTime;
  };

  GameBar(double avatarSize, const Text& currentBetTitle);

  void addMatchClock(const Ref<Container>& art);
  void hideBets();
  /// Puts each gift slot at an offset from the centre of its player's picture.
  void placeGiftSlots(Point offset);

  Controls ui;
  Player me_;
  Player op_;

 private:
  Player newPlayer(const std::string& prefix, double avatarSize);
  void showUser(Player& player, const Ref<User>& user);
  void showAmount(const char* field, std::int32_t value);
  void markTurn(Player& player, bool isOnTurn);

  // As drawn, before any shrinking.
  TextFormat amountFormat_;
  std::optional<double> nameSize_;
};

}  // namespace bg
