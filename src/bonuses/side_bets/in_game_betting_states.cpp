/*
 * Builds the side-bet events from a constant table and looks them up by name or by flag. A row
 * pairs a name and a question with a plain function that judges a roll, and the constructor turns
 * the rows into shared state objects in the same order. Configuration then finds those objects by
 * name and fills in stakes and switches. Because searches stop at the first match, the order of
 * the rows decides which event wins when several qualify.
 */
#include "bonuses/side_bets/in_game_betting_states.h"

#include "app/helpers/i18n.h"
#include "framework/records/from_json.h"

#include <algorithm>

namespace bg {

namespace {

using States = InGameBettingStates;

bool enters(const Dices&, bool canMoveFromBar) {
  return canMoveFromBar;
}

template <std::int32_t bigger, std::int32_t smaller>
bool shows(const Dices& dices, bool) {
  return dices.biggerDice == bigger && dices.smallerDice == smaller;
}

// Both dice of a double are equal, so testing one is enough: with `least` 5, 5:5 and 6:6 win while
// 4:4 and 6:5 lose.
template <std::int32_t least>
bool isDoubleFrom(const Dices& dices, bool) {
  return dices.isDouble() && dices.biggerDice >= least;
}

struct Row {
  const char* name;
  const char* question;
  InGameBettingState::Condition wins;
};
constexpr Row STATES[] = {
    {States::TWO_PLACES_TO_ENTER, "Will you enter?", enters},
    {States::ONE_PLACE_TO_ENTER, "Will you enter?", enters},
    {States::DOUBLE, "Will you double?", isDoubleFrom<1>},
    {States::FIVE_AND_SIX, "Will you get 5:6?", shows<6, 5>},
    {States::SIX_AND_ONE, "Will you get 6:1?", shows<6, 1>},
    {States::LAST_PIECES[5], "Will you get double 6?", isDoubleFrom<6>},
    {States::LAST_PIECES[4], "Will you get double 5 or higher?", isDoubleFrom<5>},
    {States::LAST_PIECES[3], "Will you get double 4 or higher?", isDoubleFrom<4>},
    {States::LAST_PIECES[2], "Will you get double 3 or higher?", isDoubleFrom<3>},
    {States::LAST_PIECES[1], "Will you get double 2 or higher?", isDoubleFrom<2>},
    {States::LAST_PIECES[0], "Will you get double 1 or higher?", isDoubleFrom<1>},
};

}  // namespace

InGameBettingStates::InGameBettingStates() {
  for (const Row& row : STATES) {
    states_.push_back(make<InGameBettingState>(row.name, I18n::getVar(row.question), row.wins));
  }
}

void InGameBettingStates::setConfigValues(const List<Value>& entries) {
  if (!entries) return;
  for (const Value& entry : entries) {
    // An event name that the table lacks is skipped, so configuration can adjust events but not
    // add any.
    const Ref<InGameBettingState> state = find(fromJson<Text>(entry["event"]));
    if (!state) continue;
    // The document gives whole percents: 25 becomes 0.25 of the match bet.
    state->betPercent = fromJson<double>(entry["bet"]) * 0.01;
    state->winPercent = fromJson<double>(entry["win"]) * 0.01;
    state->isServer = fromJson<bool>(entry["is_server"]);
    state->enabled = fromJson<bool>(entry["enabled"]);
  }
}

Ref<InGameBettingState> InGameBettingStates::find(std::string_view name) const {
  const auto found =
      std::ranges::find_if(states_, [&](const auto& it) { return it->name == name; });
  return found == states_.end() ? nullptr : *found;
}

Ref<InGameBettingState> InGameBettingStates::firstThatIs(bool InGameBettingState::*flag) const {
  const auto found = std::ranges::find_if(states_, [&](const auto& it) { return (*it).*flag; });
  return found == states_.end() ? nullptr : *found;
}

// Clears only the offer and the player's answer; `occured`, `isWon` and the amounts survive.
void InGameBettingStates::deactivate() {
  for (const Ref<InGameBettingState>& state : states_) state->active = state->accepted = false;
}

}  // namespace bg
