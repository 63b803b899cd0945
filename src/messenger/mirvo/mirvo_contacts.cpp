/*
 * Keeps one contact list and a queue of callers. ask either answers from the list or queues the
 * caller, and the first in the queue has to send the request. received and failed empty the queue,
 * which lets a later ask start a new request.
 */
#include "messenger/mirvo/mirvo_contacts.h"

#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "framework/records/from_json.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

#include <utility>

namespace bg {

namespace {

Friend contactOf(const Text& id, const Value& entry) {
  const Text photo = encodeUrlPart(fromJson<Text>(entry["Photo"]));
  return {.id = id,
          .name = fromJson<Text>(entry["Name"]),
          .picture =
              AppSettings->MIRVO_SHARE_URL + "/photo_download?object_id=" + photo + "&filetype=JPG",
          .installedApp = fromJson<bool>(entry["Has"])};
}

}  // namespace

bool MirvoContacts::ask(const Ref<Promise>& promise, Selection select) {
  const Caller caller{promise, std::move(select)};
  // A list received at 1,000,000 ms answers until 1,299,999 ms; from 1,300,000 on it is requested
  // again.
  if (receivedAt_ && World::now() - *receivedAt_ < MV_FRIENDS_REQUEST_TIMEOUT) {
    answer(caller);
    return false;
  }
  waiting_.push_back(caller);
  return waiting_.size() == 1;
}

void MirvoContacts::received(const Value& reply) {
  all_.clear();
  if (const Value& book = reply["AppAddressBook"]; book.isDict()) {
    for (const auto& [id, entry] : book.as<Dict>()) {
      // The player's own entry is left out.
      if (Globals->userSocialId != id) all_.push_back(contactOf(id, entry));
    }
  }
  receivedAt_ = World::now();
  // The queue is emptied and the time set before the first answer, so a handler that asks again is
  // served from the new list and does not disturb this loop.
  for (const Caller& caller : std::exchange(waiting_, {})) answer(caller);
}

void MirvoContacts::failed() {
  for (const Caller& caller : std::exchange(waiting_, {})) {
    caller.promise->error(SocialEvent(SocialEvent::RESPONSE_FAILED));
  }
}

void MirvoContacts::answer(const Caller& caller) const {
  caller.promise->success(SocialEvent(SocialEvent::RESPONSE, caller.select(all_)));
}

}  // namespace bg
