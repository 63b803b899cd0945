#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/container.h"

#include <vector>

namespace bg {

class PointerEvent;

/// The bar of a scroller, dragged along its track. A click on the track moves it by its own length
/// towards the pointer.
class ScrollBar final : public Object {
 public:
  enum class Axis { HORIZONTAL, VERTICAL };
  ScrollBar(Axis axis, const Ref<DisplayObject>& track, const Ref<DisplayObject>& bar)
      : isVertical_(axis == Axis::VERTICAL), track_(track), bar_(bar) {}

  /// Enables dragging. Calls back in each frame while the bar is held, and after each step.
  void listen(const Callback<>& held, const Callback<>& stepped);
  /// Disables dragging.
  void dispose();

  double length() const { return sizeOf(*bar_); }
  void setLength(double length) { isVertical_ ? bar_->setHeight(length) : bar_->setWidth(length); }
  double trackLength() const { return sizeOf(*track_); }
  /// The length of its travel, and its current position.
  double room() const { return trackLength() - length(); }
  double place() const { return startOf(*bar_) - startOf(*track_); }
  void setPlace(double place);

  bool visible() const { return bar_->visible(); }
  void setVisible(bool visible);

 private:
  double along(Point point) const { return isVertical_ ? point.y : point.x; }
  double startOf(const DisplayObject& object) const;
  double sizeOf(const DisplayObject& object) const;

  void pressed();
  void frame() { held_(); }
  void released();
  void letGo();
  void trackClicked(const PointerEvent& event);

  bool isVertical_;
  Ref<DisplayObject> track_;
  Ref<DisplayObject> bar_;
  Callback<> held_;
  Callback<> stepped_;
};

/// The items that are at least partly inside a viewport.
std::vector<Ref<DisplayObject>> seenIn(const DisplayObject& window,
                                       const std::vector<Ref<DisplayObject>>& items);

}  // namespace bg
