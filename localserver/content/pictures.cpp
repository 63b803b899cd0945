/*
 * Renders an SVG drawing with librsvg onto a cairo surface and encodes that as a PNG in memory.
 * The drawing's viewBox gives the proportions, and a style sheet, if there is one, is set before
 * rendering. Objects of the C libraries are held by owned, so they are freed on every way out,
 * including a thrown Error.
 */
#include "localserver/content/pictures.h"

#include "runtime/display/text/fonts.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace bg::local {

namespace {

constexpr std::int32_t WIDEST = 2048;

// The freeing function may take another pointer type than the held one, as g_object_unref does
// with its untyped pointer.
template <class Held, class Result, class Freed>
auto owned(Held* held, Result (*free)(Freed*)) {
  return std::unique_ptr<Held, decltype(free)>(held, free);
}

[[noreturn]] void fail(GError* error) {
  // The message is copied into the string before the temporary owner frees the error at the end of
  // the statement.
  throw Error(std::string("A picture cannot be drawn: ") + owned(error, g_error_free)->message);
}

// Cairo may deliver the PNG in several pieces, so each is added at the end.
cairo_status_t append(void* file, const unsigned char* data, unsigned int size) {
  auto& bytes = *static_cast<std::vector<std::uint8_t>*>(file);
  bytes.insert(bytes.end(), data, data + size);
  return CAIRO_STATUS_SUCCESS;
}

}  // namespace

Bytes drawPng(const Bytes& svg, const PictureOptions& options) {
  Fonts::context();  // makes the game's fonts the current ones
  GError* error = nullptr;
  const auto handle =
      owned(rsvg_handle_new_from_data(svg.items().data(), svg.size(), &error), g_object_unref);
  if (!handle) fail(error);
  const std::string_view styleSheet = options.styleSheet;
  const auto* css = reinterpret_cast<const guint8*>(styleSheet.data());
  if (!styleSheet.empty() &&
      !rsvg_handle_set_stylesheet(handle.get(), css, styleSheet.size(), &error)) {
    fail(error);
  }

  gboolean hasViewBox = FALSE;
  RsvgRectangle box{};
  rsvg_handle_get_intrinsic_dimensions(handle.get(), nullptr, nullptr, nullptr, nullptr,
                                       &hasViewBox, &box);
  if (!hasViewBox) throw Error("A picture has no viewBox");
  // A width above 0 is capped at WIDEST; otherwise the viewBox's is rounded up to whole pixels.
  // The height follows in proportion: a box of 100 by 50.5 drawn 300 wide is 151.5 high, rounded
  // up to 152.
  const double width = options.width > 0 ? std::min(options.width, WIDEST) : std::ceil(box.width);
  const RsvgRectangle viewport{0, 0, width, std::ceil(box.height * width / box.width)};
  const auto surface =
      owned(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(viewport.width),
                                       static_cast<int>(viewport.height)),
            cairo_surface_destroy);
  const auto canvas = owned(cairo_create(surface.get()), cairo_destroy);
  if (!rsvg_handle_render_document(handle.get(), canvas.get(), &viewport, &error)) fail(error);

  std::vector<std::uint8_t> file;
  cairo_surface_write_to_png_stream(surface.get(), append, &file);
  return Bytes(std::move(file));
}

}  // namespace bg::local
