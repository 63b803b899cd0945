/*
 * Keeps the list of a group's participants and passes messages to them. Who enters is added first
 * and then exchanged introductions with the others, before entered() lets the subclass send its
 * own state. Leaving runs the other way round, with the subclass first and the removal last.
 */
#include "localserver/game/rooms/channel_group.h"

#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

void introduce(const Participant& participant, const Participant& to) {
  to.tell(Got_user_connected{participant.userId, participant.id});
  to.tell(Got_stored_user_data{participant.userId, participant.profile()});
  if (participant.isOnline)
    to.tell(Got_stored_channel_data{participant.userId, participant.id, "CONN", true});
}

}  // namespace

void ChannelGroup::enter(const Ref<Participant>& participant) {
  participants_.push_back(participant);
  const auto now = static_cast<std::int32_t>(World::now());
  participant->tell(Got_my_channel_id{participant->id, participant->userId, now});
  // The newcomer is in the list already and so is introduced to itself too, but just once.
  for (const Ref<Participant>& other : participants_) {
    introduce(*other, *participant);
    if (other != participant) introduce(*participant, *other);
  }
  entered(participant);
}

void ChannelGroup::leave(const Ref<Participant>& participant, const Text& message) {
  leaves(participant);
  // Sent before the removal, so the one who leaves is also told.
  tellAll(Got_user_disconnected{participant->userId, participant->id, message});
  std::erase(participants_, participant);
}

void ChannelGroup::tellAll(const Record& message) const {
  for (const Ref<Participant>& participant : participants_) participant->tell(message);
}

void ChannelGroup::tell(std::int32_t userId, const Record& message) const {
  for (const Ref<Participant>& participant : participants_) {
    if (participant->userId == userId) participant->tell(message);
  }
}

bool ChannelGroup::isBack(const Participant& participant) const {
  return std::any_of(participants_.begin(), participants_.end(),
                     [&](const Ref<Participant>& other) {
                       // Ids are counted upwards, so a larger one means a later connection: of 12
                       // and 15, only 12 is superseded.
                       return other->userId == participant.userId && other->id > participant.id;
                     });
}

List<StringEntry> ChannelGroup::profileOf(std::int32_t userId) const {
  const auto participant =
      std::find_if(participants_.begin(), participants_.end(),
                   [=](const Ref<Participant>& each) { return each->userId == userId; });
  return participant == participants_.end() ? nullptr : (*participant)->profile();
}

}  // namespace bg::local
