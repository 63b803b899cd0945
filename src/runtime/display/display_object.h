#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"
#include "runtime/display/geometry.h"

#include <memory>

namespace bg {

class Container;
class PictureSource;
class Stage;

/// Something that shows, or could: it has a place in its parent, and can be moved, turned, scaled
/// and faded. What it shows itself is a PictureSource; a Container has children as well.
class DisplayObject : public EventDispatcher {
 public:
  const Text& name() const { return name_; }
  void setName(Text name) { name_ = std::move(name); }

  Ref<Container> parent() const;
  /// The stage, while it is on it; null otherwise.
  Ref<Stage> stage() const;
  /// The ancestor that stands directly on the stage, or the highest one off it.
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

  /// The size in its parent. Setting it scales; what holds nothing keeps its scale.
  double width() const;
  double height() const;
  virtual void setWidth(double width);
  virtual void setHeight(double height);
  /// The box around all that it holds, in its parent or in any other object's space.
  Rect bounds() const;
  Rect boundsIn(const DisplayObject& space) const;
  /// The same in its own space. What is invisible or masked counts as well.
  Rect contentBounds() const { return boxOf({}); }

  Point localToGlobal(Point local) const { return toStage() * local; }
  Point globalToLocal(Point global) const { return toStage().inverse() * global; }
  /// From its own space to its parent's, and to the stage's (or the highest ancestor's).
  Matrix matrix() const;
  Matrix toStage() const;

  /// Only what lies in the box around the mask shows. The mask itself is not drawn, and serves one
  /// object at a time.
  void setMask(const Ref<DisplayObject>& mask);
  Ref<DisplayObject> mask() const { return mask_.lock(); }
  bool isMask() const { return !maskOf_.gone(); }

  /// Whether it can be the target of the pointer. Pictures never are: their container is.
  bool pointerEnabled() const { return pointerEnabled_; }
  void setPointerEnabled(bool enabled) { pointerEnabled_ = enabled; }
  /// Whether its shape, to the letter, covers a point of the stage. Asks neither whether it shows
  /// nor whether it takes the pointer.
  bool hits(Point onStage) const { return covers(globalToLocal(onStage)); }

  /// What it shows below its children; null for nothing.
  virtual const PictureSource* source() const { return nullptr; }

 protected:
  DisplayObject() = default;
  ~DisplayObject() override;
  /// The box around all that it holds, once that is moved.
  virtual Rect boxOf(const Matrix& moved) const;
  /// Whether a point of its own space is on what shows of it.
  virtual bool covers(Point point) const;
  /// To be called when it shows something else from now on.
  void changed();
  Ref<EventDispatcher> eventParent() const override;
  void firstListener(std::string_view type) override;

 private:
  friend class Container;
  friend class Renderer;
  friend class Stage;
  struct Appearance;

  /// Whether a point of its parent's space lies where neither visibility nor mask hide it.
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
  bool onStage_ = false;  // and has been told so
};

}  // namespace bg
