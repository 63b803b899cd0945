#pragma once

#include "runtime/display/display_object.h"
#include "runtime/display/key_event.h"

#include <optional>

namespace bg {

/// Delivers input to the display tree. There is one pointer; a finger is a pointer that leaves when
/// it is lifted.
class Input : public Object {
 public:
  static Input& current();

  void move(Point onStage);
  void press(Point onStage);
  void release(Point onStage);
  void leave();
  /// The pointer's last position on the stage.
  Point place() const { return place_; }
  /// True from a press until the pointer is released or leaves.
  bool isPressed() const { return isPressed_; }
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
  void tell(const Ref<DisplayObject>& object, Event&& event);
  void tellKey(const char* type, const KeyEvent::Key& key);
  void point(Point onStage);
  void enter(const Ref<DisplayObject>& object);
  void pull();

  Point place_;
  bool isPressed_ = false;
  bool isDispatching_ = false;
  Weak<DisplayObject> over_;
  Weak<DisplayObject> pressed_;
  Weak<DisplayObject> dragged_;
  Point grip_;  // the offset from the pointer to the dragged object, in its parent
  std::optional<Rect> within_;
};

}  // namespace bg
