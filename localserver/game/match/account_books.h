#pragma once

#include "localserver/accounts/accounts.h"
#include "localserver/game/match/match_books.h"

namespace bg::local {

class Api;

/// Settles the game server's matches on the players' accounts.
class AccountBooks final : public MatchBooks {
 public:
  /// Signs each player's configuration, with which the client introduces itself to the game server.
  explicit AccountBooks(Api& api);

  bool admits(const TopDoConnect& hello) override;
  List<StringEntry> profileOf(std::int32_t userId) override;
  Text newMatchId(const List<std::int32_t>& players) override;
  void reserve(const Text& matchId, std::int32_t userId, std::int32_t stake) override;
  void noteRoll(std::int32_t userId, const Roll& roll) override;
  std::map<std::int32_t, Text> settle(const MatchOutcome& outcome) override;

  /// Hears of every settled match that names a tournament.
  Callback<const MatchOutcome&> onTournamentMatch;

 private:
  struct Payment {
    std::int32_t stake = 0;
    std::int32_t delta = 0;  ///< from the loser to the winner
    std::int32_t tip = 0;    ///< of the winner
  };

  Payment payBetweenPeople(const MatchOutcome& outcome);
  Payment payAgainstBot(const MatchOutcome& outcome, const Account& player);
  Payment paymentOf(std::int32_t stake, std::int32_t winLevel, std::int32_t losersCoins,
                    std::int32_t winnersLevel) const;
  Text conclude(const MatchOutcome& outcome, const Account& player, const Payment& payment);

  const Ref<Accounts> accounts_;
  const Text secret_;
};

}  // namespace bg::local
