/*
 * Places an object in the display tree and answers where it lies, what it covers and whether it
 * shows. Position, scales and rotation make up matrix(); toStage() chains these through the
 * parents, and boxes and hit tests build on the two. Setters of the appearance end in changed(),
 * which asks the stage to redraw.
 */
#include "runtime/display/display_object.h"

#include "runtime/display/frame_ticker.h"
#include "runtime/display/render/picture_source.h"
#include "runtime/display/stage.h"

#include <cmath>

namespace bg {

DisplayObject::~DisplayObject() = default;

Ref<Container> DisplayObject::parent() const {
  return parent_;
}

Ref<Stage> DisplayObject::stage() const {
  return stage_;
}

// With stage > A > B > C, the root of C is A. Off the stage stage_ is null, so the climb ends at
// the object without a parent.
Ref<DisplayObject> DisplayObject::root() const {
  const DisplayObject* highest = this;
  while (highest->parent_ != nullptr && highest->parent_ != stage_) highest = highest->parent_;
  return const_cast<DisplayObject*>(highest);
}

void DisplayObject::detach() {
  // The temporary Ref keeps the parent alive until remove() returns.
  if (parent_ != nullptr) parent()->remove(this);
}

void DisplayObject::toTop() {
  if (parent_ != nullptr) parent_->setIndex(this, parent_->size());
}

void DisplayObject::toBottom() {
  if (parent_ != nullptr) parent_->setIndex(this, 0);
}

void DisplayObject::moveTo(double x, double y) {
  setX(x);
  setY(y);
}

void DisplayObject::setScale(double both) {
  setScaleX(both);
  setScaleY(both);
}

double DisplayObject::width() const {
  return bounds().width;
}

double DisplayObject::height() const {
  return bounds().height;
}

void DisplayObject::setWidth(double width) {
  const double own = contentBounds().width;
  // Measures the unscaled content, so the current scale counts only by its sign: mirrored content
  // 50 wide gets -2 for a width of 100.
  if (own > 0) setScaleX(std::copysign(width / own, scaleX_));
}

void DisplayObject::setHeight(double height) {
  const double own = contentBounds().height;
  if (own > 0) setScaleY(std::copysign(height / own, scaleY_));
}

Rect DisplayObject::bounds() const {
  return boxOf(matrix());
}

Rect DisplayObject::boundsIn(const DisplayObject& space) const {
  // Goes up to the common top and down again, so both objects need the same topmost ancestor.
  return boxOf(space.toStage().inverse() * toStage());
}

Matrix DisplayObject::matrix() const {
  return Matrix::of(place(), scaleX_, scaleY_, rotation_);
}

Matrix DisplayObject::toStage() const {
  return parent_ == nullptr ? matrix() : parent_->toStage() * matrix();
}

void DisplayObject::setMask(const Ref<DisplayObject>& mask) {
  // The old link goes first. Otherwise setting the same mask again would find this object as its
  // former user and clear the new mask_.
  if (const Ref<DisplayObject> old = mask_.lock()) old->maskOf_ = nullptr;
  mask_ = mask;
  if (mask) {
    if (const Ref<DisplayObject> other = mask->maskOf_.lock()) other->mask_ = nullptr;
    mask->maskOf_ = this;
  }
  changed();
}

Rect DisplayObject::boxOf(const Matrix& moved) const {
  const PictureSource* shown = source();
  return shown == nullptr ? Rect() : moved * shown->bounds();
}

bool DisplayObject::covers(Point point) const {
  const PictureSource* shown = source();
  return shown != nullptr && shown->hits(point);
}

bool DisplayObject::showsAt(Point inParent) const {
  const bool isFlat = scaleX() == 0 || scaleY() == 0;
  if (!visible_ || isFlat || isMask()) return false;
  const Ref<DisplayObject> mask = mask_.lock();
  return !mask || parent_ == nullptr || mask->boundsIn(*parent_).contains(inParent);
}

void DisplayObject::changed() {
  if (stage_ != nullptr) stage_->invalidate();
}

Ref<EventDispatcher> DisplayObject::eventParent() const {
  return parent();
}

void DisplayObject::firstListener(std::string_view type) {
  // Needs no counterpart: the ticker itself drops objects that have no frame listeners left.
  if (type == DisplayEvent::FRAME) FrameTicker::tell(this);
}

}  // namespace bg
