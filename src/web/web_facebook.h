/*
 * Declares an adapter with three ways of answering: shares and invitations give no answer, reads
 * settle the promise they are given, and the permission request dispatches an event. The private
 * `get` serves the reads from the Graph API, and `getUsersBatch` adds the splitting of long id
 * lists to it. A derived class can name another token function.
 */
#pragma once

#include "app/services/i_social.h"

#include <functional>

namespace bg {

struct HttpAnswer;

/// The web edition's social adapter. The hosting page shares, invites and sends gifts; friends,
/// permissions and the currency come from the Graph API.
class WebFacebook : public ISocial {
 public:
  // A reply with this field reloads the app instead of reaching a reader.
  static constexpr const char* ERROR_FIELD = "error";
  // The most ids in one request; 51 ids take two.
  static constexpr std::size_t FB_IDS_REQUEST_LIMIT = 50;

  static Ref<WebFacebook> getInstance();

  void login() override;
  void logout() override;
  Text getAccessToken() override;

  void shareLevelUp(std::int32_t xpLevel) override;
  void shareUnlockLocation(std::int32_t locationId) override;
  void shareWin(std::int32_t locationId, const Text& winType) override;
  void shareWinFriend(std::int32_t locationId, std::int32_t opponentId) override;
  void sharePlayedIn(std::int32_t locationId) override;
  void shareTournamentWin(const Value& story) override;
  void shareGameScore(std::int32_t opponentId, const List<std::int32_t>& scores) override;
  void shareSlotsWin() override;
  void shareSlotsBigWin() override;
  void shareSlotsFreeSpins() override;
  void shareNewTournamentAccept(std::int32_t locationId) override;
  void shareNewTournamentWin(std::int32_t userId, std::int32_t locationId) override;

  void invite(const Text& socialId) override;
  void sendGift(const Text& socialId) override;
  void sendMultipleGifts(const Text& messageType) override;
  void sentGiftToFriend(const Text& giftId, const Text& socialId, const Text& itemId) override;
  void inviteToPlay(const Text& socialId, const Text& message, const Text& matchString,
                    const Text& requestId, bool hasApp) override;

  void getFriends(bool withApp, bool withNoApp, const Ref<Promise>& promise) override;
  void getRightsToFriendsPresence(const Ref<Promise>& promise) override;
  void getUsersInfo(const List<Text>& socialIds, std::int32_t width, std::int32_t height,
                    const Ref<Promise>& promise) override;
  void getUserCurrency(const Ref<Promise>& promise) override;
  // The answer comes as PERMISSION_SUCCESS or PERMISSION_FAILED.
  void requestFriendsPresencePermission() override;

 protected:
  /// The page function that returns the access token.
  virtual const char* tokenFunction() const { return "qdr.backgammon.getAccessToken"; }

 private:
  // Defined in the source file; a declaration is enough here for the parameter of `getUsersBatch`.
  struct UsersQuery;
  using Reader = std::function<void(const Value& reply)>;

  // `read` runs only for a dictionary without an error field, and has to settle the promise
  // itself, at once or after a further request.
  void get(const Text& pathAndQuery, const Ref<Promise>& promise, Reader read);
  void getUsersBatch(UsersQuery query);
  void gotFriendsPermissions(const Value& granted);

  Text accessToken_;
};

}  // namespace bg
