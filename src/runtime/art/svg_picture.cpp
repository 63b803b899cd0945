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

[[noreturn]] void fail(GError* error) {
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
  Canvas canvas(cairo.get());
  draw(canvas);
  Rect ink;
  cairo_recording_surface_ink_extents(record.get(), &ink.x, &ink.y, &ink.width, &ink.height);
  bounds_ =
      Rect{ink.x / finer, ink.y / finer, ink.width / finer, ink.height / finer}.common(reach_);
  return *bounds_;
}

void SvgPicture::draw(Canvas& canvas) const {
  GError* error = nullptr;
  const auto* bytes = reinterpret_cast<const guint8*>(svg_.data());
  const std::unique_ptr<RsvgHandle, Free> handle(
      rsvg_handle_new_from_data(bytes, svg_.size(), &error));
  if (!handle) fail(error);
  const RsvgRectangle viewport{0, 0, 1, 1};  // a drawing without a size of its own ignores it
  if (!rsvg_handle_render_document(handle.get(), canvas, &viewport, &error)) fail(error);
}

}  // namespace bg
