/*
 * Collects the messages that the service delivers and tells listeners when a reply has arrived.
 * Records pass through UserMessage::create() into one list per world, from which screens copy and
 * later delete them.
 */
#include "model/player/my_messages.h"

#include "app/services/factory.h"
#include "runtime/core/per_world.h"

#include <algorithm>

namespace bg {

void MyMessages::init() {
  service()->listen(BGLoaderEvent::GOT_MESSAGES, {INSTANCE(), &MyMessages::gotMessages});
}

Ref<MyMessages> MyMessages::INSTANCE() {
  static const PerWorld<MyMessages> messages;
  return &*messages;
}

void MyMessages::deleteBonusMessage(const Ref<BonusMessageInviteFriend>& message) {
  // The server is told only when a message was really removed, so a second deletion sends nothing.
  if (remove(message)) service()->deleteBonusMessage(message->id, message->matchString);
}

void MyMessages::readBonusMessage(const List<Text>& categories, const Text& matchString) {
  service()->readBonusMessage(categories, matchString);
}

void MyMessages::gotMessages(const BGLoaderEvent& result) {
  const Value& records = result.data["messages"];
  if (!records.isList()) return;
  for (const Value& record : records.as<List<Value>>()) {
    // Records of an unknown kind give null and are skipped.
    if (const Ref<UserMessage> message = UserMessage::create(record)) messages_.push_back(message);
  }
  // Raised once per list, after the whole of it is stored, even if no message was added.
  dispatch(Event(UserMessageEvent::GOT_NEW_MESSAGES));
}

bool MyMessages::remove(const Ref<UserMessage>& message) {
  // Compares ids and not objects. UserMessage::create() sets the id to the kind, so another
  // message of that kind can match.
  const auto found = std::ranges::find_if(
      messages_, [&](const Ref<UserMessage>& stored) { return stored->id == message->id; });
  if (found == messages_.end()) return false;
  messages_.erase(found);
  return true;
}

}  // namespace bg
