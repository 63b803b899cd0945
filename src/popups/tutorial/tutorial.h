#pragma once

#include "popups/tutorial/tutorial_bubble.h"

#include <cstdint>
#include <optional>

namespace bg {

struct TipOptions {
  /// A triangular hole in the darkening, over one point of the board.
  struct Triangle {
    Point corner;       ///< top left of its box, in the same coordinates as the tip's anchor
    Point scale{1, 1};  ///< of the match controller
  };

  double maskRadius = 0;  ///< above 0: darkens and blocks the screen except for this spotlight
  std::optional<Triangle> triangle;
  bool isFromJS = false;  ///< the page asked for the tip: its next close ignores the configuration
};

struct CloseTipOptions {
  bool isFTUE = false;  ///< first-match mode: closes the tip whatever the configuration says
};

/// Shows the tips that teach a new player the lobby and the game, one at a time, and remembers
/// through the server which ones the player has seen.
///
///     Tutorial::INSTANCE->tryShow2({Tutorial::GAME, Tutorial::DOUBLE_BTN, art, title, body},
///                                  doubleBtn, {doubleBtn->width() / 2, 0});
class Tutorial final : public Object {
 public:
  // Categories.
  static constexpr const char* LOBBY = "Lobby";
  static constexpr const char* GAME = "Game";

  // Tips of the lobby.
  static constexpr const char* CLICK_ROYAL_PALACE = "ClickRoyalPalace";
  static constexpr const char* XP_BAR = "XpBar";
  static constexpr const char* INVITE_BTN = "InviteButton";
  static constexpr const char* FULL_SCREEN_BTN = "FullScreenButton";
  static constexpr const char* BUY_BTN = "BuyButton";
  static constexpr const char* RIGHT_ARROW = "RightArrow";
  static constexpr const char* STORE_BTN = "StoreButton";
  static constexpr const char* LEADERBOARD_TOP = "LeaderboardTop";

  // Tips of the game.
  static constexpr const char* ROLL_DICE_BTN = "RollDiceButton";
  static constexpr const char* DOUBLE_BTN = "DoubleButton";
  static constexpr const char* ACCEPT_DOUBLE_BTN = "AcceptDoubleButton";
  static constexpr const char* FIRST_MOVE = "FirstMove";
  static constexpr const char* SECOND_MOVE = "SecondMove";
  static constexpr const char* OPPONENTS_MOVE = "OpponentsMove";
  static constexpr const char* REMATCH_BTN = "RematchButton";
  static constexpr const char* CLOSE_WIN_MESSAGE = "CloseWinMessage";

  // Steps of the guide through the first match.
  static constexpr const char* CLICK_TO_ROLL_STEP = "ClickToRollStep";
  static constexpr const char* FIRST_MOVE_STEP = "FirstMoveStep";
  static constexpr const char* SECOND_MOVE_STEP = "SecondMoveStep";
  static constexpr const char* OPPONENTS_MOVE_STEP = "OpponentsMoveStep";
  static constexpr const char* SECOND_ROLL_STEP = "SecondRollStep";

  // Geometry of the guide's spotlight, in the board's units.
  static constexpr double PIECE_MASK_RADIUS = 20;
  static constexpr double TRIANGLE_MASK_SHIFT_X = 57;
  static constexpr double TRIANGLE_MASK_SHIFT_Y = 47;
  static constexpr double TRIANGLE_MASK_WIDTH = 42;
  static constexpr double TRIANGLE_MASK_HEIGHT = 205;

  /// The app's single manager, created at its first use.
  static const PerWorld<Tutorial> INSTANCE;

  Text newUserCurStep;  ///< the step of the guide; null before the player's first match
  static bool isFTUEStep();

  /// Hands over the tutorial layer of the current screen.
  static void setLayer(const Ref<Container>& layer);

  /// Whether the configuration still offers the tip and no other tip is showing.
  bool shouldShow(const Text& category, const Text& name) const;
  /// Shows a tip at an offset from a control, in the units of the control's parent. Does nothing
  /// for a control that is null or has no parent.
  void show2(const Tip& tip, const Ref<DisplayObject>& target, Point delta,
             TipOptions options = {});
  /// Shows a tip at a point of the stage.
  void show(const Tip& tip, Point onStage, const TipOptions& options = {});
  // The same, but only if `shouldShow` allows it.
  void tryShow2(const Tip& tip, const Ref<DisplayObject>& target, Point delta,
                const TipOptions& options = {});
  void tryShow(const Tip& tip, Point onStage, const TipOptions& options = {});
  /// A tooltip does not count as a tip; the next `hide` removes it.
  void showTournamentTooltip(const Ref<DisplayObject>& tooltip);

  bool isShowing() const { return bubble_ != nullptr; }
  bool isTutorialShowing(const Text& category, const Text& name) const;

  /// Empties the tutorial layer without marking anything as seen.
  void hide();
  /// Hides the tip if it is showing, and marks it as seen.
  void closeTutorial(const Text& category, const Text& name, const CloseTipOptions& options = {});
  /// Closes the tip that is showing. A null category or name matches any.
  void closeCurrentTutorial(const Text& category = {}, const Text& name = {},
                            const CloseTipOptions& options = {});

  // The spotlight of the guide's "FirstMove" and "SecondMove" tips, whose target is the board.
  // `game` is the match controller, of which only the scale counts.

  static TipOptions pieceSpotlight(const DisplayObject& game);
  static std::int32_t getPieceMaskRadius(const DisplayObject& game);
  static std::int32_t getTMaskPosX(const DisplayObject& game);
  static std::int32_t getTMaskPosY(const DisplayObject& game);

 private:
  /// Points at the control again when the window has another size.
  void followTarget();
  /// Points the showing tip, and its spotlight, at a point of the stage.
  void place(Point onStage, const TipOptions& options);
  void fillSpotlight(Point anchor, const TipOptions& options);

  Weak<Container> layer_;
  Ref<TutorialBubble> bubble_;
  Ref<Container> spotlight_;    // below the bubble; empty for a tip without one
  Weak<DisplayObject> target_;  // none for a tip at a point of the stage
  Point onTarget_;
  double maskRadius_ = 0;
  bool isFromJS_ = false;
};

}  // namespace bg
