/*
 * Shows one chat line at a time in a bubble that fades in, waits and fades out. Each call to
 * show() starts again from the full font size, shortens the line first by length and then by
 * height, and restarts the fades, so a new line replaces the old one at once.
 */
#include "match/chat/chat_bubble.h"

#include "framework/texts.h"
#include "runtime/art/art.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

constexpr double BUBBLE_FADE_SECONDS = 1;
constexpr double SHOWN_SECONDS = 5;
constexpr double MIN_FONT_SIZE = 14;
constexpr std::size_t MAX_UNITS = 100;

/// Cuts a wrapped text from its end until it is no higher than its field.
void cutToHeight(TextField& field) {
  // `rest` is the text without its ellipsis, which is put back after each cut. If show() has
  // already added one, the first pass only takes that off and adds it again.
  for (std::u16string rest = toUnits(field.text());
       field.textHeight() > field.height() && !rest.empty();) {
    rest.pop_back();
    field.setText(fromUnits(rest) + "…");
  }
}

}  // namespace

ChatBubble::ChatBubble()
    : ui(Art::create("chat_bubble")), fontSize_(*ui.get<TextField>("txt")->format().size) {
  add(ui.art());
  setVisible(false);
  setPointerEnabled(false);
  setChildrenEnabled(false);
}

void ChatBubble::flip() {
  const Ref<Container> background = ui.get("bck");
  background->setScaleX(-background->scaleX());
  const auto text = ui.get<TextField>("txt");
  // The text is moved, not mirrored, so it stays readable: a field spanning 10 to 110 moves to x =
  // -110.
  text->setX(-text->bounds().right());
}

void ChatBubble::show(const Text& chatLine) {
  ui.get<TextField>("txt")->setFormat({.size = fontSize_});  // a long line has shrunk it
  const Text line = General::trim(StaticFunctions::replaceAll(chatLine, "\n", " "));
  Text start = StaticFunctions::firstUnits(line, MAX_UNITS);
  if (start != line) start += "…";
  cutToHeight(*ui.text("txt", start, MIN_FONT_SIZE));
  setVisible(true);
  setAlpha(0);
  // Without this, the previous line's delayed fade-out would hide the new line early.
  cancelTweens(this);
  tween(this, {.alpha = 1}, BUBBLE_FADE_SECONDS);
  tween(this, {.alpha = 0}, BUBBLE_FADE_SECONDS,
        {.delay = SHOWN_SECONDS, .complete = {this, [this] { setVisible(false); }}});
}

void ChatBubble::dispose() {
  cancelTweens(this);
}

}  // namespace bg
