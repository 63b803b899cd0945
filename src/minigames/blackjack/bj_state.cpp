/*
 * Turns a server reply into a BJState that the table can show without further checks. from() reads
 * the three hands, trims the dealer's cards while the hand is running, and then checks the number
 * of cards, their values and the results. A reply that fails gives an empty optional.
 */
#include "minigames/blackjack/bj_state.h"

#include "framework/records/from_json.h"
#include "minigames/blackjack/black_jack.h"

#include <algorithm>
#include <array>

namespace bg {

namespace {

// The order matters: rankValue() is the index plus one, so "Jack" at index 10 gives 11.
constexpr std::array ranks{"Ace",   "Two",  "Three", "Four", "Five",  "Six", "Seven",
                           "Eight", "Nine", "Ten",   "Jack", "Queen", "King"};
constexpr std::size_t MAX_CARDS = 22;

BJHandState readHand(const Value& json) {
  BJHandState hand;
  readFields(hand, json);
  // A hand without cards gets an empty list in place of null, so its size can be asked for.
  if (!hand.cards) hand.cards = List<BJCardState>::make();
  return hand;
}

bool holds(const BJHandState& hand, std::size_t minCards) {
  const auto isCard = [](const BJCardState& card) {
    // An unknown rank or suit would lead to a wrong frame of the card art, so one such card
    // rejects the hand.
    return card.rankValue() != 0 && card.suit >= 1 && card.suit <= 4;
  };
  return hand.cards.size() >= minCards && hand.cards.size() <= MAX_CARDS &&
         std::ranges::all_of(hand.cards, isCard);
}

bool isJudged(const BJHandState& hand) {
  return hand.result == BlackJack::WIN || hand.result == BlackJack::TIE ||
         hand.result == BlackJack::LOSE || hand.result == BlackJack::BLACK_JACK;
}

}  // namespace

std::int32_t BJCardState::rankValue() const {
  const auto found = std::ranges::find_if(ranks, [this](const char* name) { return rank == name; });
  return found == ranks.end() ? 0 : static_cast<std::int32_t>(found - ranks.begin()) + 1;
}

std::optional<BJState> BJState::from(const Value& reply) {
  const Value player = reply["player"];
  if (!player.isDict() || !reply["dealer"].isDict()) return {};
  BJState state{.isEnded = fromJson<bool>(reply["is_ended"]),
                .canSplit = fromJson<bool>(player["can_split"]),
                .isSplit = fromJson<bool>(player["splitted"]),
                .activeHand = fromJson<Text>(player["active_hand"]),
                .dealer = readHand(reply["dealer"]),
                .right = readHand(player["right_hand"]),
                .left = readHand(player["left_hand"])};
  // Trimmed before the check, so a dealer's second card that cannot be read does not reject a
  // running hand.
  if (!state.isEnded && state.dealer.cards.size() > 1) state.dealer.cards.edit().resize(1);

  // An ended hand needs two dealer cards, because the table turns the second one. The left hand
  // may be empty unless the player has split.
  const bool hasCards = holds(state.dealer, state.isEnded ? 2 : 1) && holds(state.right, 2) &&
                        holds(state.left, state.isSplit ? 2 : 0);
  const bool hasResults =
      isJudged(state.right) && (isJudged(state.left) || state.left.result == BlackJack::NONE);
  if (!hasCards || (state.isEnded && !hasResults)) return {};
  return state;
}

}  // namespace bg
