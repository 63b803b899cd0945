/*
 * Draws a bracket on a clip that is built once and then refreshed from whole snapshots of the
 * tournament. The first request for the sprite makes the clip and stores each panel's animators in
 * panels_, under the name that also addresses the panel inside the clip. Each update walks the
 * rounds in the order given and, for a match with a panel, sets the label, starts the transition
 * and fills the seats. Without a clip the map stays empty and updates return at once.
 */
#include "tournaments/bracket/tournament_tree.h"

#include "app/edition/globals.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "rules/back_gammon_board.h"
#include "runtime/data/letter_case.h"

#include <optional>

namespace bg {

namespace {

constexpr const char* SEARCHING_TEXT = "Searching...";
/// A player with so few pieces left has them counted in a label.
constexpr std::int32_t COUNTED_PIECES = 8;

// Rounds count from 1 and matches from 0, so the final of a bracket for 4 players is
// round2_match0.
std::string panelName(std::int32_t round, std::int32_t match) {
  return "round" + std::to_string(round) + "_match" + std::to_string(match);
}

std::string lineName(std::int32_t round, std::int32_t line) {
  return "round" + std::to_string(round) + "_transition" + std::to_string(line);
}

/// A player sits on the side of the match that the player came from. After one that was called off,
/// a bot goes on, which is named only as the winner.
std::size_t seatOf(const TournamentData& data, std::int32_t round, double userId,
                   std::size_t placeInMatch) {
  // In round 1, or when the earlier round is not in the data, the place in the match decides the
  // seat.
  const TournamentRound* before = round > 1 ? data.getRoundByIndex(round - 1) : nullptr;
  if (before == nullptr) return placeInMatch;
  for (const TournamentMatch& match : before->matches) {
    // Even matches lead to seat 0 and odd ones to seat 1: the winner of match 3 takes seat 1 in
    // the next round. The place in the match would not do, since the own user is moved to the
    // front there whatever the side.
    if (match.has(userId) || match.winnerID == userId) return match.id % 2 == 0 ? 0 : 1;
  }
  return placeInMatch;
}

}  // namespace

Ref<Clip> TournamentTree4Players::createTree() const {
  return assets()->tournamentTree4Players();
}

Ref<Clip> TournamentTree8Players::createTree() const {
  return assets()->tournamentTree8Players();
}

// The empty bracket.

const Ref<Container>& AbstractTournamentTree::treeSprite() {
  // While there is no clip, each call tries to make one again.
  if (!ui.art()) prepare();
  return ui.art();
}

void AbstractTournamentTree::prepare() {
  ui.setArt(createTree());
  if (!ui.art()) return;
  ui.text("tournament_name", upperCase(location_->name));
  for (std::int32_t round = 1; round <= roundsNum(); ++round) {
    // The number of matches halves with each round: with 3 rounds there are 4, 2 and 1.
    for (std::int32_t match = 0; match < getMatchesNum(round); ++match) preparePanel(round, match);
  }
  // The last round has only match 0, and its panel also carries the prize.
  ui.text(panelName(roundsNum(), 0) + "/label_amount", StaticGUI::commaNum(location_->prizeAmount));
}

void AbstractTournamentTree::preparePanel(std::int32_t round, std::int32_t match) {
  const std::string name = panelName(round, match);
  Panel& panel = panels_[name];
  // Two lines lead to each match: match 1 of round 2 has round2_transition2 and
  // round2_transition3.
  panel.transition = make<TransitionAnimator>(ui.find<Clip>(lineName(round, 2 * match)),
                                              ui.find<Clip>(lineName(round, 2 * match + 1)),
                                              ui.get<Clip>(name + "/frame_animation"), name);
  ui.text(name + "/label", round == 1 ? SEARCHING_TEXT : "");
  for (std::size_t seat = 0; seat < panel.seats.size(); ++seat) {
    const std::string path = name + "/player" + std::to_string(seat) + "_avatar/";
    panel.seats[seat] =
        ui.own(make<AvatarStatesAnimator>(ui.get<Clip>(path + AvatarStatesAnimator::STATES)));
    if (round == 1) panel.seats[seat]->setSearching();
  }
}

// Filling it.

/// A player who has lost sees who plays in the next round, but no later results.
void AbstractTournamentTree::updateTree(
    const TournamentData& data,
    const std::map<std::string, TournamentNotification>& notifications) {
  if (!treeSprite()) return;
  const double me = Globals->userId;
  std::optional<std::int32_t> lostRound;
  for (const TournamentRound& round : data.rounds) {
    // This relies on rounds in ascending order, as the loss must be met before the rounds it
    // hides. After a loss in round 1, round 2 is still filled (2 - 1 is not above 1) and round 3
    // is skipped.
    if (lostRound && round.id - 1 > *lostRound) continue;
    for (const TournamentMatch& match : round.matches) {
      // A match that the drawing has no panel for is passed over here, because fillPanel looks its
      // panel up with at(), which throws for an unknown name.
      if (!panels_.contains(panelName(round.id, match.id))) continue;
      if (match.hasWinner() && match.has(me) && match.winnerID != me) lostRound = round.id;
      const auto latest = notifications.find(match.matchString);
      // Only the latest notification counts, so one of another type means that no turn is shown.
      const bool isTurn = latest != notifications.end() &&
                          latest->second.eventType == TournamentNotification::USER_TURN;
      fillPanel({.data = data,
                 .round = round.id,
                 .match = match,
                 .turn = isTurn ? &latest->second : nullptr,
                 .showsResult = !lostRound || round.id <= *lostRound});
    }
  }
}

void AbstractTournamentTree::fillPanel(const Shown& shown) {
  const std::string name = panelName(shown.round, shown.match.id);
  const Panel& panel = panels_.at(name);
  if (const Text label = labelOf(shown); !label.isNull()) ui.text(name + "/label", label);
  // This runs on each update. The animator ignores repeated calls while it plays, and
  // transitionPlayed clears it afterwards, so a panel lights up once, when its first player is
  // known.
  if (panel.transition && !shown.match.isEmpty()) {
    panel.transition->play({this, &AbstractTournamentTree::transitionPlayed});
  }
  for (std::size_t place = 0; place < panel.seats.size(); ++place) {
    const double userId = shown.match.players[place];
    if (userId == TournamentMatch::NOBODY) continue;
    // The place indexes the match data, while seatOf picks the avatar on the drawing; the two can
    // differ.
    fillSeat(*panel.seats[seatOf(shown.data, shown.round, userId, place)], userId, shown);
  }
}

void AbstractTournamentTree::fillSeat(AvatarStatesAnimator& seat, double userId,
                                      const Shown& shown) {
  seat.load(shown.data.avatarOf(userId));
  if (shown.match.hasWinner()) {
    // A withheld result leaves the avatar in the state it already had.
    if (!shown.showsResult) return;
    userId == shown.match.winnerID ? seat.setWinner() : seat.setLooser();
  } else if (shown.turn != nullptr) {
    userId == shown.turn->userID ? seat.setActive() : seat.setInactive();
  }
}

/// Null when the label stays as it is.
Text AbstractTournamentTree::labelOf(const Shown& shown) {
  // The order of the tests sets the priority: a result that may be shown, then the pieces left,
  // then the status. A decided match whose result is withheld falls through to the status texts.
  const TournamentMatch& match = shown.match;
  if (match.hasWinner() && shown.showsResult) {
    if (!match.has(match.winnerID)) return "";  // it was called off
    return match.winnerID == Globals->userId ? "You Won!" : "Winner!";
  }
  if (!match.hasWinner() && !match.isEmpty() && shown.turn != nullptr) {
    const std::int32_t left = shown.turn->parameters();
    // The count belongs to the player whose turn it is. At 8 or fewer the number is shown, above
    // that a general text, and with no piece taken out yet the status decides.
    if (left <= COUNTED_PIECES) return std::to_string(left) + " pieces left";
    if (left < BackGammonBoard::NUM_OF_PIECES) return "Taking out pieces";
  }
  if (match.status == TournamentStatusEnum::STARTED) return "Playing...";
  if (!match.isEmpty()) return match.isFull() ? "Starting..." : "Awaiting players";
  return shown.round == 1 ? SEARCHING_TEXT : nullptr;
}

void AbstractTournamentTree::transitionPlayed(const Text& panelName) {
  // The field is emptied before the animator is disposed of, so later updates find null and do not
  // play it again.
  std::exchange(panels_.at(panelName).transition, nullptr)->dispose();
}

void AbstractTournamentTree::dispose() {
  // Only transitions that have not finished are left to dispose of here. The avatars were handed
  // to ui when the panels were prepared.
  for (const auto& [name, panel] : std::exchange(panels_, {})) {
    if (panel.transition) panel.transition->dispose();
  }
  ui.dispose();
}

}  // namespace bg
