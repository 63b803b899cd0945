#pragma once

#include "config/document/xml_records.h"
#include "match/chat/chat_list.h"

namespace bg {

/// One row of the taunts panel. Its text turns red under the pointer.
class TauntItem final : public Container {
 public:
  explicit TauntItem(XML_taunt shown, double w = ChatList::DEFAULT_WIDTH,
                     std::uint32_t backgroundColor = ChatList::CREAM);

  const XML_taunt taunt;
};

}  // namespace bg
