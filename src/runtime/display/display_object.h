#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"
#include "runtime/display/geometry.h"

#include <memory>

namespace bg {

class Container;
class PictureSource;
class Stage;

/// The base of the display tree: it has a position in its parent, and can be rotated, scaled and
/// faded. Its own content is a PictureSource; a Container also has children.
class DisplayObject : public EventDispatcher {
 public:
  const Text& name() const { return name_; }
  void setName(Text name) { name_ = std::move(name); }

  Ref<Container> parent() const;
  /// The stage, while it is on it; null otherwise.
  Ref<Stage> stage() const;
  /// The ancestor directly below the stage, or the topmost one when off the stage.
  Ref<DisplayObject> root() const;
  /// Leaves its parent, if it has one.
  void detach();
  void toTop();
  void toBottom();

  double x() const { return x_; }
  double y() const { return y_; }
  void setX(double x) { set(x_, x); }
  void setY(double y) { set(y_, y); }
  Point place() const { return {x_, y_}; }
  void moveTo(double x, double y);
  void moveTo(Point place) { moveTo(place.x, place.y); }
  /// A negative scale mirrors.
  double scaleX() const { return scaleX_; }
  double scaleY() const { return scaleY_; }
  void setScaleX(double scale) { set(scaleX_, scale); }
  void setScaleY(double scale) { set(scaleY_, scale); }
  void setScale(double both);
  /// In degrees, clockwise.
  double rotation() const { return rotation_; }
  void setRotation(double degrees) { set(rotation_, degrees); }
  double alpha() const { return alpha_; }
  void setAlpha(double alpha) { set(alpha_, alpha); }
  bool visible() const { return visible_; }
  void setVisible(bool visible) { set(visible_, visible); }

  /// The size in the parent's space. Setting it scales the object, unless that is empty.
  double width() const;
  double height() const;
  virtual void setWidth(double width);
  virtual void setHeight(double height);
  /// The bounding box in the parent's space, or in another object's.
  Rect bounds() const;
  Rect boundsIn(const DisplayObject& space) const;
  /// The bounding box in local space, including invisible and masked content.
  Rect contentBounds() const { return boxOf({}); }

  Point localToGlobal(Point local) const { return toStage() * local; }
  Point globalToLocal(Point global) const { return toStage().inverse() * global; }
  /// The transforms to the parent's space, and to the stage's (or the topmost ancestor's).
  Matrix matrix() const;
  Matrix toStage() const;

  /// Clips the object to the mask's bounding box. The mask is not drawn, and serves one object at a
  /// time.
  void setMask(const Ref<DisplayObject>& mask);
  Ref<DisplayObject> mask() const { return mask_.lock(); }
  bool isMask() const { return !maskOf_.gone(); }

  /// Whether it can be a pointer target. Pictures never are; their container is.
  bool pointerEnabled() const { return pointerEnabled_; }
  void setPointerEnabled(bool enabled) { pointerEnabled_ = enabled; }
  /// False for a control that swallows taps, such as a disabled button.
  virtual bool takesTaps() const { return true; }
  /// Whether its exact shape covers a stage point, regardless of visibility and pointerEnabled().
  bool hits(Point onStage) const { return covers(globalToLocal(onStage)); }

  /// Its own content, drawn below its children; may be null.
  virtual const PictureSource* source() const { return nullptr; }

 protected:
  DisplayObject() = default;
  ~DisplayObject() override;
  /// The bounding box of its content under a transform.
  virtual Rect boxOf(const Matrix& moved) const;
  /// Whether its visible content covers a local point.
  virtual bool covers(Point point) const;
  /// Call this when its content has changed.
  void changed();
  Ref<EventDispatcher> eventParent() const override;
  void firstListener(std::string_view type) override;

 private:
  friend class Container;
  friend class Renderer;
  friend class Stage;
  struct Appearance;

  /// Whether visibility, scale and mask let it show at a point of the parent's space.
  bool showsAt(Point inParent) const;

  template <class T>
  void set(T& property, T value) {
    if (property == value) return;
    property = value;
    changed();
  }

  Text name_;
  Container* parent_ = nullptr;
  Stage* stage_ = nullptr;
  double x_ = 0;
  double y_ = 0;
  double scaleX_ = 1;
  double scaleY_ = 1;
  double rotation_ = 0;
  double alpha_ = 1;
  mutable std::shared_ptr<Appearance> appearance_;
  Weak<DisplayObject> mask_;
  Weak<DisplayObject> maskOf_;
  bool visible_ = true;
  bool pointerEnabled_ = true;
  bool onStage_ = false;  // ADDED has been dispatched
};

}  // namespace bg
