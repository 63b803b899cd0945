#include "runtime/art/svg_picture.h"

#include "runtime/art/svg_numbers.h"
#include "runtime/core/error.h"
#include "runtime/display/render/canvas.h"
#include "runtime/tween/delayed_call.h"

#include <librsvg/rsvg.h>

#include <array>
#include <future>
#include <memory>
#include <sstream>
#include <string>

namespace bg {

namespace {

struct Free {
  void operator()(GError* error) const { g_error_free(error); }
  void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
};

/// What percentages refer to, such as a gradient's default coordinates. It neither moves nor cuts.
RsvgRectangle viewportOf(const SvgFile& file) {
  SvgNumbers view(file.root().attribute("viewBox").value());
  view.next();
  view.next();
  return {0, 0, view.next(), view.next()};
}

/// Serialises pieces of a drawing, with all that they refer to, as a standalone document.
class Writing {
 public:
  explicit Writing(const SvgFile& file) : file_(file) {
    root_.append_attribute("xmlns").set_value("http://www.w3.org/2000/svg");
    root_.append_attribute("xmlns:xlink").set_value("http://www.w3.org/1999/xlink");
  }

  void add(const SvgPiece& piece) {
    pugi::xml_node parent = root_;
    for (const SvgPlace::Group& group : piece.place.groups()) {
      parent = parent.append_child("g");
      for (const pugi::xml_attribute attribute : group.node.attributes()) {
        if (group.passesOn(attribute.name())) parent.append_copy(attribute);
      }
      addDefinitions(parent);
    }
    pugi::xml_node copy = parent.append_copy(piece.element);
    // The display object applies the opacity; librsvg would draw it on a layer and clip it.
    copy.remove_attribute("opacity");
    if (!piece.moves) removePlace(copy);
    addDefinitions(copy);
  }

  std::string text() const {
    std::ostringstream text;
    svg_.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    return text.str();
  }

 private:
  static void removePlace(pugi::xml_node element) {
    element.remove_attribute("transform");
    if (element.name() != std::string_view("use")) return;
    element.remove_attribute("x");
    element.remove_attribute("y");
  }

  void addDefinitions(pugi::xml_node user) {
    for (const pugi::xml_attribute attribute : user.attributes()) {
      const pugi::xml_node used = file_.find(attribute.value());
      if (!used || definitions_.find_child_by_attribute("id", used.attribute("id").value())) {
        continue;
      }
      definitions_.append_copy(used);
      addDefinitions(used);
    }
    for (const pugi::xml_node child : user.children()) addDefinitions(child);
  }

  const SvgFile& file_;
  pugi::xml_document svg_;
  pugi::xml_node root_ = svg_.append_child("svg");
  pugi::xml_node definitions_ = root_.append_child("defs");
};

/// A document to draw, on any thread. Each drawing of it reads it anew, since librsvg's handles
/// belong to one thread.
struct Document {
  std::string svg;
  RsvgRectangle viewport;

  /// Returns what is wrong with the document, or "".
  std::string draw(cairo_t* cairo) const {
    GError* error = nullptr;
    const auto* bytes = reinterpret_cast<const guint8*>(svg.data());
    const std::unique_ptr<RsvgHandle, Free> handle(
        rsvg_handle_new_from_data(bytes, svg.size(), &error));
    if (handle && rsvg_handle_render_document(handle.get(), cairo, &viewport, &error)) return "";
    return std::unique_ptr<GError, Free>(error)->message;
  }
};

/// Draws on a whole image, in horizontal bands side by side.
std::string drawBands(const Document& document, cairo_t* cairo) {
  cairo_surface_t* image = cairo_get_target(cairo);
  const int height = cairo_image_surface_get_height(image);
  const auto drawBand = [&](int top, int bottom) {
    const int stride = cairo_image_surface_get_stride(image);
    const std::unique_ptr<cairo_surface_t, Free> surface(cairo_image_surface_create_for_data(
        cairo_image_surface_get_data(image) + top * stride, cairo_image_surface_get_format(image),
        cairo_image_surface_get_width(image), bottom - top, stride));
    const std::unique_ptr<cairo_t, Free> band(cairo_create(surface.get()));
    cairo_matrix_t matrix;
    cairo_get_matrix(cairo, &matrix);
    matrix.y0 -= top;
    cairo_set_matrix(band.get(), &matrix);
    return document.draw(band.get());
  };
  constexpr int COUNT = 4;
  std::array<std::future<std::string>, COUNT> bands;
  int top = 0;
  for (int i = 0; i < COUNT; ++i) {
    const int bottom = height * (i + 1) / COUNT;
    bands[i] = std::async(drawBand, std::exchange(top, bottom), bottom);
  }
  std::string error;
  for (std::future<std::string>& band : bands) {
    const std::string own = band.get();
    if (error.empty()) error = own;
  }
  cairo_surface_mark_dirty(image);
  return error;
}

}  // namespace

Rect SvgPicture::bounds() const {
  if (bounds_) return *bounds_;
  constexpr double finer = 8;  // Cairo reports whole pixels only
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
  if (isBroken_) return;
  Writing writing(*file_);
  for (const SvgPiece& piece : pieces_) writing.add(piece);
  const Document document{writing.text(), viewportOf(*file_)};
  const std::string error =
      canvas.isLargeImage() ? drawBands(document, canvas) : document.draw(canvas);
  if (error.empty()) return;

  // The frame goes on without this picture; the error reaches the hook in a step of its own.
  isBroken_ = true;
  const Error failure("A drawing cannot be shown: " + error);
  callLater(0, {file_, [failure] { throw failure; }});
}

}  // namespace bg
