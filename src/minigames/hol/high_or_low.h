#pragma once

#include "app/services/bg_loader_event.h"
#include "minigames/hol/hol_data.h"
#include "minigames/hol/hol_view.h"
#include "minigames/hub/i_mini_game.h"

namespace bg {

class MyWallet;

/// A dice game: the app rolls the left pair, and the player bets on whether the server's pair will
/// total lower or higher.
class HighOrLow final : public IMiniGame {
 public:
  HighOrLow();
  ~HighOrLow() override;

  void setConfig(const Value& config) override;
  void open() override;
  void dispose() override;

 private:
  enum class Side { Low, High };

  void startTurn();
  void unlock();
  void lock();
  void enable(const char* button, bool isEnabled);
  void walletUpdated();
  void changeBet(std::int32_t amount);
  void updateBets();
  void showPotentialWins();
  void play(Side side);
  bool isAboutThisPair(const BGLoaderEvent& answer) const;
  void playFailed(const BGLoaderEvent& failure);
  void gotReply(const BGLoaderEvent& reply);
  HOLResponse refusedAsTie();
  void showReply(const HOLResponse& reply);
  void endTurn();
  void buyCoins();

  Controls ui;
  const Ref<HOLView> view_ = make<HOLView>();
  const Ref<MyWallet> wallet_;
  HOLConfig config_;
  std::int32_t leftSum_ = 0;
  std::int32_t winsInRow_ = 0;
  std::int32_t bet_ = 0;
  std::int32_t step_ = 0;
  std::int32_t spins_ = 0;  // free plays left
  bool isFirstOpen_ = true;
  bool isLocked_ = true;  // the bet is not worked out, and no play can start
};

}  // namespace bg
