/*
 * Fills a scrolling list with one row per configured taunt and passes a tapped row's taunt to the
 * chat, which is then told to close the panel.
 */
#include "match/chat/taunts_panel.h"

#include "config/static_config.h"
#include "match/chat/chat.h"
#include "match/chat/taunt_item.h"

namespace bg {

namespace {
constexpr Rect LIST{0, 0, 175, 104};
}

TauntsPanel::TauntsPanel(const Ref<Container>& asset, const Ref<Chat>& chat)
    : ui(asset), chat_(chat), scroller_(ui.own(ChatList::newScroller(LIST))) {
  ui.get("list")->add(scroller_);
  for (const XML_taunt& taunt : StaticConfig->config->taunts) {
    // Rows are 165 wide, which leaves the 10 of the scroll track free. The colour is asked for
    // before the row is added, as it depends on the count so far.
    const auto item = make<TauntItem>(taunt, LIST.width - ChatList::TRACK_WIDTH,
                                      ChatList::nextRowColour(*scroller_));
    ui.on(item, PointerEvent::CLICK, {this, &TauntsPanel::itemClicked});
    scroller_->addItem(item);
  }
  ui.button("close_btn", "TauntsPanel.closeBtn", {chat, &Chat::closeTaunts});
}

void TauntsPanel::itemClicked(const Event& click) {
  const Ref<Chat> chat = chat_.lock();
  chat->sendTaunt(click.current().as<TauntItem>()->taunt);
  chat->closeTaunts();
}

}  // namespace bg
