#include "match/chat/chat_bubble.h"

#include "framework/texts.h"
#include "runtime/art/art.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

constexpr double FADE_SECONDS = 1;
constexpr double SHOWN_SECONDS = 5;
constexpr double MIN_FONT_SIZE = 14;

/// The beginning of a line, as one paragraph that the bubble has room for.
Text excerptOf(const Text& chatLine) {
  constexpr std::size_t MAX_UNITS = 80;
  const Text line = General::trim(StaticFunctions::replaceAll(chatLine, "\n", " "));
  const std::u16string units = toUnits(line);
  return units.size() <= MAX_UNITS ? line : Text(fromUnits(units.substr(0, MAX_UNITS)) + "…");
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
  text->setX(-text->bounds().right());
}

void ChatBubble::show(const Text& chatLine) {
  ui.get<TextField>("txt")->setFormat({.size = fontSize_});  // a long line has shrunk it
  ui.text("txt", excerptOf(chatLine), MIN_FONT_SIZE);
  setVisible(true);
  setAlpha(0);
  cancelTweens(this);
  tween(this, {.alpha = 1}, FADE_SECONDS);
  tween(this, {.alpha = 0}, FADE_SECONDS,
        {.delay = SHOWN_SECONDS, .complete = {this, [this] { setVisible(false); }}});
}

void ChatBubble::dispose() {
  cancelTweens(this);
}

}  // namespace bg
