#pragma once

#include "bonuses/side_bets/in_game_betting_state.h"
#include "runtime/data/value.h"

#include <string_view>
#include <vector>

namespace bg {

/// The table of the eleven side-bet events, in the order of their priority. All start disabled.
class InGameBettingStates final {
 public:
  static constexpr const char* TWO_PLACES_TO_ENTER = "two_places_to_enter";
  static constexpr const char* ONE_PLACE_TO_ENTER = "one_place_to_enter";
  static constexpr const char* DOUBLE = "double";
  static constexpr const char* FIVE_AND_SIX = "five_and_six";
  static constexpr const char* SIX_AND_ONE = "six_and_one";
  /// The events at the end of the race, by the farthest piece's distance from 1 to 6.
  static constexpr const char* LAST_PIECES[] = {"double_one",  "double_two",  "double_three",
                                                "double_four", "double_five", "double_six"};

  InGameBettingStates();

  /// Applies the configuration's "game_bettings", which may be null.
  void setConfigValues(const List<Value>& entries);
  /// Null when there is none.
  Ref<InGameBettingState> find(std::string_view name) const;
  /// The first event that has the flag set; null when none has.
  Ref<InGameBettingState> firstThatIs(bool InGameBettingState::*flag) const;
  void deactivate();

 private:
  std::vector<Ref<InGameBettingState>> states_;
};

}  // namespace bg
