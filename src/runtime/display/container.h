#pragma once

#include "runtime/display/display_object.h"

#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

namespace bg {

class Drawing;

/// Holds children, the last one on top. Adding an object removes it from its previous parent.
class Container : public DisplayObject {
 public:
  ~Container() override;

  void add(const Ref<DisplayObject>& child);
  /// Appends when the index is out of range.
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
  /// Whether the object is this container or a descendant.
  bool contains(const Ref<DisplayObject>& object) const;
  /// The first child of that name; null when there is none, or it is of another class.
  Ref<DisplayObject> child(std::string_view name) const;
  template <class T>
  Ref<T> child(std::string_view name) const {
    return child(name).template as<T>();
  }

  /// Shapes below all children; made at the first call.
  const Ref<Drawing>& drawing();

  /// Whether children can be pointer targets. If not, the container itself is the target.
  bool childrenEnabled() const { return childrenEnabled_; }
  void setChildrenEnabled(bool enabled) { childrenEnabled_ = enabled; }
  /// Shows a hand cursor where there is a mouse.
  bool handCursor() const { return handCursor_; }
  void setHandCursor(bool hand) { handCursor_ = hand; }
  /// An object, possibly invisible, whose shape is used for hit testing instead of the content.
  Ref<DisplayObject> hitArea() const { return hitArea_; }
  void setHitArea(const Ref<DisplayObject>& area) { hitArea_ = area; }
  /// A local box that replaces the content for measuring and hit testing.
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
