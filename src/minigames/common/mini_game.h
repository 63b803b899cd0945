#pragma once

#include "app/widgets/controls.h"
#include "minigames/common/panel_parts.h"
#include "minigames/hub/i_mini_game.h"

#include <cstdint>
#include <limits>

namespace bg {

class MyWallet;

/// The base of a panel whose bet the player raises and lowers within a range that follows the
/// balance. It offers free plays, and the coins store when the balance is too low.
class MiniGame : public IMiniGame {
 public:
  std::int32_t currentBet() const { return currentBet_; }
  std::int32_t actualMaxBet() const { return actualMaxBet_; }
  void dispose() override;

 protected:
  /// The automation ids of the buttons begin with `idPrefix`.
  MiniGame(const Ref<Container>& asset, const Text& idPrefix);
  ~MiniGame() override;

  /// The analytics category.
  virtual Text getName() const = 0;
  virtual Text getPurchaseSource() const = 0;
  virtual void lockPlayBtn(bool lock) = 0;

  void addEvents();
  void onWalletUpdate();
  /// Works the bet range out from the balance.
  void updateBetsAndStep();
  /// Clamps the bet, and shows it.
  virtual void updateState();
  void reduceSpin();
  std::int32_t balance() const;

  Controls ui;
  // Fractions of the balance; the step is one of the maximum bet.
  double minBetPrc = 0;
  double maxBetPrc = 0;
  double defaultBetPrc = 0;
  double stepPrc = 0;
  std::int32_t spins = 0;  ///< free plays left

 private:
  void changeBet(std::int32_t amount);
  void clampBet();
  void showCanBet(bool canBet);
  void buyCoins();

  const Ref<MyWallet> wallet_;
  const FittedText betTxt_;
  const FittedText balanceTxt_;
  std::int32_t minBet_ = 0;
  std::int32_t maxBet_ = 0;
  std::int32_t defaultBet_ = 0;
  std::int32_t step_ = 0;
  std::int32_t actualMaxBet_ = std::numeric_limits<std::int32_t>::max();
  std::int32_t currentBet_ = 0;
};

}  // namespace bg
