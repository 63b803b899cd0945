/*
 * Keeps an ordered list of children in step with their parent pointers and stage, and combines
 * their boxes and shapes for measuring and hit testing. Adding links the child before listeners
 * hear of it, while removing tells them first and unlinks afterwards. As listeners may move
 * objects meanwhile, the parent is checked again after such calls.
 */
#include "runtime/display/container.h"

#include "runtime/display/drawing.h"
#include "runtime/display/stage.h"

#include <algorithm>

namespace bg {

/// Removes a child at the end of the scope, also when a listener throws.
struct Container::Leaving {
  Container& parent;
  Ref<DisplayObject> child;

  ~Leaving() {
    if (child->parent_ != &parent) return;  // a listener has moved it elsewhere
    std::erase(parent.children_, child);
    child->parent_ = nullptr;
    Stage::setStage(*child, nullptr);
    parent.changed();
  }
};

Container::~Container() {
  // Children may outlive the container through other references and must not point to it any more.
  for (const Ref<DisplayObject>& child : children_) child->parent_ = nullptr;
}

void Container::add(const Ref<DisplayObject>& child) {
  addAt(child, children_.size());
}

void Container::addAt(const Ref<DisplayObject>& child, std::size_t index) {
  if (child->parent_ == this) return setIndex(child, index);
  // Walks up from this container, as a child that is also an ancestor would close a loop and make
  // walks through the tree endless.
  for (const DisplayObject* above = this; above != nullptr; above = above->parent_) {
    if (child == above) throw Error("An object cannot be added to itself");
  }
  // The argument may refer into the old parent's list, which detaching changes, so a reference of
  // our own is needed.
  const Ref<DisplayObject> held = child;
  held->detach();
  if (held->parent_ != nullptr) return;  // a listener has moved it elsewhere
  // Computed only after detaching, because listeners may have changed the number of children.
  const auto place = static_cast<std::ptrdiff_t>(std::min(index, children_.size()));
  children_.insert(children_.begin() + place, held);
  held->parent_ = this;
  if (stage_ == nullptr) return;
  Stage::setStage(*held, stage_);
  changed();
  stage_->tellAdded(held);
}

void Container::remove(const Ref<DisplayObject>& child) {
  // Called only for its Error, before any listener is told.
  placeOf(child);
  // Holds its own reference to the child and unlinks it on return, so listeners still find it in
  // its place.
  const Leaving leaving{*this, child};
  if (stage_ != nullptr) stage_->tellRemoved(leaving.child);
}

void Container::removeAll() {
  // Listeners may change the list during the loop; the parent check skips children that have left
  // meanwhile.
  const std::vector<Ref<DisplayObject>> all = children_;
  for (const Ref<DisplayObject>& child : all) {
    if (child->parent_ == this) remove(child);
  }
}

void Container::setIndex(const Ref<DisplayObject>& child, std::size_t index) {
  const auto from = children_.begin() + static_cast<std::ptrdiff_t>(placeOf(child));
  const auto to =
      children_.begin() + static_cast<std::ptrdiff_t>(std::min(index, children_.size() - 1));
  if (from == to) return;
  if (from < to) {
    // Shifts the children in between by one and keeps their order: moving A to index 2 turns A B C
    // D into B C A D.
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
  changed();
}

const Ref<DisplayObject>& Container::at(std::size_t index) const {
  if (index >= children_.size()) throw Error("No child " + std::to_string(index));
  return children_[index];
}

std::ptrdiff_t Container::indexOf(const Ref<DisplayObject>& child) const {
  const auto found = std::find(children_.begin(), children_.end(), child);
  return found == children_.end() ? -1 : found - children_.begin();
}

std::size_t Container::placeOf(const Ref<DisplayObject>& child) const {
  const std::ptrdiff_t index = indexOf(child);
  if (index < 0) throw Error("This is no child of that container");
  return static_cast<std::size_t>(index);
}

bool Container::contains(const Ref<DisplayObject>& object) const {
  const DisplayObject* next = object.get();
  while (next != nullptr && next != this) next = next->parent_;
  return next == this;
}

Ref<DisplayObject> Container::child(std::string_view name) const {
  for (const Ref<DisplayObject>& child : children_) {
    if (child->name() == name) return child;
  }
  return nullptr;
}

const Ref<Drawing>& Container::drawing() {
  if (!drawing_) drawing_ = make<Drawing>();
  return drawing_;
}

const PictureSource* Container::source() const {
  return drawing_.get();
}

Rect Container::boxOf(const Matrix& moved) const {
  if (area_) return moved * *area_;
  Rect box = DisplayObject::boxOf(moved);
  for (const Ref<DisplayObject>& child : children_) {
    // The child gets the combined matrix instead of having its finished box transformed, which
    // would make the result too large under rotation.
    box = box.joined(child->boxOf(moved * child->matrix()));
  }
  return box;
}

bool Container::covers(Point point) const {
  if (area_) return area_->contains(point);
  for (const Ref<DisplayObject>& child : children_) {
    // showsAt() takes the point in this container's coordinates, covers() in the child's own,
    // hence the inverse.
    if (child->showsAt(point) && child->covers(child->matrix().inverse() * point)) return true;
  }
  return DisplayObject::covers(point);
}

}  // namespace bg
