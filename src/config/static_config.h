#pragma once

#include "config/app_config.h"
#include "config/enum_message.h"
#include "config/user.h"

#include <map>

namespace bg {

/// What the configuration document says about this run, for everyone: `StaticConfig->config`.
class ConfigHolder final : public Object {
 public:
  Ref<AppConfig> config;  ///< null until the document has come
  std::int32_t my_user_id = 0;
  Ref<User> my_user;

  /// Takes the own user from a new configuration and tells everyone that it is there.
  void loaded();

  /// An Error when there is no such room.
  Ref<XML_room> getRoomXML(std::int32_t roomId) const;
  static Ref<XML_room> getRoomXML(std::int32_t roomId, const List<Ref<XML_room>>& rooms);

  /// Whether the player, in the lobby or against the bot, has not finished a match yet.
  bool isUserFirstMatch() const;
  bool isNewUserFirstMatch() const;

  /// What to show for a server's answer; null when there is no message of its own.
  EnumMessage getMessageDescription(EnumOperationAnswer answer) const;
  std::map<Text, EnumMessage> CUSTOM_JAVA_ERRORS;  ///< these come first

  /// "full": the player is blocked.
  Text blockType() const;

  /// A user's stored data as an object. What the server keeps for each game has that game's name in
  /// its key; here it has not.
  Dict stringEntries2Obj(const List<StringEntry>& pairs) const;
};
inline const PerWorld<ConfigHolder> StaticConfig;

}  // namespace bg
