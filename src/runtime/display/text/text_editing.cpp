// Editing and selection in a text field.

#include "runtime/device/device.h"
#include "runtime/display/key_event.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_event.h"
#include "runtime/display/text/text_field.h"
#include "runtime/display/text/text_layout.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

/// The start of the character before or after an offset.
std::size_t previous(const std::string& text, std::size_t place) {
  // Bytes of the form 10xxxxxx continue a UTF-8 character, so the loop goes on until it meets a
  // first byte. At 0 it stays there.
  while (place > 0 && (text[--place] & 0xC0) == 0x80) {
  }
  return place;
}
std::size_t next(const std::string& text, std::size_t place) {
  // At the end of the text this reads the string's terminating null, which is no continuation byte
  // and stops the loop.
  while (place < text.size() && (text[++place] & 0xC0) == 0x80) {
  }
  return place;
}

/// Line breaks between words become blanks; those around the text go.
std::string inOneLine(const std::string& text) {
  constexpr const char* breaks = "\r\n";
  const std::size_t from = text.find_first_not_of(breaks);
  if (from == std::string::npos) return "";
  std::string line = text.substr(from, text.find_last_not_of(breaks) + 1 - from);
  std::ranges::replace(line, '\n', ' ');
  return line;
}

}  // namespace

void TextField::setEditable(bool editable) {
  editable_ = editable;
  followPlayer();
}

void TextField::setSelectable(bool selectable) {
  selectable_ = selectable;
  followPlayer();
}

bool TextField::covers(Point point) const {
  if (!editable_) return DisplayObject::covers(point);
  constexpr double LINES_AROUND = 0.6;
  // The margin is 0.6 of an average line: two lines that are 40 high together give 12 above and 12
  // below.
  const double around = LINES_AROUND * textHeight() / static_cast<double>(lineCount());
  const Rect box = layout_->bounds();
  return Rect{box.x, box.y - around, box.width, box.height + 2 * around}.contains(point);
}

// Both setters end here, because selectable() depends on both flags. An editable field thus keeps
// its listeners when selecting is switched off.
void TextField::followPlayer() {
  const auto hear = [this](const char* type, const Listener& listener) {
    selectable() ? listen(type, listener) : unlisten(type, listener);
  };
  hear(PointerEvent::DOWN, {this, &TextField::pressed});
  hear(KeyEvent::DOWN, {this, &TextField::keyPressed});
  hear(DisplayEvent::FOCUS_IN, {this, &TextField::focusGained});
  hear(DisplayEvent::FOCUS_OUT, {this, &TextField::focusLost});
}

std::size_t TextField::caret() const {
  // Without a caret, the place is the end of the text.
  return layout_->look().caret.value_or(text().size());
}

void TextField::mark(std::size_t from, std::size_t to) {
  // The selection exists only together with a caret, which focusGained() sets and focusLost()
  // removes. Until then this call has no effect.
  if (!layout_->look().caret) return;
  TextLook& look = layout_->edit();
  look.anchor = std::min(from, look.text.size());
  look.caret = std::min(to, look.text.size());
}

Text TextField::marked() const {
  const auto [from, to] = layout_->look().marked();
  return text().substr(from, to - from);
}

void TextField::type(const Text& typed) {
  Text written = validText(typed);
  if (!layout_->look().multiline) written = inOneLine(written);
  // The selection will be replaced, so it does not count towards the limit. With a limit of 5 and
  // "cd" marked in "abcd", 2 characters are kept and 3 may be typed.
  const std::size_t kept = unitCount(text()) - unitCount(marked());
  while (maxLength_ > 0 && !written.empty() && kept + unitCount(written) > maxLength_) {
    // Drops a whole character from the end, never a part of its bytes.
    written.resize(previous(written, written.size()));
  }
  // With nothing to insert or to delete, no CHANGE is raised.
  if (written.empty() && marked().empty()) return;
  write(written);
}

/// Replaces the selection with a text.
void TextField::write(const Text& typed) {
  TextLook& look = layout_->edit();
  const auto [from, to] = look.marked();
  look.text.replace(from, to - from, typed);
  // The offsets of the formats would no longer match the new text.
  look.ranges.clear();
  // Moving both ends behind the inserted text leaves nothing selected.
  if (look.caret) look.caret = look.anchor = from + typed.size();
  refit();
  // Comes after refit(), so that listeners find the box already fitted.
  dispatch(TextEvent(TextEvent::CHANGE));
}

void TextField::focusGained() {
  TextLook& look = layout_->edit();
  look.caret = look.anchor = look.text.size();
  // A read-only field needs a caret to hold its selection, but does not show it.
  look.caretShows = editable_;
}

void TextField::focusLost() {
  layout_->edit().caret.reset();
}

void TextField::pressed(const PointerEvent& event) {
  setCaret(layout_->caretAt(globalToLocal(event.place)));
  if (!stage()) return;
  // The stage also hears a pointer that has left the field, so a drag can go on outside it.
  stage()->listen(PointerEvent::MOVE, {this, &TextField::dragged});
  stage()->listen(PointerEvent::UP, {this, &TextField::released});
}

void TextField::dragged(const PointerEvent& event) {
  // The anchor stays where the press put it; only the caret follows the pointer.
  mark(layout_->look().anchor, layout_->caretAt(globalToLocal(event.place)));
}

void TextField::released() {
  // The field's own stage() can be null, for instance after the field was removed during the drag.
  Stage& stage = World::current().stage();
  stage.unlisten(PointerEvent::MOVE, {this, &TextField::dragged});
  stage.unlisten(PointerEvent::UP, {this, &TextField::released});
  if (editable_) return;
  // A tap without a drag selects the word under it.
  if (marked().empty()) markWord(caret());
  if (!marked().empty()) World::current().device().setClipboard(marked());
}

// In "big red fox", place 5 has blanks at 3 and 7 around it, so 4 to 7 is marked, which is "red".
// Without a blank, the text's start or end is the limit.
void TextField::markWord(std::size_t place) {
  constexpr const char* blanks = " \n";
  const std::size_t before = text().substr(0, place).find_last_of(blanks);
  const std::size_t behind = text().find_first_of(blanks, place);
  mark(before == std::string::npos ? 0 : before + 1, std::min(behind, text().size()));
}

void TextField::keyPressed(const KeyEvent& event) {
  const KeyEvent::Key& key = event.key;
  // Control with Alt is no shortcut, since some systems report AltGr that way.
  if (key.control && !key.alt) return shortcut(key.code);
  const std::size_t at = caret();
  const auto go = [&](std::size_t place) {
    // With Shift the anchor stays and the selection grows or shrinks; otherwise both ends move and
    // it vanishes.
    mark(key.shift ? layout_->look().anchor : place, place);
  };
  switch (key.code) {
    case KeyEvent::LEFT:
    case KeyEvent::RIGHT:
      return go(layout_->beside(at, key.code == KeyEvent::RIGHT));
    case KeyEvent::HOME:
      return go(0);
    case KeyEvent::END:
      return go(text().size());
    case KeyEvent::BACKSPACE:
      return erase(previous(text(), at));
    case KeyEvent::DELETE:
      return erase(next(text(), at));
    case KeyEvent::ENTER:
      if (editable_ && layout_->look().multiline) type("\n");
      return;
    default:
      return;
  }
}

/// Deletes the selection, or else the text between the caret and an offset.
void TextField::erase(std::size_t place) {
  if (!editable_) return;
  // Marks what is to go, so that write() can replace it like any selection. Backspace at the start
  // of the text marks nothing and changes nothing.
  if (marked().empty()) mark(place, caret());
  if (!marked().empty()) write("");
}

void TextField::shortcut(std::int32_t letter) {
  Device& device = World::current().device();
  if (letter == 'A') mark(0, text().size());
  if (letter == 'C' || letter == 'X') device.setClipboard(marked());
  // The caret's own place adds nothing to delete, so without a selection the text stays. A
  // read-only field only copies.
  if (letter == 'X') erase(caret());
  // Pasting goes through type(), and so obeys the maximum length and the rule for line breaks.
  if (letter == 'V' && editable_) type(device.clipboard());
}

}  // namespace bg
