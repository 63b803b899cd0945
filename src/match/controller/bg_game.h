#pragma once

#include "room/game/client_game_api.h"

namespace bg {

class BackGammonBoard;
class BoardAnalyzer;
class BoardContainer;
class Button;

/// The match controller. It turns the confirmed entries of the shared state into rolls, moves,
/// turns and the end of the match, and stores the player's choices.
class BGGame final : public ClientGameAPI {
 public:
  /// Null before the loading screen has made it, and after an app reset.
  static Ref<BGGame> INSTANCE();

  explicit BGGame(const Ref<Container>& view);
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

  std::int32_t getFirstPlayerId() const;
  Ref<Button> getDoubleButton() const;
  Ref<Button> getRollButton() const;
  /// Null unless the player is being asked to accept a double.
  Ref<Button> getAcceptDoubleButton() const;
  Ref<BoardContainer> getBoard() const;
  Ref<BackGammonBoard> getLogic() const;
  Ref<BoardAnalyzer> boardAnalyzer() const;
  Dict getBoardState() const;
  /// The entries of the shared state, the oldest first.
  List<ServerEntry> getServerStateMirrorAsArray() const;
};

}  // namespace bg
