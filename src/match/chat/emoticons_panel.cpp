/*
 * Connects ten numbered areas of a given drawing to the chat's input line and lets the close
 * button hide that drawing.
 */
#include "match/chat/emoticons_panel.h"

#include "match/chat/chat.h"
#include "match/chat/emoticons_map.h"

namespace bg {

EmoticonsPanel::EmoticonsPanel(const Ref<Container>& asset, const Ref<Chat>& chat) : ui(asset) {
  for (int number = 1; number <= EmoticonsMap::COUNT; ++number) {
    const Ref<Container> area = ui.get("btn_" + std::to_string(number));
    area->setHandCursor(true);
    // The number is captured by value, so each area keeps its own: 1 leads to "Emoticon1FLA" and
    // from there to ":-)".
    ui.on(area, PointerEvent::CLICK,
          {chat, [target = chat.get(), number] {
             target->input(EmoticonsMap::getReveresedMap().at(EmoticonsMap::pictureName(number)));
           }});
  }
  ui.button("close_btn", "EmoticonsPanel.closeBtn",
            {this, [this] { ui.art()->setVisible(false); }});
}

}  // namespace bg
