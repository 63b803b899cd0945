#pragma once

#include "minigames/hub/i_mini_game.h"

#include <cstdint>
#include <string_view>

namespace bg {

/// Slides the panel of a mini-game up from the lower right corner of the screen, one at a time. It
/// follows whichever screen placed it last.
class MiniGameContainer final : public Container {
  struct Token {};

 public:
  /// Creates the single instance, unless there is one.
  static void create();
  static Ref<MiniGameContainer> getInstance();
  static void dispose();

  /// `yPos` is the room to leave at the bottom edge. A match on a phone closes the open panel.
  void setLayer(const Ref<Container>& layer, std::int32_t yPos = 0);
  /// Takes a name of `MiniGames`. Closes the panel if that game is the open one.
  void openMiniGame(std::string_view name);
  /// Opens a panel that the player has not asked for. In a match it stays clear of the pieces.
  void offerMiniGame(std::string_view name);
  bool isOpened() const { return openGame_ != nullptr; }

  explicit MiniGameContainer(Token);

 private:
  void closeMiniGame();
  void layOut();
  void enlarge();
  double enlargement() const;
  Point corner() const;
  Point openPlace() const;
  Point closedPlace() const;

  Ref<IMiniGame> openGame_;
  /// In a match the panel stays clear of the pieces, as the player has not opened it there.
  bool staysClear_ = false;
  std::int32_t yPos_ = 0;
};

}  // namespace bg
