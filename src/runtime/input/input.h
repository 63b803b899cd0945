#pragma once

#include "runtime/display/display_object.h"
#include "runtime/display/key_event.h"

#include <optional>

namespace bg {

/// Brings what the player does to the display tree. There is one pointer; a finger is one that
/// leaves when it is lifted.
class Input : public Object {
 public:
  static Input& current();

  void move(Point onStage);
  void press(Point onStage);
  void release(Point onStage);
  void leave();
  /// Where the pointer was last, on the stage.
  Point place() const { return place_; }
  /// True from a press until the pointer is released or leaves.
  bool isPressed() const { return isPressed_; }
  /// Whether it is over something that shows a hand.
  bool onButton() const;

  void keyDown(const KeyEvent::Key& key);
  void keyUp(const KeyEvent::Key& key);
  /// Writes into the input field in focus, if there is one.
  void type(const Text& text);

  /// Lets an object follow the pointer, held where it is now. It moves before the listeners hear of
  /// the pointer, and its place stays within a box of its parent.
  void drag(const Ref<DisplayObject>& object, const std::optional<Rect>& within = {});
  void drop() { dragged_ = nullptr; }
  Ref<DisplayObject> dragged() const { return dragged_.lock(); }

 private:
  void point(Point onStage);
  void enter(const Ref<DisplayObject>& object);
  void pull();

  Point place_;
  bool isPressed_ = false;
  Weak<DisplayObject> over_;
  Weak<DisplayObject> pressed_;
  Weak<DisplayObject> dragged_;
  Point grip_;  // from the pointer to the place of what is dragged, in its parent
  std::optional<Rect> within_;
};

}  // namespace bg
