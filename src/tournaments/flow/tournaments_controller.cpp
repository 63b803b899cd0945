#include "tournaments/flow/tournaments_controller.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/utils.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "framework/logs/logger.h"
#include "lobby/start/play_board.h"
#include "lobby/start/setup.h"
#include "match/controller/bg_game.h"
#include "model/match/game_event.h"
#include "model/player/my_wallet.h"
#include "room/client/disconnect.h"
#include "room/client/room_logic.h"
#include "tournaments/data/tournament_messages.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/hub/signalr_service.h"

#include <algorithm>

namespace bg {

namespace {

constexpr double OPPONENT = -1;
/// In place of a tournament's id: the one that the hub has the player in.
constexpr std::int32_t WHICHEVER = 0;

constexpr double SECONDS_TO_RECONNECT = 5;
constexpr double SECONDS_TO_SEARCH_AGAIN = 5;
/// Until the first bracket. A join that is repeated later could find the tournament lost by
/// absence, and pay the fee of another.
constexpr double SECONDS_TO_JOIN = 40;

const PerWorld<Logger> tournamentsControllerLog{"TournamentsController", 100};

double me() {
  return Globals->userId;
}

}  // namespace

void TournamentsController::postConstruct() {
  dispatcher_->listen(TournamentEvent::JOIN, {this, &TournamentsController::join});
  dispatcher_->listen(TournamentEvent::LEAVE, {this, &TournamentsController::leave});
  dispatcher_->listen(TournamentUpdateMessage::ID, {this, &TournamentsController::gotUpdate});
  dispatcher_->listen(SignalREvents::FINISHED, {this, [] { service()->doubtBalance(); }});
  App::addEventListener(AppEvent::CHANGE_STATE, {this, &TournamentsController::screenChanged});
}

Ref<StoreItemVO> TournamentsController::findBestPurchaseOffer() const {
  if (!currentLocation || !currentLocation->offers) return nullptr;
  const std::int32_t gap = currentLocation->entryFee - MyWallet::instance()->currentBalance();
  std::map<std::int32_t, std::vector<Ref<StoreItemVO>>> byAmount;
  for (const Ref<StoreItemVO>& offer : currentLocation->offers) {
    byAmount[offer->amount].push_back(offer);
  }
  if (byAmount.empty()) {
    tournamentsControllerLog->warn("location ", currentLocation->id, " has no offers");
    return nullptr;
  }
  const auto covering = byAmount.lower_bound(gap);
  const auto& best = (covering == byAmount.end() ? std::prev(covering) : covering)->second;
  return best[static_cast<std::size_t>(Utils::random(0, static_cast<std::int32_t>(best.size())))];
}

// Joining and leaving.

void TournamentsController::join() {
  App::hideModal();
  clear();
  try {
    held_.location = make<TournamentLocationModel>(currentLocation);
  } catch (const Error& error) {
    tournamentsControllerLog->error(error.message());
    return joinFailed();
  }
  Screens::setState(Screens::TOURNAMENT_TREE);
  held_.round = 1;

  bindings_.onDispatcher(TournamentNotificationMessage::ID,
                         {this, &TournamentsController::gotNotification});
  bindings_.onDispatcher(GameEvent::GOT_NEW_MATCH, {this, &TournamentsController::gotNewMatch});
  bindings_.onDispatcher(GameEvent::GAME_OVER, {this, &TournamentsController::gotGameOver});
  bindings_.onDispatcher(SignalREvents::RECONNECTED, {this, &TournamentsController::reconnected});
  bindings_.onDispatcher(SignalREvents::LOST, {this, &TournamentsController::hubLost});
  bindings_.onApp(AppEvent::PLAY_BOARD_FAILED, {this, &TournamentsController::searchFailed});
  hub_->forget();  // the join ends whatever the hub still has the player in
  hub_->send(JoinTournamentRequest(std::to_string(currentLocation->id)));
  if (joining_.isOver())
    joining_ = callLater(SECONDS_TO_JOIN, {this, &TournamentsController::joinFailed});
}

void TournamentsController::joinFailed() {
  leave();
  TournamentEvent::raise(TournamentEvent::JOIN_FAILED);
}

void TournamentsController::leave() {
  quit();
  Screens::setState(Screens::TOURNAMENT_LOBBY);
}

/// A join that is not answered yet may reach the hub after the leave: `gotUpdate` leaves that
/// tournament when its bracket comes. After the end of a session only a new connection is heard.
void TournamentsController::quit() {
  const bool isJoinUnanswered = held_.location && !held_.data;
  joining_.cancel();
  clear();
  if (Screens::currentStateIs(Screens::LOAD)) hub_->stop();
  if (isJoinUnanswered) hub_->send(LeaveTournamentRequest(WHICHEVER));
  hub_->finish({.mayHubCall = isJoinUnanswered});
}

/// Of the requests that the hub has not acknowledged only the leave stays: any other could go out
/// at a later restore, and pull the player back in.
void TournamentsController::clear() {
  if (!held_.location) return;
  bindings_.dispose();
  reconnection_.cancel();
  endSearch();
  hub_->forget();
  if (tournamentID() != 0) hub_->send(LeaveTournamentRequest(tournamentID()));
  held_ = {};
}

/// A session reset or an error's way back to the lobby ends the tournament as well.
void TournamentsController::screenChanged() {
  if (Screens::currentStateIs(Screens::TOURNAMENT_TREE)) {
    if (!reconnection_.isOver()) reconnect();
    return;
  }
  if (Screens::currentStateIs(Screens::GAME)) {
    held_.isSearching = false;
    return;
  }
  quit();
}

/// Connects again after a pause, and at once when the player comes back to the bracket.
void TournamentsController::hubLost() {
  TournamentEvent::raise(TournamentEvent::UNBLOCK_UI);
  if (!reconnection_.isOver()) return;
  reconnection_ = callLater(SECONDS_TO_RECONNECT, {this, &TournamentsController::reconnect});
}

void TournamentsController::reconnect() {
  reconnection_.cancel();
  hub_->connect(SignalREvents::RECONNECTED);
}

void TournamentsController::reconnected() {
  if (tournamentID() != 0) return hub_->send(GetTournamentRequest(tournamentID()));
  join();
}

// The hub's calls.

void TournamentsController::gotUpdate(const TournamentUpdateMessage& update) {
  const std::int32_t id = update.tournamentData->tournamentID;
  if (!held_.location) return hub_->send(LeaveTournamentRequest(id));
  if (tournamentID() != 0 && id != tournamentID()) {
    throw Error("TournamentsController: tournament id invalid expected " +
                std::to_string(tournamentID()) + " get " + std::to_string(id));
  }
  joining_.cancel();
  if (!held_.data) hub_->forget();  // a join that is repeated later would enter another tournament
  held_.data = update.tournamentData;
  TournamentEvent::raise(TournamentEvent::UPDATE_TREE);

  std::optional<TournamentMatch> next;
  if (!held_.match && statusIs(TournamentStatusEnum::STARTED)) next = findNextMatch();
  if (next) {
    if (!next->hasWinner()) TournamentEvent::raise(TournamentEvent::BLOCK_UI);
    startMatch(*next);
  } else if (Screens::currentStateIs(Screens::TOURNAMENT_TREE)) {
    scanFinishedMatches();
  }
}

void TournamentsController::gotNotification(const TournamentNotificationMessage& notification) {
  held_.notifications[notification.message.matchString] = notification.message;
  TournamentEvent::raise(TournamentEvent::UPDATE_TREE);
}

bool TournamentsController::statusIs(const char* status) const {
  return held_.data && held_.data->tournamentStatus == status;
}

// The start of a match.

std::optional<TournamentMatch> TournamentsController::findNextMatch() const {
  const TournamentRound* round = held_.data->getRoundByIndex(held_.round);
  if (round == nullptr) return std::nullopt;
  for (const TournamentMatch& match : round->matches) {
    if (!match.isFull() || !match.has(me()) || match.matchString.empty()) continue;
    if (held_.data->getPlayerByID(match.players[1]) != nullptr) return match;
    tournamentsControllerLog->error("player ", match.players[1], " is missing from the tournament");
  }
  return std::nullopt;
}

/// A match that the hub has decided already, by a walkover, is not played.
void TournamentsController::startMatch(const TournamentMatch& match) {
  if (match.hasWinner()) return takeHubResult(match);
  TournamentEvent::raise(TournamentEvent::BLOCK_UI);
  TournamentEvent::raise(TournamentEvent::START_MATCH);
  if (hub_->isDisconnected()) TournamentEvent::raise(TournamentEvent::UNBLOCK_UI);
  hold(match);
  search();
}

void TournamentsController::search() {
  held_.isSearching = true;
  const TournamentMatch& match = *held_.match;
  const Ref<TournamentLocation> location = held_.location->level;
  Level::locations->currentLevel = location;
  PlayBoard::getInstance()->play(location, nullptr,
                                 {.matchString = match.matchString,
                                  .isBot = held_.data->getPlayerByID(match.players[1])->isBot,
                                  .isTournament = true,
                                  .room = location->room});
}

void TournamentsController::hold(const TournamentMatch& match) {
  held_.match = match;
  held_.isMatchDataSent = false;
  held_.isWinner.reset();
  ++held_.round;
}

void TournamentsController::searchFailed() {
  if (std::exchange(held_.isSearching, false)) searchAgain();
}

/// The match is tried again until the hub decides it: without the player it ends as a walkover.
void TournamentsController::searchAgain() {
  nextSearch_ = callLater(SECONDS_TO_SEARCH_AGAIN, {this, &TournamentsController::search});
  TournamentEvent::raise(TournamentEvent::UNBLOCK_UI);
}

/// The search for a tournament opponent has no time-out of its own.
void TournamentsController::endSearch() {
  nextSearch_.cancel();
  if (!std::exchange(held_.isSearching, false)) return;
  MatchStartSetup::reset();
  if (RoomLogic::SINGLETON()) Disconnect->disconnect({});
}

// During a match.

void TournamentsController::gotNewMatch() {
  if (!held_.match || std::exchange(held_.isMatchDataSent, true)) return;
  const Ref<BGGame> game = BGGame::INSTANCE();
  game->doStore("match_string", held_.match->matchString);
  game->doStore("tournament_id", tournamentID());
  game->doStore("is_tournament", true);
  hub_->send(MatchStartedRequest(tournamentID(), held_.match->matchString));
}

void TournamentsController::setUserTurn(double userId, std::int32_t pieces) {
  if (!held_.match) return;
  hub_->send(TournamentMatchEventRequest(tournamentID(), held_.match->matchString,
                                         userId == OPPONENT ? held_.match->players[1] : userId,
                                         TournamentNotification::USER_TURN, pieces));
}

void TournamentsController::gotGameOver(const GameEvent& event) {
  if (held_.match) held_.isWinner = event.data.as<bool>();
}

// The end of a match.

void TournamentsController::matchFinished() {
  if (!held_.match) return tournamentsControllerLog->warn("matchFinished without a match");
  const double winner = held_.data->winnerOf(held_.match->matchString);
  // The hub has called the match off, and paid the fee back. The bracket's screen, which is to be
  // left, calls this while it is still opening.
  if (winner != TournamentMatch::NOBODY && !held_.match->has(winner)) {
    bindings_.later(0, {this, &TournamentsController::joinFailed});
    return;
  }
  if (winner != TournamentMatch::NOBODY) held_.isWinner = winner == me();
  if (!held_.isWinner) {
    scanFinishedMatches();
    // The opponent was not there, and may come yet.
    if (held_.match && !held_.isSearching) searchAgain();
    return;
  }
  held_.finishedMatches.insert(held_.match->matchString);
  held_.match.reset();

  if (!*held_.isWinner) return TournamentEvent::raise(TournamentEvent::PLAYER_LOSE);
  if (const std::optional<TournamentMatch> next = findNextMatch()) return startMatch(*next);
  if (statusIs(TournamentStatusEnum::FINISHED) || held_.round > held_.location->roundsNum()) {
    TournamentEvent::raise(TournamentEvent::PLAYER_WIN);
    clear();
  }
}

/// Takes the results that the hub has and this client has not, or a loss that it took for a win.
void TournamentsController::scanFinishedMatches() {
  const Ref<TournamentData> data = held_.data;
  for (const TournamentRound& round : data->rounds) {
    for (const TournamentMatch& match : round.matches) {
      if (!tournamentIsRunning()) return;
      if (!match.hasWinner() || !match.has(me())) continue;
      const bool isWrong = held_.isWinner == true && match.winnerID != me();
      if (isWrong || !held_.finishedMatches.contains(match.matchString)) takeHubResult(match);
    }
  }
}

void TournamentsController::takeHubResult(const TournamentMatch& match) {
  if (!held_.match) {
    tournamentsControllerLog->info("match ", match.matchString,
                                   " was decided before it was started");
    hold(match);
  }
  endSearch();
  TournamentEvent::raise(TournamentEvent::UNBLOCK_UI);
  dispatcher_->dispatch(GameEvent(GameEvent::GAME_OVER, match.winnerID == me()));
  matchFinished();
}

}  // namespace bg
