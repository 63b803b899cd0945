/*
 * Shows touches on an overlay that belongs to the single active tool. A press names its target in
 * the console, clears the old drawing and outlines the target; the release adds its mark to the
 * same drawing, so both remain until the next press.
 */
#include "devtools/panel/debug_draw.h"

#include "app/debug/bg_console.h"
#include "runtime/display/drawing.h"

namespace bg {

namespace {
constexpr std::uint32_t RED = 0xFF0000;
constexpr std::uint32_t BLUE = 0x0000FF;
const PerWorld<Ref<DebugDraw>> active;
}  // namespace

void DebugDraw::activate(const Ref<Container>& stage) {
  // A second activation changes nothing, and the first stage stays in use.
  if (!*active) *active = make<DebugDraw>(stage);
}

void DebugDraw::deactivate() {
  // The stage holds the canvas too, so dropping the tool alone would leave the marks on screen.
  if (const Ref<DebugDraw> tool = std::exchange(*active, nullptr)) tool->canvas_->detach();
}

DebugDraw::DebugDraw(const Ref<Container>& stage) : stage_(stage) {
  canvas_->setName("debugDraw");
  // Otherwise the overlay could itself become the target of the next press.
  canvas_->setPointerEnabled(false);
  stage->listen(PointerEvent::DOWN, {this, &DebugDraw::pressed});
  stage->listen(PointerEvent::UP, {this, &DebugDraw::released});
}

void DebugDraw::pressed(const PointerEvent& event) {
  const auto target = event.target().as<DisplayObject>();
  BgConsole::print("DebugDraw " + classNameOf(typeid(*target)) + " " + target->name());
  canvas_->drawing()->clear();
  canvas_->drawing()->line(1, RED).rect(target->boundsIn(*canvas_));
  mark(event.place, BLUE);
}

void DebugDraw::released(const PointerEvent& event) {
  mark(event.place, RED);
}

void DebugDraw::mark(Point onStage, std::uint32_t colour) {
  // The canvas joins the stage with the first mark, not on activation.
  stage_.lock()->add(canvas_);
  const auto [x, y] = canvas_->globalToLocal(onStage);
  Drawing& pen = canvas_->drawing()->line(1, colour);
  pen.moveTo({x - 2, y}).lineTo({x + 3, y});
  pen.moveTo({x, y - 2}).lineTo({x, y + 3});
}

}  // namespace bg
