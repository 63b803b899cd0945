#pragma once

#include "runtime/display/display_object.h"

#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

namespace bg {

class Drawing;

/// Holds children, the last one on top. An object has one parent at a time: adding it here takes it
/// out of where it was.
class Container : public DisplayObject {
 public:
  ~Container() override;

  void add(const Ref<DisplayObject>& child);
  /// Behind the last one when the index is beyond it.
  void addAt(const Ref<DisplayObject>& child, std::size_t index);
  /// An Error when it is no child of this one.
  void remove(const Ref<DisplayObject>& child);
  void removeAll();
  void setIndex(const Ref<DisplayObject>& child, std::size_t index);

  std::size_t size() const { return children_.size(); }
  const std::vector<Ref<DisplayObject>>& children() const { return children_; }
  const Ref<DisplayObject>& at(std::size_t index) const;
  /// -1 when it is no child of this one.
  std::ptrdiff_t indexOf(const Ref<DisplayObject>& child) const;
  /// Whether it is this one or anywhere below.
  bool contains(const Ref<DisplayObject>& object) const;
  /// The first child of that name; null when there is none, or it is of another class.
  Ref<DisplayObject> child(std::string_view name) const;
  template <class T>
  Ref<T> child(std::string_view name) const {
    return child(name).template as<T>();
  }

  /// Shapes below all children; made at the first call.
  const Ref<Drawing>& drawing();

  /// Whether children can be the target of the pointer. While they cannot, this one is.
  bool childrenEnabled() const { return childrenEnabled_; }
  void setChildrenEnabled(bool enabled) { childrenEnabled_ = enabled; }
  /// Shows a hand where there is a mouse.
  bool handCursor() const { return handCursor_; }
  void setHandCursor(bool hand) { handCursor_ = hand; }
  /// Another object whose shape takes the pointer in place of what shows; it may be invisible.
  Ref<DisplayObject> hitArea() const { return hitArea_; }
  void setHitArea(const Ref<DisplayObject>& area) { hitArea_ = area; }
  /// A box in its own space that stands for all that it holds, when it is measured and when it is
  /// hit.
  const std::optional<Rect>& area() const { return area_; }
  void setArea(const std::optional<Rect>& area) { area_ = area; }

  const PictureSource* source() const override;

 protected:
  Rect boxOf(const Matrix& moved) const override;
  bool covers(Point point) const override;

 private:
  friend class DisplayObject;
  friend class Stage;

  struct Leaving;
  std::size_t placeOf(const Ref<DisplayObject>& child) const;

  std::vector<Ref<DisplayObject>> children_;
  Ref<Drawing> drawing_;
  Ref<DisplayObject> hitArea_;
  std::optional<Rect> area_;
  bool childrenEnabled_ = true;
  bool handCursor_ = false;
};

}  // namespace bg
