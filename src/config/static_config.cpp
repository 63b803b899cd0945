/*
 * Sets up the own user from a loaded configuration and answers questions about rooms, first
 * matches, server answers and stored user data. config must be set before loaded() is called,
 * which announces the configuration once the own user is ready. Methods that use config or my_user
 * do not test them for null, so they have to wait for that.
 */
#include "config/static_config.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "framework/errors/assertions.h"
#include "framework/logs/logger.h"
#include "framework/records/qdrjson.h"
#include "framework/t.h"

#include <algorithm>

namespace bg {

void ConfigHolder::loaded() {
  Stake::default_league_stage_id() = config->league_stage_id;
  my_user_id = config->extra_args.user_id;
  // A user not met before starts with the template profile from config; the next line replaces it
  // with the real one.
  my_user = User::staticGet(my_user_id);
  my_user->updateParams(config->user_info.params);
  StaticFunctions::debugPrint(QDRJSON::logText(my_user->params));
  // Comes last, so that listeners find my_user with its profile.
  App::dispatchEvent(AppEvent::APP_CONFIG_CREATED);
}

Ref<XML_room> ConfigHolder::getRoomXML(std::int32_t roomId) const {
  return getRoomXML(roomId, config->room_parameters.rooms);
}

Ref<XML_room> ConfigHolder::getRoomXML(std::int32_t roomId, const List<Ref<XML_room>>& rooms) {
  const auto found = std::find_if(rooms.begin(), rooms.end(), [=](const auto& room) {
    // The list may contain null entries, which are passed over.
    return room && room->room_id == roomId;
  });
  // Must precede the return, since end() cannot be dereferenced.
  General::assert_(found != rooms.end(), "room not found! room_id=" + std::to_string(roomId));
  return *found;
}

bool ConfigHolder::isUserFirstMatch() const {
  const bool againstPeople =
      Screens::currentStateIs(Screens::GAME) && !Screens::currentStateIs(Screens::SINGLE);
  // Both the own user and the one with the id in Globals must have no finished match.
  return !againstPeople && my_user->isFirstMatch() &&
         User::staticGet(Globals->userId)->isFirstMatch();
}

bool ConfigHolder::isNewUserFirstMatch() const {
  return config->user_info.params.is_new && isUserFirstMatch();
}

EnumMessage ConfigHolder::getMessageDescription(EnumOperationAnswer answer) const {
  if (answer.isNull()) return {};
  General::tmpTrace("Checking if we have a custom MessageDescription for message_code=", answer);
  const auto custom = CUSTOM_JAVA_ERRORS.find(answer.name());
  return custom == CUSTOM_JAVA_ERRORS.end() ? EnumMessage::byName(answer.name()) : custom->second;
}

Text ConfigHolder::blockType() const {
  return T::custom("blockType", "off").as<Text>();
}

Dict ConfigHolder::stringEntries2Obj(const List<StringEntry>& pairs) const {
  static constexpr const char* RATING = "game_rating";
  Dict object = Dict::make();
  for (const StringEntry& pair : pairs) {
    Text key = pair.key;
    // For a game_name of "chess", "game_rating_chess" is stored as "game_rating". A key that is
    // already plain "game_rating" becomes "game_rating_ILLEGAL", so it cannot overwrite that
    // rating. Other keys pass unchanged.
    if (key == RATING) {
      key += "_ILLEGAL";
    } else if (key == RATING + ("_" + config->game_name)) {
      key = RATING;
    }
    object.set(key, pair.value);
  }
  return object;
}

}  // namespace bg
