/*
 * Turns an SVG `text` element into text fields. The constructor reads everything at once: the
 * plain letters, then style and anchor from the element around the first letter, then box,
 * wrapping and shadow. The object keeps no XML node, so its other methods can run later and
 * repeatedly. `create` builds a field, `corner` finds where it belongs by measuring the same text
 * and format, and `colour` restyles a field that exists already.
 */
#include "runtime/art/svg_text.h"

#include "runtime/art/svg_file.h"
#include "runtime/art/svg_numbers.h"
#include "runtime/core/error.h"
#include "runtime/core/per_world.h"

#include <pango/pango.h>

#include <cmath>
#include <cstring>
#include <map>
#include <tuple>

namespace bg {

namespace {

constexpr const char* BLANKS = " \t\r\n";

/// The element around the first letter. Its style and place count for the whole text: drawing
/// programs write them to a `tspan` of the letters that were selected.
pugi::xml_node elementOfFirstLetter(pugi::xml_node text) {
  // Elements have an empty value in pugixml, so only character data can match. A text of nothing
  // but blanks falls back to the `text` element itself.
  const pugi::xml_node letters = text.find_node([](pugi::xml_node node) {
    return std::string_view(node.value()).find_first_not_of(BLANKS) != std::string_view::npos;
  });
  return letters ? letters.parent() : text;
}

/// An attribute of an element, or of the nearest ancestor that has it.
std::string_view inherited(pugi::xml_node element, const char* name) {
  while (element && !element.attribute(name)) element = element.parent();
  // If no ancestor has the attribute, `element` is a null node by now, and pugixml gives an empty
  // string for it.
  return element.attribute(name).value();
}

double inheritedNumber(pugi::xml_node element, const char* name, double otherwise) {
  const std::string_view value = inherited(element, name);
  // An attribute that is present but empty also ends the search, so it gives `otherwise` and not
  // the value of an ancestor further up.
  return value.empty() ? otherwise : SvgNumbers(value).next();
}

std::uint32_t readColour(std::string_view written) {
  PangoColor colour;
  // Pango needs a terminated string, hence the copy. It accepts colour names such as `red` as
  // well.
  if (pango_color_parse(&colour, std::string(written).c_str()) == FALSE) {
    throw Error("has a text in the colour " + std::string(written) + ", not one like #3a1b0a");
  }
  const auto part = [](guint16 value, int shift) {
    // Pango widens each channel to 16 bits, and the upper byte is the written one: #3a1b0a has a
    // red of 0x3a3a, which becomes 0x3a0000.
    return static_cast<std::uint32_t>(value >> 8) << shift;
  };
  return part(colour.red, 16) | part(colour.green, 8) | part(colour.blue, 0);
}

/// The text with whitespace collapsed, and lines joined that a drawing program has wrapped.
Text plainText(pugi::xml_node text) {
  std::string all;
  const auto collect = [&all](const auto& self, pugi::xml_node node) -> void {
    for (const pugi::xml_node child : node.children()) {
      if (child.type() == pugi::node_element) {
        // An `x` starts a new position, usually a line. The blank keeps its first word apart from
        // the last one: tspans "one" and "two" give "one two".
        if (child.attribute("x") && !all.empty()) all += ' ';
        self(self, child);
      } else {
        all += child.value();
      }
    }
  };
  collect(collect, text);
  std::string plain;
  for (const char letter : all) {
    const bool blank = std::strchr(BLANKS, letter) != nullptr;
    if (!blank) plain += letter;
    // Drops blanks at the start and keeps one of each run, so at most one is left at the end for
    // the `pop_back` below.
    if (blank && !plain.empty() && plain.back() != ' ') plain += ' ';
  }
  if (plain.ends_with(' ')) plain.pop_back();
  return plain;
}

/// The `x` or `y` of a letter: that of the innermost element of its text that has one.
double placeOf(pugi::xml_node element, const char* name) {
  // Climbs through `tspan`s only and stops at the `text`, so it never takes the `x` of something
  // around the text.
  while (element.name() == std::string_view("tspan") && !element.attribute(name)) {
    element = element.parent();
  }
  return numberOf(element, name);
}

/// The distance from the first drawn line to the last.
double readLines(pugi::xml_node text, double firstY) {
  double shift = 0;
  for (const pugi::xml_node line : text.children("tspan")) {
    // An absolute `y` replaces the distance so far, and `dy` adds to it. With a `firstY` of 10,
    // lines with y=10, y=22 and dy=12 give 0, 12 and 24.
    shift = line.attribute("y") ? numberOf(line, "y") - firstY : shift;
    shift += sumOfNumbers(line.attribute("dy").value());
  }
  return shift;
}

TextAlign readAlign(std::string_view anchor) {
  if (anchor == "middle") return TextAlign::Center;
  return anchor == "end" ? TextAlign::Right : TextAlign::Left;
}

/// The metrics of a single line.
struct Line {
  double width;
  double height;
  double baseline;
};

/// Cached, since the labels of buttons repeat across frames and instances.
Line measure(const Text& text, const TextFormat& format) {
  using Letters = std::tuple<Text, std::optional<Text>, std::optional<double>, std::optional<bool>>;
  static const PerWorld<std::map<Letters, Line>> lines;
  // Colour, opacity and alignment are not in the key, so recoloured texts share an entry. A format
  // field that changes the metrics must be added here.
  const Letters letters{text, format.font, format.size, format.bold};
  if (const auto known = lines->find(letters); known != lines->end()) return known->second;
  const auto field = make<TextField>(text, format);
  return (*lines)[letters] = {field->textWidth(), field->textHeight(), field->baseline()};
}

/// Written as x, y, colour and opacity.
std::optional<TextField::Shadow> readShadow(std::string_view written) {
  if (written.empty()) return std::nullopt;
  TextField::Shadow shadow;
  SvgNumbers place(written);
  shadow.shift.x = place.next();
  shadow.shift.y = place.next();
  const std::size_t colour = written.find('#');
  if (colour == written.npos) throw Error("has a shadow without a colour");
  // Without an opacity `find` gives npos, which `min` turns into the end of the string. `rest` is
  // then empty and the default opacity stays.
  const std::size_t end = std::min(written.find(' ', colour), written.size());
  shadow.colour = readColour(written.substr(colour, end - colour));
  SvgNumbers rest(written.substr(end));
  if (rest.more()) shadow.alpha = rest.next();
  return shadow;
}

}  // namespace

SvgText::SvgText(pugi::xml_node text)
    : text_(plainText(text)),
      shadow_(readShadow(text.attribute("data-shadow").value())),
      width_(numberOf(text, "data-width")),
      height_(numberOf(text, "data-height")),
      wraps_(text.attribute("data-lines").value() == std::string_view("many")) {
  const pugi::xml_node first = elementOfFirstLetter(text);
  anchor_ = {placeOf(first, "x"), placeOf(first, "y")};
  lowerLines_ = readLines(text, anchor_.y);
  // Where a text flows in a drawn box, `x` is the line's left end, however it is aligned.
  const bool boxed = !text.attribute("shape-inside").empty();
  std::string font(inherited(first, "font-family"));
  // Together with the cut at the first comma below, `'My Font', serif` becomes `My Font`.
  std::erase_if(font, [](char letter) { return letter == '\'' || letter == '"'; });
  const std::string_view weight = inherited(first, "font-weight");
  const std::string_view fill = inherited(first, "fill");
  // Numeric weights are compared as text: "700" and "900" are bold, "400" is not. The length check
  // is needed because letters sort after digits, so "normal" would pass.
  format_ = {.font = font.substr(0, font.find(',')),
             .size = inheritedNumber(first, "font-size", 12),
             .bold = weight == "bold" || (weight.size() == 3 && weight >= "700"),
             .colour = fill.empty() ? 0 : readColour(fill),
             .alpha = inheritedNumber(first, "fill-opacity", 1),
             .align = boxed ? TextAlign::Left : readAlign(inherited(first, "text-anchor"))};
  const std::string_view stroke = inherited(first, "stroke");
  if (!stroke.empty() && stroke != "none") {
    outline_ = {inheritedNumber(first, "stroke-width", 1), readColour(stroke)};
  }
  // A blank follows each value, even an empty one, so a value that moves from one attribute to the
  // next still changes the string.
  for (const char* part : {"fill", "fill-opacity", "stroke", "stroke-width", "data-shadow"}) {
    colours_ += inherited(first, part);
    colours_ += ' ';
  }
}

Ref<TextField> SvgText::create() const {
  auto field = make<TextField>(text_, format_);
  if (outline_) field->setOutline(outline_);
  if (shadow_) field->setShadow(shadow_);
  if (wraps_) field->setWordWrap(true);
  if (width_ > 0) {
    field->setWidth(width_);
  } else if (format_.align != TextAlign::Left) {
    field->setAutoSize(format_.align == TextAlign::Center ? TextField::AutoSize::Center
                                                          : TextField::AutoSize::Right);
  }
  // Has to agree with `corner`, which centres a box of this height on the drawn lines.
  if (height_ > 0) {
    field->setHeight(height_);
    field->setMiddle(true);
  }
  return field;
}

Point SvgText::corner() const {
  const Line line = measure(text_, format_);
  // SVG places a text by its baseline, at the left end, middle or right end of the line. A centred
  // text at (100, 50) with width 40 and baseline 12 has its corner at (80, 38). With a box height
  // of 30 and a single line of height 16, y moves by (16 - 30) / 2 to 31.
  const double width = width_ > 0 ? width_ : line.width;
  const double left = format_.align == TextAlign::Center  ? width / 2
                      : format_.align == TextAlign::Right ? width
                                                          : 0;
  const Point corner{anchor_.x - left, anchor_.y - line.baseline};
  if (height_ == 0) return corner;
  // Centre the box on the drawn lines.
  return {corner.x, corner.y + (line.height + lowerLines_ - height_) / 2};
}

void SvgText::colour(TextField& field) const {
  field.setFormat({.colour = format_.colour, .alpha = format_.alpha});
  // Set even when empty, unlike in `create`, since the field may still have the outline or shadow
  // of another frame.
  field.setOutline(outline_);
  field.setShadow(shadow_);
}

}  // namespace bg
