#pragma once

#include "room/game/client_game_api.h"
#include "room/referee/referee.h"
#include "runtime/inject/inject.h"

#include <optional>

namespace bg {

class BackGammonBoard;
class BoardAnalyzer;
class BoardContainer;
class BotPlayer;
class Button;
class Doubling;
class EffectsContainer;
class EntryEvent;
class MatchItems;
class MoveEvent;
class PopupManager;
class RollDiceEvent;
class SideBets;

/// The match controller. It turns the confirmed entries of the shared state into rolls, moves,
/// turns and the end of the match, and stores the player's choices. Both clients of a match run the
/// same engine on the same entries; dice never travel, they follow from the seed.
///
/// It raises an EntryEvent for each entry that counts, and the GameEvents of a turn.
class BGGame final : public ClientGameAPI {
 public:
  /// Null before the loading screen has made it, and after an app reset.
  static Ref<BGGame> INSTANCE();

  explicit BGGame(const Ref<Container>& view);
  ~BGGame() override;
  /// Builds the board and registers with the server. The controller must be on the stage.
  void constructGame();
  /// Starts a run of matches. On phones the on-board popups go to the given layer.
  void init(const Ref<Container>& layerGame = nullptr);
  void iOS_Reset() override;

  bool isGameInProgress = false;

  /// Whether the stake can still grow, and so whether doubles may be offered.
  void setEnableBets(bool enableBets);
  /// Stores an entry while a match is in progress.
  void doStore(const Text& key, const Value& value);
  void showDices(bool show);
  void finishBoard();
  void disableBoard();

  const MatchPlayers& players() const { return players_; }
  std::int32_t getFirstPlayerId() const { return players_.firstPlayerId; }
  /// Whether the player is to play, or to answer a double.
  bool isMyTurn() const { return referee_.playerOnTurn() == players_.myUserId; }
  Ref<Button> getDoubleButton() const;
  Ref<Button> getRollButton() const;
  /// Null unless the player is being asked to accept a double.
  Ref<Button> getAcceptDoubleButton() const;
  Ref<BoardContainer> getBoard() const;
  Ref<BackGammonBoard> getLogic() const;
  Ref<BoardAnalyzer> boardAnalyzer() const;
  /// The position and the coming dice, as the match state and the bot service take them.
  Dict getBoardState() const;
  /// The entries of the shared state, the oldest first.
  List<ServerEntry> getServerStateMirrorAsArray() const;

  void gotMatchStarted(const API_GotMatchStarted& match) override;
  void gotStateChanged(const API_GotStateChanged& change) override;
  void gotMatchEnded(const API_GotMatchEnded& match) override;

 private:
  friend class BotPlayer;
  friend class Doubling;
  using Columns = List<std::int32_t>;
  enum class TurnFor { Rolling, AnsweringDouble };

  // The start and the end of a match.
  void onBoardLoaded(Event& event);
  void resetBoard();
  void startEffects();
  void act(const EntryEvent& entry);
  void gotSeed(std::int32_t seed);
  std::int32_t chooseFirstPlayer(std::int32_t seed) const;
  void storeBoardState();
  void endMatch(std::int32_t winnerId);
  void stopPlay();

  // Turns, rolls and moves: turn_flow.cpp.
  void beginTurn();
  void setTurn(std::int32_t playerId, TurnFor purpose = TurnFor::Rolling);
  void autoRollDice();
  void onSideBetAnswered();
  void onRoll(const RollDiceEvent& event);
  void gotRoll(const EntryEvent& entry);
  void rollDice(std::int32_t blessId);
  void throwDice();
  void onRollComplete();
  void finishMyRoll();
  void finishOpponentsRoll();
  void showNoMoves();
  void onMovePiece();
  void onMoveFinished(const MoveEvent& event);
  void sendMyMove(const Columns& columns);
  void sendMove(const Columns& columns);
  void sendEmptyMove();
  void gotMove(const Value& move);
  void replayPendingMove();
  void endMoveAnimation();
  void closeMoveCallback();

  Inject<EventDispatcher> dispatcher_;
  Ref<BackGammonBoard> logic_;
  Ref<BoardAnalyzer> boardAnalyzer_;
  Ref<BoardContainer> board_;
  Ref<PopupManager> popups_;
  Ref<Doubling> doubling_;
  Ref<BotPlayer> bot_;
  Ref<MatchItems> items_;
  std::int32_t totalMatches_ = 0;  // since `init`, without any that ended before its seed
  bool enableBets_ = false;

  // The current match.
  List<std::int32_t> allPlayerIds_;
  MatchPlayers players_;
  Referee referee_;
  Ref<SideBets> sideBets_;              // null in a match without them
  Ref<EffectsContainer> boardEffects_;  // null at a location without effects

  // The current turn.
  struct TurnState {
    std::int32_t number = 0;         ///< the engine's, when the turn began
    std::int32_t totalCaptured = 0;  ///< the opponent's pieces on the bar then
    bool hasRolled = false;
    bool diceAreRolling = false;
    bool isSideBetOffered = false;
    bool isSideBetPlaced = false;
    std::optional<Value> pendingMove;  ///< waits for the dice to stop
  };
  TurnState turn_;
  bool isMoveCallbackOpen_ = false;
};

}  // namespace bg
