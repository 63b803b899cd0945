#pragma once

#include "app/widgets/controls.h"
#include "runtime/inject/inject.h"
#include "tournaments/data/tournament_data.h"
#include "tournaments/data/tournament_notification.h"
#include "tournaments/flow/tournament_location_model.h"

#include <map>
#include <optional>
#include <set>

namespace bg {

class GameEvent;
class SignalRService;
class TournamentNotificationMessage;
class TournamentUpdateMessage;

/// Runs the player's side of one knockout tournament: joins it, follows the hub's bracket, starts
/// each of the player's matches, and decides whether the player goes on, has won or has lost. It
/// talks to the screens through TournamentEvent alone.
class TournamentsController final : public Object, public Injected {
 public:
  /// The latest of each match, by match string.
  using Notifications = std::map<std::string, TournamentNotification>;

  void postConstruct() override;

  /// Whether the lobby offers a way in. The hosting page's way does not depend on it.
  static bool isTournamentsEnabled() { return false; }

  /// The location that the player picked last; a join is for this one.
  Ref<TournamentLocation> currentLocation;
  /// The package that best fills the gap to its entry fee; null when it offers none.
  Ref<StoreItemVO> findBestPurchaseOffer() const;

  /// Null outside a tournament.
  const Ref<TournamentLocationModel>& currentTournamentLocation() const { return held_.location; }
  /// Null until the first bracket has come.
  const Ref<TournamentData>& currentTournamentData() const { return held_.data; }
  bool tournamentIsRunning() const { return held_.data != nullptr; }
  std::int32_t tournamentID() const { return held_.data ? held_.data->tournamentID : 0; }
  /// The round of the player's next match: one more than that of the match being played.
  std::int32_t currentRound() const { return held_.round; }
  const Notifications& matchNotifications() const { return held_.notifications; }

  /// The match of the player, from its announcement until `matchFinished`.
  const std::optional<TournamentMatch>& currentMatch() const { return held_.match; }
  bool isInTournamentMatch() const { return held_.match.has_value(); }
  /// Tells the hub whose turn begins (-1: the opponent's), and how many pieces that player has off.
  void setUserTurn(double userId, std::int32_t pieces);
  /// The player is back at the bracket. A match without a result stays held until the hub decides.
  void matchFinished();

 private:
  /// All that is known of the tournament that was joined.
  struct Held {
    Ref<TournamentLocationModel> location;
    Ref<TournamentData> data;
    std::int32_t round = 0;
    Notifications notifications;
    std::set<std::string> finishedMatches;

    std::optional<TournamentMatch> match;
    bool isSearching = false;  ///< the way into the match is under way
    bool isMatchDataSent = false;
    std::optional<bool> isWinner;
  };

  void join();
  void leave();
  void joinFailed();
  void quit();
  void clear();
  void screenChanged();
  void hubLost();
  void reconnect();
  void reconnected();

  void gotUpdate(const TournamentUpdateMessage& update);
  void gotNotification(const TournamentNotificationMessage& notification);
  bool statusIs(const char* status) const;

  std::optional<TournamentMatch> findNextMatch() const;
  void startMatch(const TournamentMatch& match);
  void hold(const TournamentMatch& match);
  void search();
  void searchFailed();
  void searchAgain();
  void endSearch();
  void gotNewMatch();
  void gotGameOver(const GameEvent& event);
  void scanFinishedMatches();
  void takeHubResult(const TournamentMatch& match);

  Held held_;
  Pending joining_;  ///< gives up when no bracket comes
  Pending reconnection_;
  Pending nextSearch_;
  Controls bindings_;  ///< the listeners that last as long as a tournament is held
  Inject<EventDispatcher> dispatcher_;
  Inject<SignalRService> hub_;
};

}  // namespace bg
