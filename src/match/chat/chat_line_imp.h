#pragma once

#include "match/chat/chat_list.h"

namespace bg {

/// One line of the chat's history: the sender's name in bold, then the text, with pictures in place
/// of its emoticon codes. Name and text are shown literally, never read as markup.
class ChatLineImp final : public Container {
 public:
  ChatLineImp(const Text& userName, const Text& chatLine, double w = ChatList::DEFAULT_WIDTH,
              std::uint32_t backgroundColor = ChatList::CREAM);
};

}  // namespace bg
