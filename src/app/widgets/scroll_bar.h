#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/container.h"

#include <vector>

namespace bg {

class PointerEvent;

/// The bar of a scroller, which the pointer drags along its track. A click on the track moves it by
/// its own length towards the pointer.
class ScrollBar final : public Object {
 public:
  enum class Axis { HORIZONTAL, VERTICAL };
  ScrollBar(Axis axis, const Ref<DisplayObject>& track, const Ref<DisplayObject>& bar)
      : isVertical_(axis == Axis::VERTICAL), track_(track), bar_(bar) {}

  /// Lets the pointer move it, and calls in each frame while it is held, and after each step.
  void listen(const Callback<>& held, const Callback<>& stepped);
  /// No pointer moves it any more.
  void dispose();

  double length() const { return sizeOf(*bar_); }
  void setLength(double length) { isVertical_ ? bar_->setHeight(length) : bar_->setWidth(length); }
  double trackLength() const { return sizeOf(*track_); }
  /// How far it can go, and how far it is.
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

/// Those of the items that a window shows, all or a part of each.
std::vector<Ref<DisplayObject>> seenIn(const DisplayObject& window,
                                       const std::vector<Ref<DisplayObject>>& items);

}  // namespace bg
