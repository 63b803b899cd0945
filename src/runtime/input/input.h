#pragma once

#include "runtime/display/display_object.h"
#include "runtime/display/key_event.h"

#include <cstdint>
#include <optional>

namespace bg {

class Container;

/// Delivers input to the display tree. There is one pointer; a finger is a pointer that leaves when
/// it is lifted.
class Input : public Object {
 public:
  static Input& current();

  void move(Point onStage);
  /// Ignores the second tap of a double one when the first has uncovered something else there.
  void press(Point onStage);
  void release(Point onStage);
  void leave();
  /// The pointer's last position on the stage.
  Point place() const { return place_; }
  /// True from a press until the pointer is released or leaves.
  bool isPressed() const { return isPressed_; }
  /// Whether the pointer has moved further since the last press than a finger rolls in a tap.
  bool hasMoved() const { return hasMoved_; }
  /// Sets the earliest time at which all input that follows can have come in, on the world's clock.
  /// It lies in the past when the game stood still, so that the input had to wait.
  void setEarliestTime(std::int64_t time) { time_ = time; }
  /// How many milliseconds the last press has lasted. If the game stood still meanwhile, nobody
  /// knows: a press whose pointer has stayed on its target then counts as short, so that a tap
  /// remains a tap, and any other as long, so that a drag remains a drag.
  std::int64_t pressTime() const;
  /// When the pointer was last pressed, on the world's clock.
  std::int64_t lastPress() const { return heardPress_; }
  /// The earliest time at which that press can have come in.
  std::int64_t earliestPress() const { return earliestPress_; }
  /// How long ago the player last pressed, also if that was ignored.
  double calmSeconds() const;
  /// Whether the last press may be the second tap of a double one. For buttons whose second click
  /// undoes or confirms the first.
  bool isSecondTap() const { return isSecondTap_; }
  /// For listeners of PointerEvent::UP: no click follows this release.
  void dropClick() { pressed_ = nullptr; }
  /// For what appears by itself where a player may already be tapping: the next tap is no second
  /// one of a double tap.
  void forgetClick() { secondTapsUntil_ = 0; }
  /// For what comes up by itself and is not meant for such a player, as a popup: if he has just
  /// been tapping where it lies, his next taps there count as second ones for half a second.
  void cameUp(const Container& shown);
  /// Whether the pointer is over an object with a hand cursor.
  bool onButton() const;
  /// True while listeners hear an event of the pointer or the keyboard.
  bool isDispatching() const { return isDispatching_; }

  void keyDown(const KeyEvent::Key& key);
  void keyUp(const KeyEvent::Key& key);
  /// Types into the focused input field, if there is one.
  void type(const Text& text);

  /// Makes an object follow the pointer at its current offset, optionally within a box of its
  /// parent. It moves before listeners get the pointer event.
  void drag(const Ref<DisplayObject>& object, const std::optional<Rect>& within = {});
  void drop() { dragged_ = nullptr; }
  Ref<DisplayObject> dragged() const { return dragged_.lock(); }

 private:
  std::int64_t earliestTime() const;
  void tell(const Ref<DisplayObject>& object, Event&& event);
  void tellKey(const char* type, const KeyEvent::Key& key);
  void point(Point onStage);
  void enter(const Ref<DisplayObject>& object);
  void pull();

  struct Click {
    Weak<DisplayObject> target;
    Point place;
    std::int64_t time;
  };
  bool followsClick(Point onStage) const;
  static bool hasUncovered(const Click& click);

  std::optional<std::int64_t> time_;  // set by setEarliestTime(); without it, input never waits
  Point place_;
  Point pressPlace_;
  // When the last press was heard, and the earliest time at which it can have come in.
  std::int64_t heardPress_ = 0;
  std::int64_t earliestPress_ = 0;
  std::int64_t lastTry_ = 0;  // the last press, ignored ones included
  bool isPressed_ = false;
  bool hasMoved_ = false;
  bool isSecondTap_ = false;
  bool isDispatching_ = false;
  Weak<DisplayObject> over_;
  Weak<DisplayObject> pressed_;
  std::optional<Click> lastClick_;
  std::int64_t secondTapsUntil_ = 0;  // until then, presses near the last click are second taps
  Weak<DisplayObject> dragged_;
  Point grip_;  // the offset from the pointer to the dragged object, in its parent
  std::optional<Rect> within_;
};

}  // namespace bg
