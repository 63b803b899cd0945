/*
 * Replaces the text of each named field in a symbol's tree with sample text of the chosen kind,
 * then has StaticGUI fit it to the field. `preview` walks the children recursively and sends each
 * text through `reword`, which returns it unchanged for `Drawn`.
 */
#include "gallery/preview.h"

#include "app/helpers/static_gui.h"

#include <algorithm>
#include <cctype>

namespace bg {

namespace {

/// Makes a text 50 % longer, as translations are; numbers get eight digits, except times and cents.
Text longer(const Text& text) {
  const auto isDigit = [](unsigned char letter) { return std::isdigit(letter) != 0; };
  const auto digit = std::find_if(text.begin(), text.end(), isDigit);
  if (digit == text.end()) {
    std::size_t half = (text.size() + 1) / 2;
    while (half < text.size() && (text[half] & 0xC0) == 0x80)
      ++half;  // inside a multi-byte character
    // "Play" has four bytes, so half is 2 and the result is "Play Pl".
    return text + " " + text.substr(0, half);
  }
  // Commas belong to the number: "1,234 coins" becomes "88,888,888 coins". Only the first number
  // of a text is looked at.
  const auto end = std::find_if(
      digit, text.end(), [&](unsigned char letter) { return !isDigit(letter) && letter != ','; });
  const bool isTime = end != text.end() && *end == ':';
  const bool isCents = digit != text.begin() && *(digit - 1) == '.';
  if (isTime || isCents) return text;
  return Text(std::string(text.begin(), digit) + "88,888,888" + std::string(end, text.end()));
}

Text hebrew(const Text& text) {
  Text words = "שחק";
  for (const char* next :
       {" שוב", " עכשיו", " עם", " חברים", " בטורניר", " הגדול", " של", " השבוע"}) {
    // A Hebrew letter takes two bytes in UTF-8, so half the size roughly counts letters. "Play"
    // gets two words: 3 is below 4, then 6 is enough.
    if (words.size() / 2 < text.size()) words += next;
  }
  return words;
}

}  // namespace

Text reword(const Text& text, Wording wording) {
  if (wording == Wording::Drawn) return text;
  return wording == Wording::Long ? longer(text) : hebrew(text);
}

void preview(Container& symbol, Wording wording) {
  for (const Ref<DisplayObject>& child : symbol.children()) {
    if (const auto container = child.as<Container>()) preview(*container, wording);
    const auto field = child.as<TextField>();
    if (!field || field->name().empty()) continue;  // the game only sets named fields
    field->setText(reword(field->text(), wording));
    StaticGUI::fitLabel(field);
  }
}

}  // namespace bg
