/*
 * Loads an SVG document and trims it in place to what the drawing code accepts. The constructor
 * parses the bytes and hands the root to clean, which walks the tree depth first: it settles an
 * element's attributes, records its id and then goes on to its children. Unknown attributes are
 * dropped silently, while forbidden content or a broken limit throws an Error, so a failed load
 * leaves no object behind. The keys of named_ are views into the parsed document, so find relies
 * on the ids staying unchanged after loading.
 */
#include "runtime/art/svg_file.h"

#include "runtime/art/svg_numbers.h"
#include "runtime/core/error.h"
#include "runtime/data/number.h"

#include <algorithm>
#include <cctype>
#include <iterator>
#include <unordered_set>

namespace bg {

namespace {

constexpr std::size_t MAX_SIZE = 2'000'000;
constexpr std::size_t MAX_PATH = 500'000;
constexpr std::size_t MAX_WORDS = 250;
constexpr std::ptrdiff_t MAX_STOPS = 100;  // of one gradient
constexpr double MAX_FONT = 400;

// clean throws for a child element that is not listed here, unless isNote has claimed it for
// removal. The root is tested by the constructor instead, so a nested svg element is refused.
const std::unordered_set<std::string_view> elements{
    "g",       "defs", "use",     "path",     "rect",           "circle",
    "ellipse", "line", "polygon", "polyline", "linearGradient", "radialGradient",
    "stop",    "text", "tspan",   "image",    "clipPath"};

/// Whether the element is metadata of a drawing program.
bool isNote(pugi::xml_node element) {
  const std::string_view name = element.name();
  return name == "title" || name == "desc" || name == "metadata" || name.find(':') != name.npos;
}

// The order matters: keep compares with Kind::Numbers to pick out the numeric kinds, so Number,
// Share and Numbers must stay first.
enum class Kind { Number, Share, Numbers, Path, Points, Transform, Words, Text, Link };

// The keys are views into string literals, so they stay valid for as long as the map does.
std::unordered_map<std::string_view, Kind> readKinds() {
  const std::pair<Kind, std::string_view> table[] = {
      {Kind::Number,
       "x y width height rx ry opacity fill-opacity stroke-opacity stop-opacity stroke-width "
       "stroke-miterlimit stroke-dashoffset font-size data-width data-height"},
      {Kind::Share, "cx cy r fx fy x1 y1 x2 y2 offset"},
      {Kind::Numbers, "viewBox stroke-dasharray dy"},
      {Kind::Path, "d"},
      {Kind::Points, "points"},
      {Kind::Transform, "transform gradientTransform"},
      {Kind::Words,
       "id fill stroke stop-color fill-rule clip-rule clip-path clipPathUnits gradientUnits "
       "spreadMethod stroke-linecap stroke-linejoin paint-order preserveAspectRatio display "
       "shape-rendering font-family font-weight text-anchor shape-inside data-name data-frames "
       "data-label data-tween data-play data-sound data-area data-lines data-shadow"},
      {Kind::Text, "data-text"},
      {Kind::Link, "xlink:href"},
  };
  std::unordered_map<std::string_view, Kind> kinds;
  for (auto [kind, names] : table) {
    while (!names.empty()) {
      // Without a further space, find gives npos, which is cut to the size. With "cx cy", the
      // first round takes cx and drops 3 characters; the second takes cy and drops the remaining
      // 2.
      const std::size_t end = std::min(names.find(' '), names.size());
      kinds.emplace(names.substr(0, end), kind);
      names.remove_prefix(std::min(end + 1, names.size()));
    }
  }
  return kinds;
}

/// The allowed attributes and their kinds of value.
const std::unordered_map<std::string_view, Kind> attributes = readKinds();

/// Unsupported properties that cannot be dropped without changing the drawing.
const std::unordered_set<std::string_view> refused{"filter",         "mask",       "marker",
                                                   "marker-start",   "marker-mid", "marker-end",
                                                   "mix-blend-mode", "class"};

std::string_view trimmed(std::string_view text) {
  const std::size_t from = text.find_first_not_of(" \t\r\n");
  if (from == text.npos) return {};
  return text.substr(from, text.find_last_not_of(" \t\r\n") + 1 - from);
}

// Reads one number with an optional px, or a whole run of them for Numbers. A percent sign may
// follow only for a Share, so 50% passes for cx but throws for width. A width of "1 2" throws too,
// because its second number is left over.
void checkNumbers(std::string_view value, Kind kind) {
  SvgNumbers numbers(value);
  do {
    numbers.next();
    const std::string unit(numbers.word());
    if (!unit.empty() && unit != "px") throw Error("measures in " + unit + ": use plain numbers");
  } while (kind == Kind::Numbers && numbers.more());
  const char rest = numbers.mark();
  if (rest != 0 && (rest != '%' || kind != Kind::Share)) throw Error("has a broken number");
}

/// librsvg rejects a file with a character that is invalid in XML.
void checkText(std::string_view text) {
  // The bytes must be unsigned: as negative values, the bytes of UTF-8 letters beyond ASCII would
  // count as control characters.
  for (const unsigned char letter : text) {
    if (letter < ' ' && std::isspace(letter) == 0) {
      throw Error("has a broken character");
    }
  }
  if (text.find("\uFFFE") != text.npos || text.find("\uFFFF") != text.npos) {
    throw Error("has a broken character");
  }
}

void check(std::string_view value, Kind kind) {
  // Sizes are in bytes. A transform falls under the short limit, which also bounds the number of
  // steps that readTransform multiplies.
  const bool mayBeLong = kind == Kind::Path || kind == Kind::Points || kind == Kind::Text;
  if (!mayBeLong && value.size() > MAX_WORDS) throw Error("has an attribute that is too long");
  switch (kind) {
    case Kind::Number:
    case Kind::Share:
    case Kind::Numbers:
      return checkNumbers(value, kind);
    case Kind::Path:
      if (value.size() > MAX_PATH) throw Error("has a path that is too long");
      return;
    case Kind::Points:
      // Called for the errors it throws; the outline itself is not needed here.
      measurePoints(value);
      return;
    case Kind::Transform:
      readTransform(value);
      return;
    case Kind::Words:
      // A reference such as url(#shade) passes, but url( followed by a file name or address
      // throws.
      if (value.find("url(") != value.npos && !value.starts_with("url(#")) {
        throw Error("refers to something outside of itself");
      }
      return checkText(value);
    default:
      return checkText(value);
  }
}

void checkLink(pugi::xml_node element, std::string_view value) {
  if (element.name() != std::string_view("image")) {
    // Reading the first character needs a value that is not empty, which keep ensures by returning
    // early.
    if (value[0] != '#') throw Error("refers to something outside of itself");
  } else if (value.starts_with("data:")) {
    throw Error("holds a picture that must lie beside it");
  }
}

/// Values that would be drawn wrongly, since each piece of a drawing is drawn by itself.
void refuseUndrawable(std::string_view name, std::string_view value) {
  const bool isPaint = name == "fill" || name == "stroke" || name == "stop-color";
  if (isPaint && value == "currentColor") throw Error("uses currentColor: name the colour");
  if (name == "visibility" && (value == "hidden" || value == "collapse")) {
    throw Error("uses visibility: write display:none");
  }
  if (name == "clipPathUnits" && value == "objectBoundingBox") {
    throw Error("uses a clip path in objectBoundingBox units");
  }
}

/// Sets an attribute on an element, if it is an allowed one.
pugi::xml_attribute keep(pugi::xml_node element, std::string_view name, std::string_view value) {
  // This must come before the lookup: visibility is not an allowed attribute, so it would
  // otherwise be dropped and the hidden element would show.
  refuseUndrawable(name, value);
  if (name == "href") name = "xlink:href";
  const bool none = value == "none" || value == "normal";
  const auto known = attributes.find(name);
  if (known == attributes.end()) {
    // A refused property that is switched off, such as filter="none", changes nothing and is
    // dropped like an unknown one.
    if (refused.contains(name) && !none) throw Error("uses " + std::string(name));
    return {};
  }
  if (value.empty()) return {};
  // For these, a keyword means the same as leaving the attribute out, and checkNumbers would throw
  // for it. In contrast, fill="none" is of kind Words and is kept, since a missing fill would be
  // painted black.
  const bool canBeNone = known->second <= Kind::Numbers || name == "clip-path";
  if (canBeNone && (none || value == "auto" || value == "inherit")) return {};
  if (known->second == Kind::Link) checkLink(element, value);  // an embedded picture is also long
  check(value, known->second);
  // check has already thrown for a size that is no number, so this reads a valid one.
  if (name == "font-size" && SvgNumbers(value).next() > MAX_FONT) throw Error("has a giant font");
  // pugixml wants a terminated string, while the name can be a slice from the middle of a style.
  const std::string key(name);
  pugi::xml_attribute attribute = element.attribute(key.c_str());
  // Reusing an existing attribute lets a value from the style replace the one that was there.
  if (!attribute) attribute = element.append_attribute(key.c_str());
  attribute.set_value(validText(value).c_str());
  return attribute;
}

/// An element's style overrides its attributes.
void keepStyle(pugi::xml_node element, std::string_view style) {
  while (!style.empty()) {
    const std::size_t end = std::min(style.find(';'), style.size());
    const std::string_view property = style.substr(0, end);
    const std::size_t colon = property.find(':');
    // A piece without a colon is skipped, such as the blank space after a final semicolon.
    if (colon != property.npos) {
      keep(element, trimmed(property.substr(0, colon)), trimmed(property.substr(colon + 1)));
    }
    style.remove_prefix(std::min(end + 1, style.size()));
  }
}

/// Moves the lines of a text to the text's own `x` and `y`, as Inkscape does. It can leave outdated
/// coordinates at the lines, of which only the distances from line to line count. A line with an
/// `x` for each letter stays where it is.
void placeLines(pugi::xml_node text) {
  // clean removes the role when it reaches the line itself, since that attribute is not an allowed
  // one. So the lines have to be placed before the children are cleaned.
  const auto isLine = [](pugi::xml_node element) {
    return element.attribute("sodipodi:role").value() == std::string_view("line") &&
           parseNumber(element.attribute("x").value());
  };
  // The first line sets the shift for the rest. With the text at y 100 and lines at 40 and 60, the
  // shift is 60 and the lines move to 100 and 120. It is computed before the loop, which
  // overwrites the first line's y.
  const double shift = numberOf(text, "y") - numberOf(text.find_child(isLine), "y");
  for (const pugi::xml_node line : text.children()) {
    if (!isLine(line)) continue;
    line.attribute("x").set_value(numberText(numberOf(text, "x")).c_str());
    line.attribute("y").set_value(numberText(numberOf(line, "y") + shift).c_str());
  }
}

/// Removes unknown attributes and converts the style to attributes.
void cleanAttributes(pugi::xml_node element) {
  // A copy is needed, because the loop below removes the style attribute along with the unknown
  // ones.
  const std::string style = element.attribute("style").value();
  for (pugi::xml_attribute attribute = element.first_attribute(), next; attribute;
       attribute = next) {
    // Fetched first, since the current attribute may be removed.
    next = attribute.next_attribute();
    const auto kept = keep(element, attribute.name(), trimmed(attribute.value()));
    // keep returns an empty attribute for a dropped one, and a different attribute when href has
    // become xlink:href. In both cases the old one has to go.
    if (kept != attribute) element.remove_attribute(attribute);
  }
  keepStyle(element, style);
}

}  // namespace

SvgFile::SvgFile(const Bytes& file) {
  if (file.size() > MAX_SIZE) throw Error("is larger than 2 MB");
  const pugi::xml_parse_result result = svg_.load_buffer(file.items().data(), file.size());
  if (!result) throw Error(std::string("is broken: ") + result.description());
  if (root().name() != std::string_view("svg")) throw Error("is no SVG file");
  // These must go before clean runs, because checkNumbers throws for units such as mm.
  for (const char* page : {"width", "height"})
    root().remove_attribute(page);  // often given in millimetres
  clean(root(), 1);
}

void SvgFile::clean(pugi::xml_node element, int depth) {
  // The limit also bounds the recursion. The root has depth 1, so 32 nested levels pass and the
  // next one throws.
  if (depth > MAX_DEPTH) throw Error("is nested too deeply");
  if (++elements_ > MAX_ELEMENTS) throw Error("has too many elements");
  cleanAttributes(element);
  if (element.name() == std::string_view("text")) placeLines(element);
  const auto stops = element.children("stop");
  if (std::distance(stops.begin(), stops.end()) > MAX_STOPS) throw Error("has too many stops");
  // Done after cleanAttributes, because setting the value again could leave the key pointing to
  // old memory. When an id occurs twice, the first element in document order keeps it.
  if (const pugi::xml_attribute id = element.attribute("id")) named_.emplace(id.value(), element);
  const bool text =
      element.name() == std::string_view("text") || element.name() == std::string_view("tspan");
  for (pugi::xml_node child = element.first_child(), next; child; child = next) {
    // Fetched first, since the child may be removed.
    next = child.next_sibling();
    const bool isElement = child.type() == pugi::node_element;
    // Notes go with everything inside them, before their contents are counted or checked. Loose
    // characters are kept only within text and tspan; elsewhere they are just layout between
    // elements.
    if (isElement ? isNote(child) : !text) {
      element.remove_child(child);
    } else if (isElement) {
      const std::string_view name = child.name();
      if (!elements.contains(name)) {
        // An element in defs may be a leftover that nothing refers to, so the message tells how to
        // get rid of it.
        const bool mayBeUnused = element.name() == std::string_view("defs") && name != "style";
        throw Error(
            "has an element <" + std::string(name) + ">" +
            (mayBeUnused ? ": when nothing uses it, File > Clean Up Document removes it" : ""));
      }
      clean(child, depth + 1);
    } else {
      child.set_value(validText(child.value()).c_str());
    }
  }
}

pugi::xml_node SvgFile::find(std::string_view reference) const {
  if (reference.starts_with("url(") && reference.ends_with(')')) {
    // Cuts off the 4 characters of "url(" and the closing bracket: "url(#a)" has 7, so 2 are kept,
    // "#a". An empty "url()" leaves nothing and finds no element.
    reference = reference.substr(4, reference.size() - 5);
  }
  if (!reference.starts_with('#')) return {};
  const auto found = named_.find(reference.substr(1));
  return found == named_.end() ? pugi::xml_node() : found->second;
}

// Reads just the first number of the value. The default stands in for a missing attribute only;
// one that is present without a number throws.
double numberOf(pugi::xml_node element, const char* name, double otherwise) {
  const pugi::xml_attribute attribute = element.attribute(name);
  return attribute ? SvgNumbers(attribute.value()).next() : otherwise;
}

}  // namespace bg
