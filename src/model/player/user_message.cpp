/*
 * Builds the message object that fits a server record, chosen by its category and type, and
 * reports reached levels to Facebook on the way. MyMessages stores the results.
 */
#include "model/player/user_message.h"

#include "app/app.h"
#include "app/services/social_event.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

constexpr std::int32_t ENGAGED_LEVEL = 6;

Ref<UserMessage> readLevelUp(const Value& record) {
  const auto message = fromJson<Ref<XPMessageLevelUp>>(record);
  // Tracked on reading, not on showing, so a record that is read twice is tracked twice.
  App::trackFacebookAppEvent(FacebookAppEvent::LEVEL_ACHIEVED, message->level);
  if (message->level == ENGAGED_LEVEL) App::trackFacebookAppEvent(FacebookAppEvent::IS_ENGAGED);
  return message;
}

Ref<UserMessage> read(const Text& kind, const Value& record) {
  if (kind == "XPMessage_LevelUp") return readLevelUp(record);
  if (kind == "XPMessage_LevelUnlock") return fromJson<Ref<XPMessageLevelUnlock>>(record);
  if (kind == "BonusMessage_InviteFriend") return fromJson<Ref<BonusMessageInviteFriend>>(record);
  // The caller gets null for a kind that the client does not know.
  return nullptr;
}

}  // namespace

Ref<UserMessage> UserMessage::create(const Value& record) {
  const auto category = fromJson<Text>(record["category"]);
  const auto type = fromJson<Text>(record["type"]);
  // "XPMessage" and "LevelUp" give "XPMessage_LevelUp", one of the names that read() compares.
  const Text kind = category + "_" + type;
  const Ref<UserMessage> message = read(kind, record);
  if (!message) return nullptr;
  // Replaces whatever id the record held; MyMessages finds messages by this value.
  message->id = kind;
  message->category = category;
  message->type = type;
  return message;
}

}  // namespace bg
