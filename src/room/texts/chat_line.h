/*
 * Holds one entry of a channel's chat: its sender, kind, time and content. The content sits in a
 * single Value that is either a text or a record, and the small query methods tell the two apart
 * and unwrap the record.
 */
#pragma once

#include "config/document/xml_records.h"
#include "config/user.h"
#include "runtime/data/enumeration.h"

namespace bg {

ENUMERATION(ChatLineType, WEB_INVITATION, VEXEL_MESSAGE, PUBLIC_CHAT, PRIVATE_CHAT, DEBUG)

/// A line of a channel's chat, with banned words filtered out.
struct ChatLine {
  Ref<User> from_user;
  ChatLineType chatLineType;
  Date date;
  bool isHistory = false;  ///< sent before this client joined the channel
  std::int32_t java_time_stamp_milliseconds = -1;
  Value line;  ///< a text, or a record

  static ChatLine createChat(const Ref<User>& from, bool isPrivate, const Value& content, Date date,
                             bool isHistory, std::int32_t timeStamp);
  static ChatLine createWebInvite(const Ref<User>& from, const Text& text);
  static ChatLine createInvite(ChatLineType type, const Ref<User>& from, Date date,
                               std::int32_t timeStamp);
  static ChatLine createInfoMessage(ChatLineType type, const Ref<User>& user);
  static ChatLine createDebugMessage(const Text& text);

  bool isSerializable() const { return line.kind() == Value::Kind::Record; }
  // Call it only when isSerializable() is true, since the kind is not checked here.
  Record getSerializable() const { return line.as<Record>(); }
  // The kind is tested first, so a text line gives false and is not read as a record.
  bool isTaunt() const { return isSerializable() && getSerializable().is<XML_taunt>(); }
  XML_taunt getTaunt() const { return line.as<XML_taunt>(); }

  static Text base64ToString(const Text& base64);
};
FIELDS(ChatLine, from_user, chatLineType, date, isHistory, java_time_stamp_milliseconds, line)

}  // namespace bg
