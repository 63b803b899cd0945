/*
 * Checks the player limit on construction and makes the matching bracket when it is first asked
 * for.
 */
#include "tournaments/flow/tournament_location_model.h"

#include "tournaments/bracket/tournament_tree.h"

namespace bg {

TournamentLocationModel::TournamentLocationModel(const Ref<TournamentLocation>& location)
    : level(location) {
  // Because of this check, tree() can take a type other than 4 to be 8.
  if (type() != TYPE_4_PLAYERS && type() != TYPE_8_PLAYERS) {
    throw Error("TournamentModel unknown type " + std::to_string(type()));
  }
}

// Defined here because the header only declares AbstractTournamentTree, whose full type is known
// in this place.
TournamentLocationModel::~TournamentLocationModel() = default;

const Ref<AbstractTournamentTree>& TournamentLocationModel::tree() {
  if (tree_) return tree_;
  if (type() == TYPE_4_PLAYERS) return tree_ = make<TournamentTree4Players>(level);
  return tree_ = make<TournamentTree8Players>(level);
}

}  // namespace bg
