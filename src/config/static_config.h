#pragma once

#include "config/document/app_config.h"
#include "config/messages/enum_message.h"
#include "config/user.h"

#include <map>

namespace bg {

/// The loaded configuration: `StaticConfig->config`.
class ConfigHolder final : public Object {
 public:
  Ref<AppConfig> config;  ///< null until it is loaded
  std::int32_t my_user_id = 0;
  Ref<User> my_user;

  /// Reads the own user from a new configuration and dispatches APP_CONFIG_CREATED.
  void loaded();

  /// An Error when there is no such room.
  Ref<XML_room> getRoomXML(std::int32_t roomId) const;
  static Ref<XML_room> getRoomXML(std::int32_t roomId, const List<Ref<XML_room>>& rooms);

  /// Whether the player, in the lobby or against the bot, has not finished a match yet.
  bool isUserFirstMatch() const;
  bool isNewUserFirstMatch() const;

  /// The message for a server answer; null when it has none.
  EnumMessage getMessageDescription(EnumOperationAnswer answer) const;
  std::map<Text, EnumMessage> CUSTOM_JAVA_ERRORS;  ///< these take precedence

  /// "full": the player is blocked.
  Text blockType() const;

  /// Converts a user's stored data to an object, removing the game's name from per-game keys.
  Dict stringEntries2Obj(const List<StringEntry>& pairs) const;
};
inline const PerWorld<ConfigHolder> StaticConfig;

}  // namespace bg
