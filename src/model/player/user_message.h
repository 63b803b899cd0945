#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// Something that the game server has kept for the player, to be shown once.
///
///     if (const auto levelUp = message.as<XPMessageLevelUp>()) ...
class UserMessage : public Object {
 public:
  /// Null for a record of an unknown kind.
  static Ref<UserMessage> create(const Value& record);

  Text id;  ///< category, "_" and type: the same for all messages of a kind
  Text category;
  Text type;
};

class XPMessageLevelUp final : public UserMessage {
 public:
  std::int32_t bonus = 0;  ///< coins for the new level
  std::int32_t xp = 0;
  std::int32_t level = 0;
  std::int32_t next_level_xp = 0;
};
FIELDS(XPMessageLevelUp, bonus, xp, level, next_level_xp)

class XPMessageLevelUnlock final : public UserMessage {
 public:
  std::int32_t level_id = 0;  ///< the location that is open now
  bool is_first_level = false;
};
FIELDS(XPMessageLevelUnlock, level_id, is_first_level)

class BonusMessageInviteFriend final : public UserMessage {
 public:
  std::int32_t bonus = 0;  ///< coins for playing with an invited friend
  Text matchString;
};
FIELDS(BonusMessageInviteFriend, bonus, matchString)

}  // namespace bg
