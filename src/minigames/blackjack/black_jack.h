#pragma once

#include "app/services/bg_loader_event.h"
#include "minigames/blackjack/bj_table.h"
#include "minigames/common/mini_game.h"

#include <optional>

namespace bg {

class IService;
class MiniGameMessage;

/// Blackjack against the server's dealer. The panel sends the player's choices, and animates each
/// state that comes back.
class BlackJack final : public MiniGame {
 public:
  // The results of a hand.
  static constexpr const char* NONE = "None";
  static constexpr const char* WIN = "Win";
  static constexpr const char* TIE = "Tie";
  static constexpr const char* LOSE = "Lose";
  static constexpr const char* BLACK_JACK = "Blackjack";

  BlackJack();
  ~BlackJack() override;

  /// Takes the first configuration, and ignores later ones.
  void setConfig(const Value& config) override;
  void open() override;
  void dispose() override;

 private:
  enum class Phase { Betting, Waiting, Animating, Playing };
  using Move = void (IService::*)(const Value& id);

  Text getName() const override;
  Text getPurchaseSource() const override { return getName(); }
  void lockPlayBtn(bool lock) override;
  void updateState() override;

  void buildLayers();
  void enter(Phase phase);
  void updateActions();
  void clearTable();

  void startHand();
  void send(Move move);
  void awaitReply();
  void resume();
  void requestFailed(const BGLoaderEvent& failure);
  void gotStart(const BGLoaderEvent& reply);
  void gotMove(const BGLoaderEvent& reply);

  void apply(const BJState& state);
  void animationEnded();
  void showRightResult();
  void showLeftResult();
  void showResult(const BJHandState& hand, Point place, const Callback<>& onComplete);
  void removeResult();
  void finish();

  const FittedText tokensTxt_;
  const Ref<BJTable> table_ = make<BJTable>();
  Ref<Container> messageLayer_;
  Ref<MiniGameMessage> message_;
  Pending dealerTurn_;

  bool isConfigured_ = false;
  std::int32_t publishWinInRow_ = 0;
  std::int32_t winsInRow_ = 0;
  Phase phase_ = Phase::Betting;
  Text id_;
  std::optional<BJState> state_;
  std::optional<BJState> nextState_;  // came while cards were moving
};

}  // namespace bg
