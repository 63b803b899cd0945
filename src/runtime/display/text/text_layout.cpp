/*
 * Lays out a text with Pango and draws it with Cairo, all from the settings in one look. The Pango
 * layout is built by layout() when something first asks for it, and is kept until edit() or a new
 * width of a wrapping box discards it. The game's fonts are tried first, then those of the device
 * if a glyph is missing. Pango's positions are relative to the text, so origin() is added to
 * results and subtracted from points. Offsets are bytes of the look's text, which the displayed
 * string preserves.
 */
#include "runtime/display/text/text_layout.h"

#include "runtime/display/render/canvas.h"
#include "runtime/display/text/fonts.h"
#include "runtime/display/text/widen.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr double defaultSize = 12;
constexpr double caretWidth = 1;

// Pango counts in 1/1024 of a unit, so 1536 becomes 1.5.
double units(int pango) {
  return static_cast<double>(pango) / PANGO_SCALE;
}

Rect units(const PangoRectangle& box) {
  return {units(box.x), units(box.y), units(box.width), units(box.height)};
}

void setColour(cairo_t* cairo, std::uint32_t colour, double alpha = 1) {
  const auto part = [colour](int shift) { return ((colour >> shift) & 0xFF) / 255.0; };
  cairo_set_source_rgba(cairo, part(16), part(8), part(0), alpha);
}

/// Pixels per unit.
double scaleOf(cairo_t* cairo) {
  cairo_matrix_t matrix;
  cairo_get_matrix(cairo, &matrix);
  // The determinant is the factor by which areas grow, so its root is the mean scale, whatever the
  // rotation or mirroring. Scales of 2 and 8 give 4.
  return std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx));
}

/// Converts a format to Pango attributes.
class Attributes {
 public:
  Attributes(PangoAttrList* list, std::size_t from, std::size_t to)
      : list_(list), from_(static_cast<guint>(from)), to_(static_cast<guint>(to)) {}

  void add(const TextFormat& format) const {
    if (format.font) {
      // Pango reads a comma-separated list and takes the default family where the first one fails.
      const std::string families = *format.font + "," + Fonts::DEFAULT;
      add(pango_attr_family_new(families.c_str()));
    }
    if (format.size) {
      const double size = std::clamp(*format.size, 1.0, 1000.0);
      // An absolute size is not converted from points by the screen's resolution.
      add(pango_attr_size_new_absolute(static_cast<int>(std::lround(size * PANGO_SCALE))));
    }
    if (format.bold) {
      add(pango_attr_weight_new(*format.bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_MEDIUM));
    }
    if (format.colour) {
      const auto part = [&](int shift) {
        // Multiplying by 0x101 spreads 8 bits over 16: 0x80 becomes 0x8080 and 0xFF becomes
        // 0xFFFF.
        return static_cast<guint16>(((*format.colour >> shift) & 0xFF) * 0x101);
      };
      add(pango_attr_foreground_new(part(16), part(8), part(0)));
    }
    if (format.alpha) {
      const double alpha = std::clamp(*format.alpha, 0.0, 1.0);
      // Pango takes an alpha of 0 for one that is not set, and would draw the text opaque. The
      // smallest value above it is invisible.
      add(pango_attr_foreground_alpha_new(
          static_cast<guint16>(std::max(1L, std::lround(alpha * 0xFFFF)))));
    }
    if (format.underline) {
      add(pango_attr_underline_new(*format.underline ? PANGO_UNDERLINE_SINGLE
                                                     : PANGO_UNDERLINE_NONE));
    }
  }

  // The selection is an attribute like the others, so changing it requires a new layout, which is
  // why the field marks text through edit().
  void mark() const { add(pango_attr_background_new(0x9999, 0xC0C0, 0xFFFF)); }

 private:
  void add(PangoAttribute* attribute) const {
    attribute->start_index = from_;
    attribute->end_index = to_;
    // Replaces attributes of the same type within the range, and takes ownership of this one.
    pango_attr_list_change(list_, attribute);
  }

  PangoAttrList* list_;
  guint from_;
  guint to_;
};

// Later additions override earlier ones: first the whole text's format, then links, then ranges,
// then the selection. The caller must release the list.
PangoAttrList* attributesOf(const TextLook& look) {
  PangoAttrList* list = pango_attr_list_new();
  // Gives the whole text a font, size, weight and colour even where the look sets none.
  const TextFormat plain{.font = Fonts::DEFAULT, .size = defaultSize, .bold = false, .colour = 0};
  Attributes(list, 0, G_MAXUINT).add(plain.with(look.format));
  // Otherwise Pango may show a hyphen where it breaks a line within a word.
  pango_attr_list_insert(list, pango_attr_insert_hyphens_new(FALSE));
  for (const StyledText::Link& link : look.links) {
    Attributes(list, link.from, link.to).add(look.linkFormat);
  }
  for (const TextLook::Range& range : look.ranges) {
    Attributes(list, range.from, range.to).add(range.format);
  }
  const auto [from, to] = look.marked();
  if (from < to) Attributes(list, from, to).mark();
  return list;
}

/// The text as displayed, with each character at its original offset.
std::string shown(const TextLook& look) {
  std::string text = look.text;
  // One byte is replaced by one byte, so offsets hold for both strings. "a\r\nb" becomes "a \nb",
  // or "a" and "b" with two blanks between them in a single-line field. A "\r" alone counts as a
  // line break.
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\r') text[i] = i + 1 < text.size() && text[i + 1] == '\n' ? ' ' : '\n';
    if (text[i] == '\n' && !look.multiline) text[i] = ' ';
  }
  return text;
}

/// Keeps the letters in the game's fonts that these put together, such as "ễ" from "ê" and "~",
/// when the device has them whole.
void keepComposed(PangoLayout* old, PangoLayout* layout) {
  // This is the new layout's own list, which is changed in place.
  PangoAttrList* attributes = pango_layout_get_attributes(layout);
  const char* text = pango_layout_get_text(old);
  PangoLayoutIter* runs = pango_layout_get_iter(old);
  do {
    // The run is null at the end of each line.
    PangoLayoutRun* run = pango_layout_iter_get_run_readonly(runs);
    PangoGlyphItemIter at;
    bool more = run != nullptr && pango_glyph_item_iter_init_start(&at, run, text) != FALSE;
    for (; more; more = pango_glyph_item_iter_next_cluster(&at) != FALSE) {
      const gunichar letter = g_utf8_get_char(text + at.start_index);
      const bool isBox =
          (run->glyphs->glyphs[at.start_glyph].glyph & PANGO_GLYPH_UNKNOWN_FLAG) != 0;
      const bool isWhole = pango_font_has_char(run->item->analysis.font, letter) != FALSE;
      // A box needs the device's font, and a letter that the font has whole needs no help. What
      // remains are letters that the old font composed from parts.
      if (isBox || isWhole || g_unichar_isalpha(letter) == FALSE) continue;
      // Without fallback, the new layout must also take this cluster from the font that was asked
      // for.
      PangoAttribute* attribute = pango_attr_fallback_new(FALSE);
      attribute->start_index = static_cast<guint>(at.start_index);
      attribute->end_index = static_cast<guint>(at.end_index);
      pango_attr_list_change(attributes, attribute);
    }
  } while (pango_layout_iter_next_run(runs) != FALSE);
  pango_layout_iter_free(runs);
  // The layout does not notice changes within its list, and has to be told to lay out again.
  pango_layout_context_changed(layout);
}

PangoAlignment alignment(TextAlign align) {
  // Justify gives left here, since Pango has a separate switch for it.
  if (align == TextAlign::Center) return PANGO_ALIGN_CENTER;
  return align == TextAlign::Right ? PANGO_ALIGN_RIGHT : PANGO_ALIGN_LEFT;
}

}  // namespace

void TextLayout::Unref::operator()(_PangoLayout* layout) const {
  g_object_unref(layout);
}

// The reference is meant for writing before the next measurement. Once something has called
// layout() again, a further change needs another edit(), or the old layout stays in use.
TextLook& TextLayout::edit() {
  layout_.reset();
  return decorate();
}

// Only for members that the Pango layout does not depend on, such as colours behind the text or
// the vertical position.
TextLook& TextLayout::decorate() {
  changed();
  return look_;
}

void TextLayout::setBox(Point size) {
  if (size == Point{look_.width, look_.height}) return;
  // Only the width of a wrapping text affects its lines; the height never does.
  if (look_.wrap && size.x != look_.width) layout_.reset();
  look_.width = size.x;
  look_.height = size.y;
  changed();
}

_PangoLayout* TextLayout::layout() const {
  if (layout_) return layout_.get();
  layout_.reset(newLayout(Fonts::context()));
  // Counting makes Pango lay out the text. The device's fonts are asked for only if a glyph is
  // missing, because the first use has to read them.
  if (pango_layout_get_unknown_glyphs_count(layout_.get()) > 0) {
    PangoLayout* layout = newLayout(Fonts::deviceContext());
    // The old layout is still needed here, and is released by the reset below.
    keepComposed(layout_.get(), layout);
    layout_.reset(layout);
  }
  return layout_.get();
}

_PangoLayout* TextLayout::newLayout(_PangoContext* fonts) const {
  PangoLayout* layout = pango_layout_new(fonts);
  const std::string text = shown(look_);
  pango_layout_set_text(layout, text.c_str(), static_cast<int>(text.size()));
  PangoAttrList* attributes = attributesOf(look_);
  pango_layout_set_attributes(layout, attributes);
  // The layout holds its own reference to the list.
  pango_attr_list_unref(attributes);
  const TextAlign align = look_.format.align.value_or(TextAlign::Left);
  pango_layout_set_alignment(layout, alignment(align));
  pango_layout_set_justify(layout, align == TextAlign::Justify);
  pango_layout_set_spacing(layout, pango_units_from_double(look_.format.leading.value_or(0)));
  if (look_.wrap) {
    // Breaks between words, and within a word only if it does not fit on a line.
    pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
    // Pango understands a negative width as no limit at all, so margins wider than the box must
    // give 0.
    pango_layout_set_width(layout, pango_units_from_double(std::max(0.0, room())));
  }
  return layout;
}

// The width left for text: a box of 100 with margins of 5 and 10 has 85. It can be negative.
double TextLayout::room() const {
  return look_.width - look_.format.leftMargin.value_or(0) - look_.format.rightMargin.value_or(0);
}

Point TextLayout::textSize() const {
  PangoRectangle logical;
  // The logical box has the full line height, whichever letters the text contains.
  pango_layout_get_extents(layout(), nullptr, &logical);
  return {units(logical.width), units(logical.height)};
}

// The text's upper left corner within the field. Text that is taller than the box and centred
// starts above it, at a negative offset.
Point TextLayout::origin() const {
  const Point size = textSize();
  const double left = look_.format.leftMargin.value_or(0);
  const double top = look_.middle ? (look_.height - size.y) / 2 : 0;
  // Pango knows the width of wrapping text and aligns its lines by itself.
  if (look_.wrap) return {left, top};
  const double spare = room() - size.x;
  if (spare < 0 && look_.caret) {  // keep the caret visible
    const double caret = caretBox().x;
    // Scrolls to bring the caret to the middle, but not beyond either end. With room for 100, a
    // text of 150 and the caret at 150, 100 is limited to 51, so the caret stands at 99 and its
    // width of 1 just fits.
    return {left - std::clamp(caret - room() / 2, 0.0, caretWidth - spare), top};
  }
  const TextAlign align = look_.format.align.value_or(TextAlign::Left);
  if (spare <= 0 || align == TextAlign::Left || align == TextAlign::Justify) return {left, top};
  // Without a width, Pango aligns lines only with each other, so the whole block is moved here: a
  // spare 30 shifts it by 15 when centred and by 30 to the right.
  return {left + (align == TextAlign::Center ? spare / 2 : spare), top};
}

std::size_t TextLayout::lineCount() const {
  return static_cast<std::size_t>(pango_layout_get_line_count(layout()));
}

double TextLayout::baseline() const {
  return origin().y + units(pango_layout_get_baseline(layout()));
}

bool TextLayout::overflows() const {
  constexpr double slack = 0.01;  // for rounding errors
  return !look_.wrap && textSize().x > room() + slack;
}

bool TextLayout::breaksWord() const {
  if (!look_.wrap) return false;
  const char* text = pango_layout_get_text(layout());
  const PangoLogAttr* places = pango_layout_get_log_attrs_readonly(layout(), nullptr);
  // The first line continues no other, so the loop stops before it.
  for (int i = pango_layout_get_line_count(layout()) - 1; i > 0; --i) {
    const PangoLayoutLine* line = pango_layout_get_line_readonly(layout(), i);
    // This line follows a line break in the text, not a wrapped word.
    if (line->is_paragraph_start) continue;
    // The line starts at a byte, but Pango's list of places has an entry for each character.
    const glong place = g_utf8_pointer_to_offset(text, text + line->start_index);
    // A mark such as ":" should not begin a line, but no word breaks at the space before it.
    if (!places[place].is_line_break && !places[place - 1].is_white) return true;
  }
  return false;
}

Rect TextLayout::characterBounds(std::size_t place) const {
  PangoRectangle box;
  // An offset behind the text is taken as its end.
  pango_layout_index_to_pos(layout(), static_cast<int>(std::min(place, look_.text.size())), &box);
  const Rect found = units(box);
  // For a right-to-left letter, Pango reports the right edge and a negative width.
  return {origin().x + std::min(found.x, found.right()), origin().y + found.y,
          std::abs(found.width), found.height};
}

std::optional<std::size_t> TextLayout::characterAt(Point point) const {
  const Point inside = point - origin();
  int index = 0;
  const bool found = pango_layout_xy_to_index(layout(), pango_units_from_double(inside.x),
                                              pango_units_from_double(inside.y), &index, nullptr);
  // Pango reports a nearest character even for a point outside the text; here that counts as none.
  if (!found) return std::nullopt;
  return static_cast<std::size_t>(index);
}

// Unlike characterAt(), this accepts the nearest character for a point outside. On the right half
// of the "b" in "ab", Pango gives index 1 and trailing 1, so the caret goes to 2.
std::size_t TextLayout::caretAt(Point point) const {
  const Point inside = point - origin();
  int index = 0;
  int trailing = 0;
  pango_layout_xy_to_index(layout(), pango_units_from_double(inside.x),
                           pango_units_from_double(inside.y), &index, &trailing);
  return behind(index, trailing);
}

std::size_t TextLayout::beside(std::size_t caret, bool right) const {
  int index = 0;
  int trailing = 0;
  pango_layout_move_cursor_visually(layout(), TRUE, static_cast<int>(caret), 0, right ? 1 : -1,
                                    &index, &trailing);
  // Pango reports -1 before the start and G_MAXINT past the end; the caret then stays.
  if (index < 0 || index == G_MAXINT) return caret;
  return behind(index, trailing);
}

std::size_t TextLayout::behind(int index, int characters) const {
  const char* text = look_.text.c_str();
  // The index is in bytes but the addition in characters: index 0 and one character give 2 for a
  // leading "é".
  return static_cast<std::size_t>(g_utf8_offset_to_pointer(text + index, characters) - text);
}

Rect TextLayout::caretBox() const {
  PangoRectangle box;
  // The look must have a caret. The result is relative to the text, without origin().
  pango_layout_get_cursor_pos(layout(), static_cast<int>(*look_.caret), &box, nullptr);
  return units(box);
}

Rect TextLayout::bounds() const {
  return {0, 0, look_.width, look_.height};
}

// The area that drawing may touch, which can be smaller or larger than the box. It has to allow
// for all that draw() paints, so a new decoration there needs its room here.
Rect TextLayout::reach() const {
  // A short text needs only part of a wide box, unless something else is drawn there.
  const bool alone = !look_.wrap && !look_.caret && !look_.background && !look_.border;
  const double left = alone ? std::max(0.0, origin().x) : 0;
  const double right = alone ? std::min(look_.width, left + textSize().x) : look_.width;
  // Letters may overhang the box, but overflowing text is clipped at its edge.
  const double lean = overflows() ? 0 : look_.format.size.value_or(defaultSize) / 4;
  // Half of an outline's width lies outside the letters.
  const double around = lean + (look_.outline ? look_.outline->width / 2 : 0);
  const Point shift = look_.shadow ? look_.shadow->shift : Point();
  const double top = std::min(0.0, origin().y);
  const double bottom = std::max(look_.height, origin().y + textSize().y);
  // Covers the text and its shifted shadow together: a shift of 3 and -2 leaves the left edge,
  // raises the top by 2, and adds 3 to the width and 2 to the height.
  return {left - around + std::min(0.0, shift.x), top - around + std::min(0.0, shift.y),
          right - left + 2 * around + std::abs(shift.x),
          bottom - top + 2 * around + std::abs(shift.y)};
}

void TextLayout::draw(Canvas& canvas) const {
  if (look_.background) {
    setColour(canvas, *look_.background);
    cairo_rectangle(canvas, 0, 0, look_.width, look_.height);
    cairo_fill(canvas);
  }
  if (look_.border) {
    setColour(canvas, *look_.border);
    cairo_set_line_width(canvas, 1);
    // A line is drawn half to each side of its path, so an inset of 0.5 keeps it within the box.
    cairo_rectangle(canvas, 0.5, 0.5, look_.width - 1, look_.height - 1);
    cairo_stroke(canvas);
  }
  const Point place = origin();
  // Shadow and outline must come before the letters, which cover their inner part.
  if (look_.shadow || look_.outline) drawBehind(canvas, place);
  // The caret below is filled with this colour too.
  setColour(canvas, look_.format.colour.value_or(0));
  cairo_move_to(canvas, place.x, place.y);
  pango_cairo_show_layout(canvas, layout());
  if (!look_.caret || !look_.caretShows) return;
  const Rect caret = caretBox();
  cairo_rectangle(canvas, place.x + caret.x, place.y + caret.y, caretWidth, caret.height);
  cairo_fill(canvas);
}

void TextLayout::drawBehind(Canvas& canvas, Point place) const {
  // Only the letters' coverage is needed, as the mask through which the shadow and outline colours
  // are painted.
  cairo_push_group_with_content(canvas, CAIRO_CONTENT_ALPHA);
  cairo_move_to(canvas, place.x, place.y);
  pango_cairo_show_layout(canvas, layout());
  cairo_pattern_t* letters = cairo_pop_group(canvas);
  cairo_pattern_set_filter(letters, CAIRO_FILTER_NEAREST);
  if (look_.outline) {
    cairo_surface_t* mask = nullptr;
    // The pattern still owns this surface, so it is not released here.
    cairo_pattern_get_surface(letters, &mask);
    // Widens the mask in place, by pixels: an outline of 4 at a scale of 2 reaches 2 units, or 4
    // pixels, outwards. As this precedes the shadow, the shadow has the outline's shape.
    widen(mask, look_.outline->width / 2 * scaleOf(canvas));
  }
  if (look_.shadow) {
    const Point shift = look_.shadow->shift;
    cairo_translate(canvas, shift.x, shift.y);
    setColour(canvas, look_.shadow->colour, look_.shadow->alpha);
    cairo_mask(canvas, letters);
    // Undoes the shift, so that the outline and the letters are not moved as well.
    cairo_translate(canvas, -shift.x, -shift.y);
  }
  if (look_.outline) {
    setColour(canvas, look_.outline->colour);
    cairo_mask(canvas, letters);
  }
  cairo_pattern_destroy(letters);
}

}  // namespace bg
