#include "match/chat/chat_output.h"

#include "match/chat/chat_line_imp.h"
#include "model/match/game_event.h"

namespace bg {

namespace {
constexpr double MARGIN = 4;
constexpr double BUTTON_RISE = 174;
/// A changed client can send thousands of lines full of emoticons in one match.
constexpr std::size_t MOST_LINES = 200;
}  // namespace

ChatOutput::ChatOutput(const Ref<Container>& asset) : ui(asset) {
  const Ref<Container> board = ui.get("white_board");
  const Rect area = board->contentBounds();
  lineWidth_ = area.width - 2 * MARGIN;
  scroller_ = ui.own(ChatList::newScroller(
      {area.x + MARGIN, area.y + MARGIN, lineWidth_, area.height - 2 * MARGIN}));
  board->setArea({});  // the area only measures; taps must reach the list
  board->add(scroller_);
  board->setVisible(false);
  ui.toggle("show_btn", "chatOutput.showBtn", false, {this, &ChatOutput::toggle});
}

void ChatOutput::out(const Text& userName, const Text& chatLine) {
  // Two at once, so that the rows' colours still alternate.
  if (scroller_->getItems().size() >= MOST_LINES) scroller_->removeFirst(2);
  scroller_->addItem(
      make<ChatLineImp>(userName, chatLine, lineWidth_, ChatList::nextRowColour(*scroller_)));
  scroller_->scrollToMax();
}

void ChatOutput::toggle() {
  isOpened_ = !isOpened_;
  ui.show("white_board", isOpened_);
  const auto button = ui.get<ToggleButton>("show_btn");
  button->setY(button->y() + (isOpened_ ? -BUTTON_RISE : BUTTON_RISE));
  dispatch(ChatClickEvent(isOpened_));
}

}  // namespace bg
