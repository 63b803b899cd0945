/*
 * Plays matches through the pointer for three driver commands, which share one player per world.
 * Each frame of a command calls play, which first carries on a gesture under way and otherwise
 * checks the goal, finds the board and starts at most one new gesture. A gesture spans several
 * frames, so no goal is tested while the pointer is down. The player's state outlives a command,
 * so frame 0 resets the parts that belong to a single one.
 */
#include "desktop/match_commands.h"

#include "match/board/board_container.h"
#include "match/board/cell_graphics.h"
#include "match/board/move_input.h"
#include "match/board/piece_graphics.h"
#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "runtime/driver/driver.h"
#include "runtime/input/input.h"
#include "runtime/world/world.h"

#include <cmath>
#include <optional>
#include <utility>

namespace bg {

namespace {

/// How long nothing may happen on the board, in milliseconds: longer than any move clock.
constexpr std::int64_t LONGEST_PAUSE = 150000;
// A drag lasts 50 ms longer than TAP_TIME, so that its press outlives that limit.
constexpr std::int64_t DRAG_TIME = MoveInput::TAP_TIME + 50;

Stage& stage() {
  return World::current().stage();
}

// Searches depth first and returns the first board found, or null if the tree has none.
Ref<BoardContainer> findBoard(const Ref<Container>& root) {
  if (const auto board = root.as<BoardContainer>()) return board;
  for (const Ref<DisplayObject>& child : root->children()) {
    const auto container = child.as<Container>();
    if (const auto board = container ? findBoard(container) : nullptr) return board;
  }
  return nullptr;
}

/// A point of the stage at which the pointer reaches a cell: on its top piece if possible.
std::optional<Point> reach(const BoardContainer& board, const Cell& cell) {
  // The top piece is tried first, then boxes 0 to 4. A place counts only if the stage's hit test
  // at that point yields this very cell, so one that something else covers is passed over.
  const Ref<CellGraphics> graphics = board.getCellGraphics(cell.position.col);
  std::vector<Ref<DisplayObject>> places;
  if (!cell.isEmpty()) places.push_back(board.getPieceGraphics(cell.peek()));
  for (std::int32_t box = 0; box < 5; ++box) places.push_back(graphics->getBox(box));
  for (const Ref<DisplayObject>& place : places) {
    const Point onStage = place->localToGlobal({});
    if (stage().objectAt(onStage) == graphics) return onStage;
  }
  return std::nullopt;
}

class AutoPlayer final : public Object {
 public:
  enum class Goal { Turn, Match, Sight };

  /// Acts for one frame; true when the goal is reached.
  bool play(const Driver::Command& command, Goal goal) {
    // For Goal::Sight the words name what has to show, and begin would reject them as a way to
    // move.
    if (command.frame == 0) begin(goal == Goal::Sight ? Text() : command.words);
    if (gesture_) {
      continueGesture();
      return false;
    }
    if (goal == Goal::Sight && isShown(stage(), command.words)) return true;
    Ref<BoardContainer> board = board_.lock();
    // A board that has left the stage is dropped, and the search repeats each frame until one
    // turns up.
    if (!board || !board->stage()) board_ = board = findBoard(&stage());
    // Without hasPlayed_, a match that has yet to start would look like one that is over. The end
    // of a match also fulfils Goal::Turn.
    if (hasPlayed_ && !(board && board->isInProgress())) {
      if (goal == Goal::Sight) throw Error("the match ended without " + command.words);
      return true;
    }
    if (board && board->isInProgress()) {
      hasPlayed_ = true;
      // watchTurns stands first because it must run for every goal: it also renews lastProgress_.
      if (watchTurns(*board) && goal == Goal::Turn) return true;
      act(*board);
    }
    if (World::now() - lastProgress_ > LONGEST_PAUSE) throw Error("the match does not go on");
    return false;
  }

 private:
  struct Gesture {
    Point from;
    Point to;
    std::int64_t began;
    std::int64_t duration;
  };

  // No words mean taps. lastTurn_ and lastRelease_ are kept, so the pause after a tap also holds
  // between two commands.
  void begin(const Text& words) {
    if (!words.empty() && words != "taps" && words != "drags") {
      throw Error("moves are made by taps or drags");
    }
    drags_ = words == "drags";
    hasPlayed_ = false;
    ownTurn_.reset();
    gesture_.reset();
    lastProgress_ = World::now();
  }

  /// True once the engine has committed a turn of the player's.
  bool watchTurns(const BoardContainer& board) {
    const Ref<BackGammonBoard>& logic = board.logic();
    const std::int32_t turn = logic->getTotalMovesMade();
    if (std::exchange(lastTurn_, turn) != turn) lastProgress_ = World::now();
    // While ownTurn_ is empty this comparison is false. If 31 was noted and the count drops to 0,
    // the note is discarded.
    if (turn < ownTurn_) ownTurn_.reset();  // the engine still held the last match
    // With 6 noted, a count of 6 means the turn is still being played, and 7 means it is
    // committed.
    if (ownTurn_) return turn > *ownTurn_;
    const bool isOwn = logic->getCurrColor().isWhite() == board.isWhite();
    if (isOwn && board.isMyTurn() && logic->getCurrentMove()) ownTurn_ = turn;
    return false;
  }

  void act(const BoardContainer& board) {
    // A tap that follows another one too soon would put its piece back.
    if (World::now() - lastRelease_ <= MoveInput::TAP_PAUSE || !board.isMyTurn()) return;
    // The first button that findControl reports without a problem is tapped, and pieces move only
    // when there is none. The popups come before the game's own buttons.
    for (const char* button :
         {"doublePopup.doubleBtn", "IGBOfferPopup.rollBtn", "game.rollBtn", "game.doneBtn"}) {
      const Control control = findControl(stage(), button);
      if (control.problem.empty()) return startGesture(control.place, control.place, 0);
    }
    if (board.takesMoves()) movePiece(board);
  }

  void movePiece(const BoardContainer& board) {
    const Ref<BackGammonBoard>& logic = board.logic();
    if (logic->isFinalMove()) return;
    const Turn turn = logic->turn();
    const auto pointOf = [&](std::int32_t place) {
      // ithPosition converts a place as the turn counts it into the position by which the board
      // finds its cell.
      return reach(board, *logic->getCell2(turn.side.color.ithPosition(place)));
    };
    std::vector<std::int32_t> sources = turn.availableMoves();
    // Sources that the pointer cannot reach now are left out. If none remain, a later frame tries
    // again.
    std::erase_if(sources, [&](std::int32_t source) { return !pointOf(source); });
    if (sources.empty()) return;

    const std::int32_t source = anyOf(sources);
    const Point from = *pointOf(source);
    // A tip's spotlight may hide the target until the press; a tap needs none.
    const auto to = drags_ ? pointOf(anyOf(turn.findMoves(source))) : std::nullopt;
    startGesture(from, to.value_or(from), to ? DRAG_TIME : 0);
  }

  // The list must not be empty, since the index is drawn from 0 to its size less one.
  std::int32_t anyOf(const std::vector<std::int32_t>& places) {
    return places[static_cast<std::size_t>(
        random_.below(static_cast<std::int32_t>(places.size())))];
  }

  // Only the press happens here. The release comes in a later frame at the earliest, even for a
  // duration of 0.
  void startGesture(Point from, Point to, std::int64_t duration) {
    gesture_ = Gesture{from, to, World::now(), duration};
    Input::current().move(from);
    Input::current().press(from);
  }

  void continueGesture() {
    const auto [from, to, began, duration] = *gesture_;
    Input& input = Input::current();
    // A tap's duration of 0 fails this test at once, which also keeps the division below from
    // zero. In a drag from x 100 to x 300, a quarter of the time puts the pointer at 150.
    if (World::now() - began < duration) {
      const double part = static_cast<double>(World::now() - began) / static_cast<double>(duration);
      return input.move({std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part)});
    }
    gesture_.reset();
    lastRelease_ = World::now();
    // The last move may have stopped short of the target, so the release names the end point
    // itself.
    input.release(to);
    input.leave();
  }

  Random random_{World::current().setup().seed};  // its own, to leave the game's draws alone
  Weak<BoardContainer> board_;
  bool drags_ = false;
  bool hasPlayed_ = false;               // the board was in play during this command
  std::optional<std::int32_t> ownTurn_;  // the number of the first own turn in this command
  std::optional<Gesture> gesture_;
  std::int32_t lastTurn_ = 0;
  std::int64_t lastProgress_ = 0;
  std::int64_t lastRelease_ = 0;
};

const PerWorld<AutoPlayer> autoPlayer{};

}  // namespace

void addMatchCommands() {
  using Goal = AutoPlayer::Goal;
  Driver::current().add("turn",
                        [](auto& command) { return autoPlayer->play(command, Goal::Turn); });
  Driver::current().add("match",
                        [](auto& command) { return autoPlayer->play(command, Goal::Match); });
  Driver::current().add("play-until",
                        [](auto& command) { return autoPlayer->play(command, Goal::Sight); });
}

}  // namespace bg
