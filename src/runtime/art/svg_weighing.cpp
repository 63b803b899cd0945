/*
 * Walks a drawing as a renderer would and adds up its cost without drawing it. Each piece starts
 * with a fresh style, built from the attributes of its ancestor groups; `weigh` then descends
 * through children, clip paths and the targets of `use`, and `draw` turns shapes into line length,
 * area and reach. The sums are in one `Load` that `reachOf` resets, so the limits hold per call,
 * while measured outlines are kept between calls. Limits are checked as the sums grow, so a
 * drawing that multiplies through `use` is refused early.
 */
#include "runtime/art/svg_weighing.h"

#include "runtime/core/error.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr int MAX_SOUNDS = 20;
constexpr std::size_t MAX_LETTERS = 2'000;
constexpr double MAX_DASHES = 10'000;    // of one line
constexpr double MAX_LINES = 5'000'000;  // the total length of all outlines, plus 1 per corner
// The summed area of the scaled bounding boxes. Shapes that overlap count each time.
constexpr double MAX_PAINT = 200'000'000;

// Measures a basic shape in its own coordinates. Other elements, such as groups and texts, give
// nothing, which makes `weigh` go on to their children.
std::optional<SvgOutline> outlineOf(pugi::xml_node shape) {
  const std::string_view kind = shape.name();
  const auto number = [shape](const char* name) { return numberOf(shape, name); };
  const auto box = [](double x, double y, double width, double height) {
    width = std::abs(width);
    height = std::abs(height);
    return SvgOutline{2 * (width + height), 4, {x, y, width, height}};
  };
  // A round shape counts as the box around it, which errs upwards: a radius of 10 gives a length
  // of 80, where the circle has about 63.
  const auto round = [&](double across, double down) {
    return box(number("cx") - across, number("cy") - down, 2 * across, 2 * down);
  };
  if (kind == "path") return measurePath(shape.attribute("d").value());
  if (kind == "polygon" || kind == "polyline") {
    return measurePoints(shape.attribute("points").value());
  }
  if (kind == "rect") return box(number("x"), number("y"), number("width"), number("height"));
  if (kind == "circle") return round(number("r"), number("r"));
  if (kind == "ellipse") return round(number("rx"), number("ry"));
  if (kind != "line") return std::nullopt;
  const Point from{number("x1"), number("y1")};
  const Point to{number("x2"), number("y2")};
  return SvgOutline{distance(from, to),
                    2,
                    {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x),
                     std::abs(to.y - from.y)}};
}

}  // namespace

Rect SvgWeighing::reachOf(const std::vector<SvgPiece>& pieces) {
  load_ = {};
  for (const SvgPiece& piece : pieces) {
    Style style;
    // Applies only the attributes and clip paths of the ancestors, not their other children, so a
    // piece does not pay for its neighbours.
    for (const SvgPlace::Group& group : piece.place.groups()) enter(group, style, 1);
    weigh({piece.element, piece.moves}, style, 1);
  }
  return load_.reach;
}

void SvgWeighing::weigh(const SvgPlace::Group& element, Style style, int depth) {
  // A `use` that leads back to itself would recurse forever. Each step down adds to the depth, so
  // it ends here.
  if (depth > SvgFile::MAX_DEPTH) throw Error("is nested too deeply, or in itself");
  const pugi::xml_node node = element.node;
  if (node.attribute("data-sound") && ++load_.sounds > MAX_SOUNDS) {
    throw Error("has too many sounds");
  }
  addText(node.attribute("data-text").value());
  enter(element, style, depth);
  if (const auto& outline = outlineOnce(node)) return draw(*outline, style);
  if (node.name() == std::string_view("use")) {
    if (const pugi::xml_node used = file_.usedBy(node)) weigh({used}, style, depth + 1);
  }
  weighChildren(node, style, depth);
}

void SvgWeighing::weighChildren(pugi::xml_node parent, const Style& style, int depth) {
  for (const pugi::xml_node child : parent.children()) {
    addText(child.value());
    const std::string_view kind = child.name();
    // These show only where something refers to them, and are weighed there: a clip path in
    // `enter`, a used element in `weigh`.
    const bool drawn = kind != "defs" && kind != "clipPath" && !kind.ends_with("Gradient");
    if (drawn && child.type() == pugi::node_element) weigh({child}, style, depth + 1);
  }
}

void SvgWeighing::addText(std::string_view text) {
  // Counts bytes, so a letter outside ASCII takes several in UTF-8.
  load_.letters += text.size();
  if (load_.letters > MAX_LETTERS) throw Error("has too much text");
}

void SvgWeighing::enter(const SvgPlace::Group& element, Style& style, int depth) {
  if (++load_.elements > SvgFile::MAX_ELEMENTS) throw Error("has too many elements");
  // Weighed after the loop, because the clip path lies in the coordinates that `transform` sets,
  // and the attributes may come in any order.
  pugi::xml_node clip;
  for (const pugi::xml_attribute attribute : element.node.attributes()) {
    const std::string_view name = attribute.name();
    const std::string_view value = attribute.value();
    if (name == "transform" && element.moves) {
      style.matrix = style.matrix * readTransform(value);
    } else if (name == "clip-path" && element.cuts) {
      clip = file_.find(value);
    } else if (name == "stroke") {
      style.outlined = value != "none";
    } else if (name == "stroke-width") {
      style.width = SvgNumbers(value).next();
    } else if (name == "stroke-miterlimit") {
      style.miter = SvgNumbers(value).next();
    } else if (name == "stroke-dasharray") {
      style.dash = sumOfNumbers(value);
    }
  }
  Matrix& matrix = style.matrix;
  if (element.moves && element.node.name() == std::string_view("use")) {
    matrix = matrix * Matrix::of({numberOf(element.node, "x"), numberOf(element.node, "y")});
  }
  for (const double part : {matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty}) {
    // Negated so that a NaN, for which every comparison is false, is refused too.
    if (!(std::abs(part) <= SvgNumbers::LIMIT)) throw Error("is drawn too large");
  }
  if (clip) weighChildren(clip, style, depth);
}

void SvgWeighing::draw(const SvgOutline& outline, const Style& style) {
  const Matrix& matrix = style.matrix;
  // The longer of the two transformed axes, which overestimates uneven scaling: 2 by 3 counts as
  // 3, and the area grows 9 times instead of 6.
  const double scale = std::max(std::hypot(matrix.a, matrix.b), std::hypot(matrix.c, matrix.d));
  load_.lines += outline.length * scale + outline.corners;
  load_.paint += outline.box.width * outline.box.height * scale * scale;
  // How far the stroke can stick out at a sharp corner: a width of 10 and a miter limit of 4 give
  // 20 on each side. The minimum of 2 leaves room for square line ends.
  const double line = style.outlined ? std::max(style.miter, 2.0) * style.width / 2 : 0;
  load_.reach = load_.reach.joined(matrix * Rect{outline.box.x - line, outline.box.y - line,
                                                 outline.box.width + 2 * line,
                                                 outline.box.height + 2 * line});
  if (style.outlined) {
    load_.lines += (2 * outline.length + 3 * outline.corners * style.width) * scale;
    // Both lengths are unscaled, since scaling changes them alike. A length of 30,000 with a
    // pattern of 2 makes 15,000 repeats and is refused.
    if (style.dash > 0 && outline.length / style.dash > MAX_DASHES) {
      throw Error("has a line with too many dashes");
    }
  }
  if (load_.lines > MAX_LINES || load_.paint > MAX_PAINT) throw Error("draws too much");
}

/// Cached per shape, since parsing a long path is slow too.
const std::optional<SvgOutline>& SvgWeighing::outlineOnce(pugi::xml_node shape) {
  // An empty result is stored too, so a group is not examined again. The returned reference
  // survives later insertions into the map.
  const auto [found, isNew] = outlines_.try_emplace(shape.hash_value());
  if (isNew) found->second = outlineOf(shape);
  return found->second;
}

}  // namespace bg
