/*
 * Draws a taunt's title over a coloured background and recolours it as the pointer enters and
 * leaves. The row keeps its taunt record, so that whoever handles a click can read it from the
 * row.
 */
#include "match/chat/taunt_item.h"

#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/text/text_field.h"

namespace bg {

namespace {
constexpr std::uint32_t TAUNT_COLOUR = 0x000000;
constexpr std::uint32_t HOVER_COLOUR = 0xFF0000;
constexpr double TAUNT_PADDING = 3;
}  // namespace

TauntItem::TauntItem(XML_taunt shown, double w, std::uint32_t backgroundColor)
    : taunt(std::move(shown)) {
  const auto title = make<TextField>(taunt.title, TextFormat{.font = ChatList::FONT,
                                                             .size = ChatList::FONT_SIZE,
                                                             .bold = true,
                                                             .colour = TAUNT_COLOUR,
                                                             .leftMargin = TAUNT_PADDING});
  title->setWordWrap(true);
  title->setWidth(w);
  title->setY(TAUNT_PADDING);
  add(title);
  // Drawn after the width is set, because wrapping decides the title's height: a title 20 high
  // gives a row of 26.
  drawing()->fill(backgroundColor).rect({0, 0, w, title->height() + 2 * TAUNT_PADDING});

  setHandCursor(true);
  // Pointer events then go to the row as a whole and not to its title.
  setChildrenEnabled(false);
  listen(PointerEvent::OVER, {this, [title] { title->setFormat({.colour = HOVER_COLOUR}); }});
  listen(PointerEvent::OUT, {this, [title] { title->setFormat({.colour = TAUNT_COLOUR}); }});
}

}  // namespace bg
