/*
 * Runs the root of the display tree: its size and place in the window, hit tests, keyboard focus,
 * and the events for objects that come and go. A change only marks the picture stale and, with a
 * window, requests a frame; draw() then creates the renderer if there is none and updates the
 * picture. The onStage_ flags record which objects have been announced, so listeners may change
 * the tree while tellAdded() and tellRemoved() are still going through it.
 */
#include "runtime/display/stage.h"

#include "runtime/data/bytes.h"
#include "runtime/display/pixels.h"
#include "runtime/display/render/picture_source.h"
#include "runtime/display/render/renderer.h"
#include "runtime/display/render/window.h"
#include "runtime/display/text/text_field.h"
#include "runtime/inject/components.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>
#include <fstream>

namespace bg {

namespace {

const PerWorld<Stage> theStage{};

// Lists an object before its descendants. The list holds references of its own, so listeners can
// change the tree while a caller goes through it.
void collect(const Ref<DisplayObject>& object, std::vector<Ref<DisplayObject>>& all) {
  all.push_back(object);
  const Ref<Container> container = object.as<Container>();
  if (!container) return;
  for (const Ref<DisplayObject>& child : container->children()) collect(child, all);
}

/// Whether the object takes no pointer events itself, and counts for its container.
bool isShape(const Ref<DisplayObject>& object) {
  return !object.is<Container>() && !object.is<TextField>();
}

}  // namespace

Stage& World::stage() {
  const Entered entered(*this);
  return *theStage;
}

Stage::Stage() {
  World::current().components().watch(*this);
  const World::Setup& setup = World::current().setup();
  size_ = fullScreen_ = {setup.width, setup.height};
  dpi_ = setup.dpi;
  stage_ = this;
  onStage_ = true;
  // Without a window nothing is drawn frame by frame; picture() draws on demand.
  if (!setup.visible) return;
  window_ = std::make_shared<Window>(size_, setup.windowGrows);
  windowSize_ = window_->size();
  World::current().frames().join(Frames::Phase::Draw, {this, [this] { draw(); }});
  invalidate();
}

// Descendants may be held elsewhere and outlive the stage, so their pointers to it are cleared.
Stage::~Stage() {
  setStage(*this, nullptr);
}

void Stage::setTitle(const Text& title) {
  if (window_) window_->setTitle(title);
}

void Stage::setIcon(const Pixels& icon) {
  if (window_) window_->setIcon(icon);
}

void Stage::setFullScreen(bool full) {
  isFullScreen_ = full;
  if (window_) window_->setFullScreen(full);
}

void Stage::resize(double width, double height) {
  if (size_ == Point{width, height}) return;
  size_ = {width, height};
  drawAnew();
  dispatch(DisplayEvent(DisplayEvent::RESIZE));
}

void Stage::followWindow() {
  leastSize_ = size_;
  if (!window_) return;
  fullScreen_ = window_->fullScreen();
  windowResized(windowSize_);
}

void Stage::windowResized(Point size) {
  if (size.x < 1 || size.y < 1) return;
  windowSize_ = size;
  // The renderer's screen has the window's size, so it must be replaced even when the stage keeps
  // its own size.
  drawAnew();
  if (!leastSize_) return;
  // With a least size of 800 x 600, a window of 400 x 600 gives a zoom of 0.5 and a stage of 800 x
  // 1200, which view() scales back by 0.5. A window of 1600 x 900 gives 1, and the stage takes its
  // size as it is.
  const double zoom = std::min({1.0, size.x / leastSize_->x, size.y / leastSize_->y});
  resize(std::round(size.x / zoom), std::round(size.y / zoom));
}

Matrix Stage::view() const {
  if (!window_) return {};
  // The tighter direction decides: a stage of 800 x 600 in a window of 1000 x 600 keeps scale 1,
  // with a margin of 100 on the left.
  const double scale = std::min(windowSize_.x / size_.x, windowSize_.y / size_.y);
  const Point margin{std::round((windowSize_.x - scale * size_.x) / 2),
                     std::round((windowSize_.y - scale * size_.y) / 2)};
  return Matrix::of(margin, scale, scale);
}

Matrix Stage::viewInUnits() const {
  const double scale = window_ ? 1 / window_->density() : 1;
  return Matrix::of({}, scale, scale) * view();
}

/// The result of a hit test: a target, or a bare shape, which counts for its container.
struct Stage::Hit {
  Ref<DisplayObject> target;
  bool shape = false;
};

// Takes the point into the object's own coordinates and tries the children from last to first; the
// first hit wins. A shape's hit comes back without a target, and its container then puts itself in
// as the target.
Stage::Hit Stage::find(const Ref<DisplayObject>& object, Point inParent) {
  if (!object->showsAt(inParent)) return {};
  const Point point = object->matrix().inverse() * inParent;
  if (isShape(object)) return {nullptr, object->covers(point)};
  const Ref<Container> container = object.as<Container>();
  if (!container) return {object->pointerEnabled() && object->covers(point) ? object : nullptr};
  const bool enabled = container->pointerEnabled();
  // With either of these, shapes among the children no longer count for the container, but
  // containers and text fields among them are still tested.
  const bool replaced = container->hitArea() || container->area();
  const bool shapesCount = enabled && !replaced;
  if (container->childrenEnabled()) {
    const std::vector<Ref<DisplayObject>>& children = container->children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
      // Testing a shape draws it the first time, so one that cannot count is left alone.
      if (!shapesCount && isShape(*child)) continue;
      const Hit hit = find(*child, point);
      if (hit.target) return hit;
      if (hit.shape) return {object};
    }
  }
  if (!enabled) return {};
  if (container->hitArea()) {
    return {container->hitArea()->hits(container->localToGlobal(point)) ? object : nullptr};
  }
  // In the first case the loop has already tried every child, so only the base class's test is
  // left.
  const bool own = container->childrenEnabled() && !replaced
                       ? container->DisplayObject::covers(point)
                       : container->covers(point);
  return {own ? object : nullptr};
}

Ref<DisplayObject> Stage::objectAt(Point place) {
  const Hit hit = find(this, place);
  return hit.target ? hit.target : this;
}

Ref<TextField> Stage::focus() const {
  return focus_.lock();
}

void Stage::setFocus(const Ref<DisplayObject>& object) {
  Ref<TextField> next = object.as<TextField>();
  if (next && !next->selectable()) next = nullptr;
  const Ref<TextField> last = focus();
  if (next == last) return;
  // Set before the events, so that listeners already see the new focus.
  focus_ = next;
  if (last) last->dispatch(DisplayEvent(DisplayEvent::FOCUS_OUT));
  // A FOCUS_OUT listener may have moved the focus again, and then `next` is not told that it has
  // it.
  if (next && focus() == next) next->dispatch(DisplayEvent(DisplayEvent::FOCUS_IN));
}

void Stage::invalidate() {
  stale_ = true;
  if (window_) World::current().frames().request();
}

void Stage::drawAnew() {
  renderer_ = nullptr;
  invalidate();
}

void Stage::expose() {
  if (renderer_) renderer_->expose();
}

bool Stage::draw() {
  if (!stale_) return false;
  // Cleared before drawing, so that an invalidate() from here on counts for the next frame.
  stale_ = false;
  if (!renderer_)
    renderer_ =
        std::make_shared<Renderer>(*this, Screen(window_ ? windowSize_ : size_, window_.get()));
  renderer_->draw();
  if (renderer_->rough()) invalidate();
  return true;
}

// A rough picture makes draw() mark the stage stale again, hence the loop. A renderer exists after
// it, since the stage is stale whenever there is none.
Ref<Pixels> Stage::picture() {
  while (stale_) draw();
  return renderer_->picture();
}

Ref<Pixels> Stage::pictureOf(const DisplayObject& object) {
  // The renderer has the rasters already, which makes it many times quicker.
  if (renderer_) {
    // The renderer is about to draw this object alone, so another frame has to bring the stage
    // back.
    invalidate();
    return renderer_->pictureOf(object);
  }
  const auto pixels =
      make<Pixels>(static_cast<std::int32_t>(size_.x), static_cast<std::int32_t>(size_.y));
  pixels->draw(object, object.toStage());
  return pixels;
}

void Stage::save(const std::filesystem::path& png) {
  const Bytes file = picture()->toPng();
  std::ofstream out(png, std::ios::binary);
  // The flush makes a failed write show in the stream's state before it is checked.
  out << charsOf(file) << std::flush;
  if (!out) throw Error("The picture could not be written to " + png.string());
}

void Stage::setStage(DisplayObject& object, Stage* stage) {
  object.stage_ = stage;
  // Leaving clears the flag for the whole subtree, but entering does not set it: tellAdded() does
  // that as it announces each object.
  object.onStage_ = object.onStage_ && stage != nullptr;
  auto* container = dynamic_cast<Container*>(&object);
  if (container == nullptr) return;
  for (const Ref<DisplayObject>& child : container->children()) setStage(*child, stage);
}

void Stage::tellAdded(const Ref<DisplayObject>& object) {
  std::vector<Ref<DisplayObject>> all;
  collect(object, all);
  for (const Ref<DisplayObject>& each : all) {
    if (each->stage_ != this || each->onStage_) continue;  // a listener has changed that
    each->onStage_ = true;
    dispatch(TreeEvent(TreeEvent::OBJECT_ADDED, each));
    // A listener on the stage may just have removed the object, which then gets no ADDED.
    if (each->onStage_) each->dispatch(DisplayEvent(DisplayEvent::ADDED));
  }
}

void Stage::tellRemoved(const Ref<DisplayObject>& object) {
  std::vector<Ref<DisplayObject>> all;
  collect(object, all);
  for (const Ref<DisplayObject>& each : all) {
    if (!each->onStage_) continue;
    // Parents come first in the list and have lost their flag by now, so a parent that still has
    // it is on the stage, and its child stays there too.
    if (each != object && each->parent_->onStage_) continue;  // a listener has moved it elsewhere
    // Cleared before the events, so that a removal nested in a listener does not announce the
    // object twice.
    each->onStage_ = false;
    if (each == focus()) setFocus(nullptr);
    dispatch(TreeEvent(TreeEvent::OBJECT_REMOVED, each));
    each->dispatch(DisplayEvent(DisplayEvent::REMOVED));
  }
}

}  // namespace bg
