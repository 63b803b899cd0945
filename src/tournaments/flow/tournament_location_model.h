#pragma once

#include "config/locations/tournament_location.h"

namespace bg {

class AbstractTournamentTree;

/// The tournament being played: its location and its bracket.
class TournamentLocationModel final : public Object {
 public:
  static constexpr std::int32_t TYPE_4_PLAYERS = 4;
  static constexpr std::int32_t TYPE_8_PLAYERS = 8;

  /// An Error for any other number of players.
  explicit TournamentLocationModel(const Ref<TournamentLocation>& location);
  ~TournamentLocationModel() override;

  std::int32_t type() const { return level->usersLimit; }
  std::int32_t roundsNum() const { return type() == TYPE_4_PLAYERS ? 2 : 3; }
  const Text& title() const { return level->name; }
  Text subtitle() const { return "WIN & EARN " + numberText(level->prizeAmount) + " COINS"; }
  /// Made at its first use.
  const Ref<AbstractTournamentTree>& tree();

  const Ref<TournamentLocation> level;

 private:
  Ref<AbstractTournamentTree> tree_;
};

}  // namespace bg
