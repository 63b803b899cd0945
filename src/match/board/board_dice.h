#pragma once

#include "match/board/dice_graphics.h"
#include "runtime/tween/frame_clock.h"

namespace bg {

/// Both players' dice and cups, and the roll of the side on turn.
class BoardDice final : public Object {
 public:
  static constexpr std::int32_t NO_ITEM = -1;

  /// One player's equipment. New art is installed at the start of the next roll.
  class Side {
   public:
    void setDice(const Ref<Clip>& art, std::int32_t id);
    void setStandardDice() { setDice(DiceGraphics::standardArt(isWhite_), NO_ITEM); }
    /// Null: the player rolls without a cup.
    void setCup(const Ref<Clip>& art, std::int32_t id);

    const Ref<DiceGraphics> dice = make<DiceGraphics>();

   private:
    friend class BoardDice;
    void installPendingArt();

    bool isWhite_ = true;
    Ref<Clip> pendingDice_;
    std::int32_t diceId_ = NO_ITEM;
    Ref<Clip> cup_;
    std::int32_t cupId_ = NO_ITEM;
  };

  BoardDice();

  const Ref<Container> diceLayer = make<Container>();
  const Ref<Container> cupsLayer = make<Container>();
  Side mine;
  Side opponents;
  Callback<std::int32_t, bool> onItemUsed;  ///< the item's id, and whether it is the player's

  Side& side(bool isMine) { return isMine ? mine : opponents; }
  /// Gives each side the standard dice of its colour.
  void setColor(bool isWhite);
  /// Shakes the cup of that side, if it has one, and rolls its dice.
  void roll(bool isMine, const Ref<const CurrMove>& move, const Callback<>& onComplete);
  void stopCupSound() { cupSound_.cancel(); }
  /// Hides the dice and cups. A roll that is under way ends without its callback.
  void reset();
  void dispose();

 private:
  void shakeCup(const Ref<Clip>& cup);
  void throwDice();

  bool isMyRoll_ = false;
  bool isInCup_ = false;
  Ref<const CurrMove> move_;
  Callback<> onComplete_;
  Pending cupSound_;
};

}  // namespace bg
