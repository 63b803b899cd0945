/*
 * Records shapes as lists of path steps and replays them through Cairo to draw them or to test a
 * point. Style calls go through restyle(), which opens a new shape once the last one has a path;
 * path calls append to the last shape. So a style has to be set before the paths it is meant for.
 * Bounds come from the recorded steps, without Cairo.
 */
#include "runtime/display/drawing.h"

#include "runtime/display/render/canvas.h"

#include <cairo.h>

#include <algorithm>
#include <limits>
#include <numbers>

namespace bg {

/// One path with its fill and outline.
struct Drawing::Shape {
  struct Step {
    enum class Kind { Move, Line, Arc, Close } kind;
    // The target of Move and Line, or the centre of an Arc; Close leaves it at 0, 0.
    Point point;
    double radius = 0;
    int from = 0;  // in quarter turns, clockwise from the right
    int to = 0;
  };

  std::vector<Stop> fill;  // empty: no fill; one stop: a plain colour
  Point fillFrom;
  Point fillTo;
  double thickness = 0;  // 0: no outline
  std::vector<Stop> line;
  std::vector<Step> path;

  void arc(Point centre, double radius, int from, int to) {
    path.push_back({Step::Kind::Arc, centre, radius, from, to});
  }
  void close() { path.push_back({Step::Kind::Close}); }
  void trace(cairo_t* cairo) const;
};

namespace {

// Sets a gradient as the source. With one stop Cairo's padding spreads its colour everywhere, so
// plain fills and outlines need no points.
void setColours(cairo_t* cairo, const std::vector<Drawing::Stop>& stops, Point from, Point to) {
  cairo_pattern_t* pattern = cairo_pattern_create_linear(from.x, from.y, to.x, to.y);
  for (const Drawing::Stop& stop : stops) {
    // For 0xFF8000 this gives red 1, green 128 / 255 and blue 0.
    const auto part = [&](int shift) { return ((stop.colour >> shift) & 0xFF) / 255.0; };
    cairo_pattern_add_color_stop_rgba(pattern, stop.place, part(16), part(8), part(0), stop.alpha);
  }
  cairo_set_source(cairo, pattern);
  cairo_pattern_destroy(pattern);
}

}  // namespace

void Drawing::Shape::trace(cairo_t* cairo) const {
  constexpr double quarter = std::numbers::pi / 2;
  cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
  cairo_set_line_width(cairo, thickness);
  cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
  cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
  cairo_new_path(cairo);
  for (const Step& step : path) {
    const auto [x, y] = step.point;
    if (step.kind == Step::Kind::Move) cairo_move_to(cairo, x, y);
    if (step.kind == Step::Kind::Line) cairo_line_to(cairo, x, y);
    if (step.kind == Step::Kind::Arc) {
      // Cairo joins an arc to the current point with a straight line, which gives roundRect() its
      // sides.
      cairo_arc(cairo, x, y, step.radius, step.from * quarter, step.to * quarter);
    }
    if (step.kind == Step::Kind::Close) cairo_close_path(cairo);
  }
}

Drawing::Drawing() = default;
// Shape is complete here, which destroying the vector of shapes needs.
Drawing::~Drawing() = default;

// Gives the shape that takes a new style. While its path is empty it is reused, so fill().line()
// styles one shape; otherwise a copy without the path follows, so a new fill keeps the former
// outline.
Drawing::Shape& Drawing::restyle() {
  if (shapes_.empty()) return shapes_.emplace_back();
  if (!shapes_.back().path.empty()) {
    Shape next = shapes_.back();
    next.path.clear();
    shapes_.push_back(std::move(next));
  }
  return shapes_.back();
}

Drawing& Drawing::clear() {
  // The styles go too: the next shape starts without fill or outline.
  shapes_.clear();
  changed();
  return *this;
}

Drawing& Drawing::fill(std::uint32_t colour, double alpha) {
  restyle().fill = {{colour, alpha}};
  return *this;
}

Drawing& Drawing::fillGradient(Point from, Point to, std::vector<Stop> stops) {
  Shape& shape = restyle();
  shape.fill = std::move(stops);
  shape.fillFrom = from;
  shape.fillTo = to;
  return *this;
}

Drawing& Drawing::noFill() {
  restyle().fill.clear();
  return *this;
}

Drawing& Drawing::line(double thickness, std::uint32_t colour, double alpha) {
  Shape& shape = restyle();
  shape.thickness = thickness;
  shape.line = {{colour, alpha}};
  return *this;
}

Drawing& Drawing::rect(const Rect& rect) {
  return polygon({{rect.x, rect.y},
                  {rect.right(), rect.y},
                  {rect.right(), rect.bottom()},
                  {rect.x, rect.bottom()}});
}

Drawing& Drawing::roundRect(const Rect& rect, double corner) {
  // Limits the rounding to the shorter side: 20 x 60 with corner 100 gets radius 10, and the short
  // sides become half circles.
  const double radius = std::min({corner, rect.width, rect.height}) / 2;
  if (radius <= 0) return this->rect(rect);
  const double left = rect.x + radius;
  const double right = rect.right() - radius;
  const double top = rect.y + radius;
  const double bottom = rect.bottom() - radius;
  // Comes first, as it makes the shape that back() needs.
  moveTo({rect.x, top});
  Shape& shape = shapes_.back();
  shape.arc({left, top}, radius, 2, 3);
  shape.arc({right, top}, radius, 3, 4);
  shape.arc({right, bottom}, radius, 0, 1);
  shape.arc({left, bottom}, radius, 1, 2);
  shape.close();
  return *this;
}

Drawing& Drawing::circle(Point centre, double radius) {
  // Starts where the arc does, so no line leads there from the former shape.
  moveTo({centre.x + radius, centre.y});
  shapes_.back().arc(centre, radius, 0, 4);
  shapes_.back().close();
  return *this;
}

Drawing& Drawing::polygon(const std::vector<Point>& points) {
  if (points.empty()) return *this;
  moveTo(points.front());
  for (const Point& point : points) lineTo(point);
  shapes_.back().close();
  return *this;
}

Drawing& Drawing::moveTo(Point point) {
  if (shapes_.empty()) restyle();
  shapes_.back().path.push_back({Shape::Step::Kind::Move, point});
  changed();
  return *this;
}

Drawing& Drawing::lineTo(Point point) {
  // After a new style the path is empty too, so the line starts at 0, 0 and not at the former end.
  if (shapes_.empty() || shapes_.back().path.empty()) moveTo({});
  shapes_.back().path.push_back({Shape::Step::Kind::Line, point});
  changed();
  return *this;
}

Rect Drawing::bounds() const {
  constexpr double far = std::numeric_limits<double>::infinity();
  Point least{far, far};
  Point most{-far, -far};
  for (const Shape& shape : shapes_) {
    for (const Shape::Step& step : shape.path) {
      // Its point is 0, 0 and would stretch the box to the origin.
      if (step.kind == Shape::Step::Kind::Close) continue;
      // An arc counts as a full circle, and half the outline lies outside the path: a rect at 10,
      // 10 of 20 x 20 with thickness 4 gives 8, 8 and 24 x 24.
      const double reach = step.radius + shape.thickness / 2;
      least = {std::min(least.x, step.point.x - reach), std::min(least.y, step.point.y - reach)};
      most = {std::max(most.x, step.point.x + reach), std::max(most.y, step.point.y + reach)};
    }
  }
  if (least.x > most.x) return {};
  return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void Drawing::draw(Canvas& canvas) const {
  for (const Shape& shape : shapes_) {
    shape.trace(canvas);
    if (!shape.fill.empty()) {
      setColours(canvas, shape.fill, shape.fillFrom, shape.fillTo);
      // Keeps the path for the outline, which goes on top.
      cairo_fill_preserve(canvas);
    }
    if (shape.thickness > 0) {
      setColours(canvas, shape.line, {}, {});
      cairo_stroke(canvas);
    }
  }
}

bool Drawing::hits(Point point) const {
  Scratch scratch;
  for (const Shape& shape : shapes_) {
    shape.trace(scratch);
    if (!shape.fill.empty() && cairo_in_fill(scratch, point.x, point.y)) return true;
    if (shape.thickness > 0 && cairo_in_stroke(scratch, point.x, point.y)) return true;
  }
  return false;
}

}  // namespace bg
