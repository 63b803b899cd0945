#pragma once

#include "app/services/promise.h"

#include <cstdint>

namespace bg {

/// The adapter of the player's social network. Operations that a network lacks do nothing.
class ISocial : public EventDispatcher {
 public:
  /// Eventually raises SocialEvent::LOGIN_SUCCESS or LOGIN_FAILED.
  virtual void login();
  virtual void logout();
  virtual bool isSocialAuthenticated();
  /// The token for the game server's login; null when nobody is signed in.
  virtual Text getAccessToken();

  // Stories for the player's friends.
  virtual void shareLevelUp(std::int32_t xpLevel);
  virtual void shareMiniGameWinsInRow(const Value& story, std::int32_t count);
  virtual void shareUnlockLocation(std::int32_t locationId);
  virtual void shareWin(std::int32_t locationId, const Text& winType);
  virtual void shareWinFriend(std::int32_t locationId, std::int32_t opponentId);
  virtual void sharePlayedIn(std::int32_t locationId);
  virtual void shareTournamentWin(const Value& story);
  /// The scores are the player's own and the opponent's.
  virtual void shareGameScore(std::int32_t opponentId, const List<std::int32_t>& scores);
  virtual void shareSlotsWin();
  virtual void shareSlotsBigWin();
  virtual void shareSlotsFreeSpins();
  virtual void shareNewTournamentAccept(std::int32_t locationId);
  virtual void shareNewTournamentWin(std::int32_t userId, std::int32_t locationId);

  virtual void invite(const Text& socialId);
  virtual void sendGift(const Text& socialId);
  virtual void sendMultipleGifts(const Text& messageType = "");
  /// Sends a gift back to the friend who sent one.
  virtual void sentGiftToFriend(const Text& giftId, const Text& socialId, const Text& itemId = "");
  virtual void inviteToPlay(const Text& socialId, const Text& message, const Text& matchString,
                            const Text& requestId = "", bool hasApp = false);

  // Answered through the promise, with the list as the event's data.

  /// Friends who have the app, and those who don't.
  virtual void getFriends(bool withApp, bool withNoApp, const Ref<Promise>& promise);
  /// {permission, status} for each.
  virtual void getRightsToFriendsPresence(const Ref<Promise>& promise);
  virtual void getUsersInfo(const List<Text>& socialIds, std::int32_t width, std::int32_t height,
                            const Ref<Promise>& promise);
  /// The code of the currency that the user pays in.
  virtual void getUserCurrency(const Ref<Promise>& promise);

  /// Eventually raises SocialEvent::PERMISSION_SUCCESS or PERMISSION_FAILED.
  virtual void requestFriendsPresencePermission();

  virtual void dispose();
};

}  // namespace bg
