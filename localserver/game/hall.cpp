/*
 * Keeps the guests who hear of each other, and passes messages to one user or to all. Who enters
 * is listed, learns its own channel id and is then introduced to the others and they to it.
 * Leaving runs the other way round, with the removal last. A user can be listed more than once
 * under different guest ids: tell reaches each of them, profileOf takes the first.
 */
#include "localserver/game/hall.h"

#include "runtime/world.h"

#include <algorithm>

namespace bg {

namespace {

void introduce(const Guest& guest, const Guest& to) {
  to.tell(Got_user_connected{guest.userId, guest.id});
  to.tell(Got_stored_user_data{guest.userId, guest.profile()});
  if (guest.isOnline) to.tell(Got_stored_channel_data{guest.userId, guest.id, "CONN", true});
}

}  // namespace

void Hall::enter(const Ref<Guest>& guest) {
  // Listed before the loop, the guest is introduced to itself as well, but only once.
  guests_.push_back(guest);
  const auto now = static_cast<std::int32_t>(World::current().clock().now());
  guest->tell(Got_my_channel_id{guest->id, guest->userId, now});
  for (const Ref<Guest>& other : guests_) {
    introduce(*other, *guest);
    if (other != guest) introduce(*guest, *other);
  }
  entered(guest);
}

void Hall::leave(const Ref<Guest>& guest, const Text& message) {
  leaves(guest);
  // The guest is still listed here, so it gets this notice too.
  tellAll(Got_user_disconnected{guest->userId, guest->id, message});
  std::erase(guests_, guest);
}

void Hall::tellAll(const Record& message) const {
  for (const Ref<Guest>& guest : guests_) guest->tell(message);
}

void Hall::tell(std::int32_t userId, const Record& message) const {
  for (const Ref<Guest>& guest : guests_) {
    if (guest->userId == userId) guest->tell(message);
  }
}

bool Hall::isBack(const Guest& guest) const {
  return std::any_of(guests_.begin(), guests_.end(), [&](const Ref<Guest>& other) {
    return other->userId == guest.userId && other->id != guest.id;
  });
}

List<StringEntry> Hall::profileOf(std::int32_t userId) const {
  const auto guest = std::find_if(guests_.begin(), guests_.end(),
                                  [=](const Ref<Guest>& each) { return each->userId == userId; });
  return guest == guests_.end() ? nullptr : (*guest)->profile();
}

}  // namespace bg
