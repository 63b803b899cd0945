#pragma once

#include "app/services/bg_loader_event.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace bg {

class User;

/// A player's coins, as the game server tells them.
struct Balance {
  std::int32_t wallet = 0;    ///< all coins
  std::int32_t reserved = 0;  ///< of these, the ones at stake on tables

  std::int32_t current() const { return wallet - reserved; }

  /// Reads a "Coins" result. Nothing when it is about another user, or holds no balance.
  static std::optional<Balance> from(const BGLoaderEvent& result, std::int32_t userId);
};

/// Raised by the wallet whenever its balances were set.
class MyWalletEvent final : public Event {
 public:
  static constexpr const char* UPDATE = "update";

  MyWalletEvent(std::int32_t current, std::int32_t wallet)
      : Event(UPDATE), currentBalance(current), walletBalance(wallet) {}

  const std::int32_t currentBalance;
  const std::int32_t walletBalance;
};

/// The client's copy of the player's coins. The game server owns the balance.
class MyWallet final : public EventDispatcher {
 public:
  /// Creates the wallet with the user's coins, unless that user has one already.
  static void init(const Ref<User>& user);
  /// Null until the configuration is loaded, and after a reset.
  static const Ref<MyWallet>& instance();
  static void iOS_Reset();

  /// What may be spent now; never negative. Every check for enough coins uses this one.
  std::int32_t currentBalance() const;
  /// All coins, including those at stake.
  std::int32_t walletBalance() const { return walletBalance_; }
  std::int32_t singlePlayerBet() const { return singlePlayerBet_; }

  void setBalance(std::int32_t walletBalance, std::int32_t currentBalance);
  /// Holds back the stake of a match against the bot; 0 releases it.
  void setSinglePlayerBet(std::int32_t bet);

  /// Asks the server for the balance. The callback runs once, at the next balance that arrives.
  void getCoins(const Callback<>& callback = {});
  void removeCallbacks() { callbacks_.clear(); }

  void dispose();

  explicit MyWallet(Ref<User> user);
  ~MyWallet() override;

 private:
  void gotCoins(const BGLoaderEvent& result);

  const Ref<User> user_;
  std::int32_t walletBalance_;
  std::int32_t currentBalance_;  // before the single-player stake
  std::int32_t singlePlayerBet_ = 0;
  std::vector<Callback<>> callbacks_;
};

}  // namespace bg
