#include "runtime/art/svg_picture.h"

#include "runtime/display/canvas.h"
#include "runtime/error.h"

#include <librsvg/rsvg.h>

#include <memory>

namespace bg {

namespace {

struct Free {
  void operator()(GError* error) const { g_error_free(error); }
  void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
};

/// Reading it anew each time is quick, and costs a tenth of the memory that keeping it would.
void render(const std::string& svg, cairo_t* cairo) {
  GError* error = nullptr;
  const auto* bytes = reinterpret_cast<const guint8*>(svg.data());
  const std::unique_ptr<RsvgHandle, Free> handle(
      rsvg_handle_new_from_data(bytes, svg.size(), &error));
  const RsvgRectangle viewport{0, 0, 1, 1};  // without a size of its own, the drawing ignores it
  if (handle && rsvg_handle_render_document(handle.get(), cairo, &viewport, &error)) return;
  const std::unique_ptr<GError, Free> held(error);
  throw Error("A drawing cannot be shown: " + std::string(error->message));
}

}  // namespace

Rect SvgPicture::bounds() const {
  if (bounds_) return *bounds_;
  constexpr double finer = 8;  // Cairo tells whole pixels
  const std::unique_ptr<cairo_surface_t, Free> record(
      cairo_recording_surface_create(CAIRO_CONTENT_COLOR_ALPHA, nullptr));
  const std::unique_ptr<cairo_t, Free> cairo(cairo_create(record.get()));
  cairo_scale(cairo.get(), finer, finer);
  render(svg_, cairo.get());
  Rect ink;
  cairo_recording_surface_ink_extents(record.get(), &ink.x, &ink.y, &ink.width, &ink.height);
  bounds_ = Rect{ink.x / finer, ink.y / finer, ink.width / finer, ink.height / finer}.common(view_);
  return *bounds_;
}

void SvgPicture::draw(Canvas& canvas) const {
  render(svg_, canvas);
}

}  // namespace bg
