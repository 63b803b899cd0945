// The do-nothing defaults of the platform services.

#include "app/services/i_service.h"
#include "app/services/i_social.h"
#include "app/services/i_storage.h"

namespace bg {

// On this base a login raises neither its success nor its failure event, so code that waits for
// one of them goes on waiting unless a subclass overrides the operation.
void IService::login(const Text&) {}
void IService::loginAsGuest() {}
void IService::loadConfig(std::int32_t) {}
void IService::registerEvents() {}
void IService::dispose() {}
void IService::processIGBEvent(std::int32_t, const Text&, std::int32_t, bool) {}
// Neither callback is called, so the caller cannot tell this from a reply that is still on its
// way.
void IService::getFriendsDetails(const List<Text>&, const Callback<const Value&>&,
                                 const Callback<>&) {}
void IService::sendGiftToUsers(const List<Text>&) {}
// A request that reaches this version is dropped with its body, and neither of the events named in
// the options is raised.
void IService::callService(Dict, const CallOptions&) {}

void ISocial::login() {}
void ISocial::logout() {}
// This agrees with the null token below: nobody counts as signed in, even after login().
bool ISocial::isSocialAuthenticated() {
  return false;
}
Text ISocial::getAccessToken() {
  return {};
}
void ISocial::shareLevelUp(std::int32_t) {}
void ISocial::shareMiniGameWinsInRow(const Value&, std::int32_t) {}
void ISocial::shareUnlockLocation(std::int32_t) {}
void ISocial::shareWin(std::int32_t, const Text&) {}
void ISocial::shareWinFriend(std::int32_t, std::int32_t) {}
void ISocial::sharePlayedIn(std::int32_t) {}
void ISocial::shareTournamentWin(const Value&) {}
void ISocial::shareGameScore(std::int32_t, const List<std::int32_t>&) {}
void ISocial::shareSlotsWin() {}
void ISocial::shareSlotsBigWin() {}
void ISocial::shareSlotsFreeSpins() {}
void ISocial::shareNewTournamentAccept(std::int32_t) {}
void ISocial::shareNewTournamentWin(std::int32_t, std::int32_t) {}
void ISocial::invite(const Text&) {}
void ISocial::sendGift(const Text&) {}
void ISocial::sendMultipleGifts(const Text&) {}
void ISocial::sentGiftToFriend(const Text&, const Text&, const Text&) {}
void ISocial::inviteToPlay(const Text&, const Text&, const Text&, const Text&, bool) {}
// Here and in the other three operations that take a promise, neither success() nor error() is
// called, so the promise stays unanswered.
void ISocial::getFriends(bool, bool, const Ref<Promise>&) {}
void ISocial::getRightsToFriendsPresence(const Ref<Promise>&) {}
void ISocial::getUsersInfo(const List<Text>&, std::int32_t, std::int32_t, const Ref<Promise>&) {}
void ISocial::getUserCurrency(const Ref<Promise>&) {}
void ISocial::requestFriendsPresencePermission() {}
void ISocial::dispose() {}

void IStorage::init() {}
void IStorage::writeInfo() {}
// Together with the null from read(), this makes each lookup a miss, even directly after write()
// with the same address.
bool IStorage::has(const Text&) {
  return false;
}
Bytes IStorage::read(const Text&) {
  return {};
}
void IStorage::write(const Text&, const Bytes&) {}
void IStorage::remove(const Text&) {}
void IStorage::deleteAll() {}

}  // namespace bg
