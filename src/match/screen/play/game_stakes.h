#pragma once

#include "match/controller/entry_event.h"
#include "match/screen/game_session.h"
#include "protocol/notifications.h"

#include <optional>

namespace bg {

/// The stake of the match: its first value, its growth with each double, and the limit that both
/// players can cover. Against a person the server reserves the coins once both clients agree.
/// Against the bot the stake is an entry of the shared state, and the wallet holds it back.
class GameStakes final : public ScreenPart {
 public:
  explicit GameStakes(Ref<GameSession> shared);

  /// Sets the limit and asks for the location's minimum stake.
  void newMatch();
  void matchOver();
  void dispose() override;

  void got_stakes_changed(const Got_stakes_changed& change);
  void got_reserved_stakes(const Got_reserved_stakes& reserved);
  void got_agreement_change(const Got_agreement_change& change);

  /// 0 until the first stake of the match is confirmed, and in tournaments.
  std::int32_t currentBet() const { return currentBet_; }
  bool isChangeBetRequestPending() const { return isChangeBetRequestPending_; }
  bool enableBets() const { return enableBets_; }
  bool botAutoAcceptDouble() const;

 private:
  void gotEntry(const EntryEvent& entry);
  void gotDouble(std::int32_t cube);
  void gotBet(std::int32_t bet);
  void gotOpponentBalance(std::int32_t balance);

  void changeBet(std::int32_t amount, std::int32_t alreadyStaked);
  void startLimit(std::int32_t opponentBalance);
  void updateBalance();
  void limitBy(std::int32_t balance);
  void setMaxBet(std::int32_t maxBet);
  void setEnableBets(bool enableBets);
  void showBetFailMessage();

  std::int32_t currentBet_ = 0;
  std::int32_t maxBet_ = 0;
  std::int32_t ownLimit_ = 0;                  // what the player's own balances allow in this match
  std::optional<std::int32_t> storedBalance_;  // the own one, in this match
  bool knowsOpponentBalance_ = false;  // as the opponent's client has stored it in this match
  bool enableBets_ = false;
  bool isChangeBetRequestPending_ = false;
};

}  // namespace bg
