#include "match/chat/taunt_item.h"

#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/text/text_field.h"

namespace bg {

namespace {
constexpr std::uint32_t BLACK = 0x000000;
constexpr std::uint32_t RED = 0xFF0000;
constexpr double PADDING = 3;
}  // namespace

TauntItem::TauntItem(XML_taunt shown, double w, std::uint32_t backgroundColor)
    : taunt(std::move(shown)) {
  const auto title = make<TextField>(taunt.title, TextFormat{.font = ChatList::FONT,
                                                             .size = ChatList::FONT_SIZE,
                                                             .bold = true,
                                                             .colour = BLACK,
                                                             .leftMargin = PADDING});
  title->setWordWrap(true);
  title->setWidth(w);
  title->setY(PADDING);
  add(title);
  drawing()->fill(backgroundColor).rect({0, 0, w, title->height() + 2 * PADDING});

  setHandCursor(true);
  setChildrenEnabled(false);
  listen(PointerEvent::OVER, {this, [title] { title->setFormat({.colour = RED}); }});
  listen(PointerEvent::OUT, {this, [title] { title->setFormat({.colour = BLACK}); }});
}

}  // namespace bg
