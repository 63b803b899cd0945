/*
 * Draws an object tree straight through Cairo. An object's own source comes first and its children
 * follow in list order, so later ones cover earlier ones. Each recursion receives the fully
 * multiplied matrix and alpha, while the canvas's own transform stays as the caller set it.
 */
#include "runtime/display/render/paint.h"

#include "runtime/display/container.h"
#include "runtime/display/render/canvas.h"
#include "runtime/display/render/picture_source.h"

#include <cairo.h>

namespace bg {

namespace {

void paintSource(Canvas& canvas, const PictureSource& source, const Matrix& moved, double alpha) {
  const cairo_matrix_t matrix{moved.a, moved.b, moved.c, moved.d, moved.tx, moved.ty};
  const Rect box = source.reach();
  cairo_save(canvas);
  cairo_transform(canvas, &matrix);
  cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
  cairo_clip(canvas);
  // The group fades the source as one picture, so overlapping shapes inside it do not show through
  // each other.
  if (alpha < 1) cairo_push_group(canvas);
  source.draw(canvas);
  if (alpha < 1) {
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, alpha);
  }
  cairo_restore(canvas);
}

}  // namespace

void paint(Canvas& canvas, const DisplayObject& object, const Matrix& moved, double alpha) {
  // A singular matrix would put the Cairo context into an error state.
  if (moved.a * moved.d == moved.b * moved.c || alpha <= 0) return;
  if (const PictureSource* source = object.source()) paintSource(canvas, *source, moved, alpha);
  const auto* container = dynamic_cast<const Container*>(&object);
  if (container == nullptr) return;
  for (const Ref<DisplayObject>& child : container->children()) {
    if (!child->visible() || child->isMask()) continue;
    cairo_save(canvas);
    if (const Ref<DisplayObject> mask = child->mask()) {
      // The mask clips by its bounding box only, measured in the parent's coordinates, hence the
      // parent's matrix.
      const Rect box = moved * mask->boundsIn(object);
      cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
      cairo_clip(canvas);
    }
    paint(canvas, *child, moved * child->matrix(), alpha * child->alpha());
    cairo_restore(canvas);
  }
}

}  // namespace bg
