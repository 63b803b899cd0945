/*
 * Keeps a text, its formats and its box in a layout, and fits the box to the text. Setters that
 * can change the size or the line breaks use the layout's edit(), which discards what was laid
 * out, while mere decoration uses decorate(), which keeps it. After an edit, refit() measures
 * again, resizes the box in the directions that follow the text, and raises RESIZE if it changed.
 * A click is turned into a LINK event by way of the character under it.
 */
#include "runtime/display/text/text_field.h"

#include "runtime/display/display_event.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/text/text_event.h"
#include "runtime/display/text/text_layout.h"

#include <algorithm>
#include <cmath>

namespace bg {

TextField::TextField(const Text& text, const TextFormat& format) : layout_(make<TextLayout>()) {
  TextLook& look = layout_->edit();
  look.text = validText(text);
  look.format = format;
  refit();
}

TextField::~TextField() = default;

const Text& TextField::text() const {
  return layout_->look().text;
}

void TextField::setText(const Text& text) {
  const TextLook& old = layout_->look();
  // Only a text without ranges and links can be left as it is; otherwise the same text must still
  // lose them.
  if (old.text == text && old.ranges.empty() && old.links.empty()) return;
  TextLook& look = layout_->edit();
  look.text = validText(text);
  look.ranges.clear();
  look.links.clear();
  // The old offset could lie behind the new text or within one of its characters.
  if (look.caret) look.caret = look.anchor = look.text.size();
  refit();
}

void TextField::append(const Text& text) {
  // Ranges and links stay, because the offsets before the addition still hold.
  layout_->edit().text += validText(text);
  refit();
}

void TextField::setStyledText(const Text& marked) {
  StyledText styled = StyledText::read(validText(marked));
  // This must come first, since setText() clears the ranges and links that are added below.
  setText(styled.text);
  TextLook& look = layout_->edit();
  for (const StyledText::Range& range : styled.bold) {
    look.ranges.push_back({range.from, range.to, {.bold = true}});
  }
  look.links = std::move(styled.links);
  if (!look.links.empty()) listen(PointerEvent::CLICK, {this, &TextField::clicked});
  refit();
}

void TextField::setLinkFormat(const TextFormat& format) {
  layout_->edit().linkFormat = format;
  refit();
}

const TextFormat& TextField::format() const {
  return layout_->look().format;
}

void TextField::setFormat(const TextFormat& format) {
  TextLook& look = layout_->edit();
  // Members that the given format leaves unset keep their present values.
  look.format = look.format.with(format);
  refit();
}

void TextField::setFormat(const TextFormat& format, std::size_t from, std::size_t to) {
  // Ranges accumulate, and where they overlap, the later one wins.
  layout_->edit().ranges.push_back({from, to, format});
  refit();
}

void TextField::setOutline(const std::optional<Outline>& outline) {
  layout_->decorate().outline = outline;
}

void TextField::setShadow(const std::optional<Shadow>& shadow) {
  layout_->decorate().shadow = shadow;
}

void TextField::setBackground(std::optional<std::uint32_t> colour) {
  layout_->decorate().background = colour;
}

void TextField::setBorder(std::optional<std::uint32_t> colour) {
  layout_->decorate().border = colour;
}

void TextField::setWidth(double width) {
  // A scale of 0 would make the division below fail to give a usable size.
  if (scaleX() == 0) return;
  ownWidth_ = true;
  // The width is given as seen from outside, the box in the field's own units: 200 at a scale of 2
  // makes a box of 100.
  layout_->setBox({width / std::abs(scaleX()), layout_->look().height});
  refit();
}

void TextField::setHeight(double height) {
  if (scaleY() == 0) return;
  ownHeight_ = true;
  // No refit() follows, as the height has no influence on line breaks or on the width.
  layout_->setBox({layout_->look().width, height / std::abs(scaleY())});
}

void TextField::setAutoSize(AutoSize autoSize) {
  autoSize_ = autoSize;
  // A wrapping field has no width of its own to follow, so one that was set remains in force.
  ownWidth_ = autoSize == AutoSize::None || (layout_->look().wrap && ownWidth_);
  ownHeight_ = autoSize == AutoSize::None;
  refit();
}

void TextField::setWordWrap(bool wrap) {
  layout_->edit().wrap = wrap;
  refit();
}

void TextField::setMultiline(bool multiline) {
  layout_->edit().multiline = multiline;
  refit();
}

void TextField::setMiddle(bool middle) {
  layout_->decorate().middle = middle;
}

// Needed after each change that may alter the text's size. A width follows the text only without
// wrapping, because wrapped lines depend on the width themselves.
void TextField::refit() {
  const TextLook& look = layout_->look();
  const Point text = layout_->textSize();
  Point box{look.width, look.height};
  if (!ownWidth_ && !look.wrap) {
    box.x = text.x + look.format.leftMargin.value_or(0) + look.format.rightMargin.value_or(0);
    // This is how much the box shrinks, negative if it grows. From 100 to 130 at scale 1 it is
    // -30: a right-anchored field moves 30 to the left and its right edge stays.
    const double less = (look.width - box.x) * scaleX();
    if (autoSize_ == AutoSize::Center) setX(x() + less / 2);
    if (autoSize_ == AutoSize::Right) setX(x() + less);
  }
  if (!ownHeight_) box.y = text.y;
  // An unchanged box raises no event.
  if (box == Point{look.width, look.height}) return;
  layout_->setBox(box);
  dispatch(DisplayEvent(DisplayEvent::RESIZE));
}

const PictureSource* TextField::source() const {
  return layout_.get();
}

double TextField::textWidth() const {
  return layout_->textSize().x;
}

double TextField::textHeight() const {
  return layout_->textSize().y;
}

std::size_t TextField::lineCount() const {
  return layout_->lineCount();
}

double TextField::baseline() const {
  return layout_->baseline();
}

bool TextField::overflows() const {
  return layout_->overflows();
}

bool TextField::breaksWord() const {
  return layout_->breaksWord();
}

Rect TextField::characterBounds(std::size_t place) const {
  return layout_->characterBounds(place);
}

std::optional<std::size_t> TextField::characterAt(Point local) const {
  return layout_->characterAt(local);
}

void TextField::clicked(const PointerEvent& event) {
  const std::optional<std::size_t> place = characterAt(globalToLocal(event.place));
  if (!place) return;
  for (const StyledText::Link& link : layout_->look().links) {
    // A link ends before its offset "to", so the character there does not belong to it.
    if (link.name.isNull() || *place < link.from || *place >= link.to) continue;
    // Returns at once, because a listener may replace the links that this loop walks through.
    return dispatch(TextEvent(TextEvent::LINK, Text(link.name)));
  }
}

}  // namespace bg
