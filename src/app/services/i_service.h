#pragma once

#include "app/services/bg_loader_event.h"
#include "app/services/promise.h"

#include <cstdint>

namespace bg {

/// How a request may arrive at the server.
enum class Arrival {
  /// Rather late than never.
  Late,
  /// Not once the player has been told that it failed: he can make it again, and would pay twice.
  InTime,
  /// Maybe twice, with the first reply lost unseen, since it shares its connection with others. So
  /// it changes nothing, and the game soon asks for a balance that came with it. When in doubt, do
  /// not take this.
  Repeatable
};

/// How one request is sent, and what becomes of the reply.
struct CallOptions {
  const char* successEvent = nullptr;  ///< null: none is raised
  const char* failEvent = nullptr;
  Arrival arrival = Arrival::Late;
  bool isRead = true;  ///< false: not even its pushed updates are acted on
  /// During the sign-in the latest request of its kind is held back until there is a session.
  bool waitsForGuid = false;
};

/// The operations of the game server's HTTP API. Results are raised on this object as
/// BGLoaderEvents; i_service.cpp lists each operation's method, fields and events.
///
///     ui.onService(BGLoaderEvent::GOT_SPINS, {this, &SlotPopup::gotSpins});
///     service()->getSpins();
///
/// A refusal is a reply too, so it raises the success event. The listener has to check the data: in
/// a refusal "status" is "error", and the fields that only a success brings are missing.
///
/// This class only builds the requests. An edition's service sends them.
class IService : public EventDispatcher {
 public:
  // The session.

  /// SERVICE_LOGIN or SERVICE_LOGIN_FAILED.
  virtual void login(const Text& accessToken);
  /// GUEST_LOGIN or SERVICE_LOGIN_FAILED.
  virtual void loginAsGuest();
  /// CONFIG_LOADED, or CONFIG_FAILED if that may pass; an unusable document is a fatal error. The
  /// "xp_rules" are null if their file is missing.
  virtual void loadConfig(std::int32_t userId);
  /// From now on pushed updates also arrive without a request.
  virtual void registerEvents();
  /// Stops the pushed updates and a running configuration load. Listeners stay.
  virtual void dispose();

  // The player.

  /// Read the result with `Balance::from`, which knows whose coins it tells.
  void getCoins(std::int32_t userId);
  /// The own balance may have changed unseen: asks for it until an answer tells it. A failed call
  /// does that by itself.
  virtual void doubtBalance();
  void getXp();
  void xpAction(std::int32_t actionId, std::int32_t count);
  void readBonusMessage(const List<Text>& types, const Text& matchString);
  void deleteBonusMessage(const Text& id, const Text& matchString);
  void deleteTutorial(const Text& name);
  void deleteTournamentTimerTooltip();
  void setVxfFeature(const Text& key, bool value);
  void setUserSource(const Text& source, const Text& affid = "");
  void getSubscriptions();
  void getUMT();
  void registerEmail(const Text& address);
  void showRatePopup();
  void rateApp(std::int32_t stars);
  /// Tells the game server what the player does.
  void trackEvent(const Text& type, const Text& subType = "", const Text& subSubType = "",
                  std::int32_t num = 1, const Value& attr = {});

  // Matches.

  void getLocations();
  void getRoom(std::int32_t locationId);
  void tryGiveFreeMatch(std::int32_t locationId);
  void getOpponent(bool force, std::int32_t locationId);
  void getOpponentMove(const Value& state);
  void getUserDetails(std::int32_t userId);
  void countRematch(const Text& matchId);
  void doubleOrNothing(const Text& matchId);
  /// Asks the hosting page to sell back what the match has lost.
  void recoupCoins(const Text& matchId);
  void blockUserChat();
  void enterTournamentLobby();

  // Side bets.

  void checkGbEvent(const Text& event, std::int32_t bet);
  /// IGB_PROCESS_EVENT_LOADED or IGB_PROCESS_EVENT_FAILED.
  virtual void processIGBEvent(std::int32_t userId, const Text& event, std::int32_t bet, bool win);
  void traceBetAndRollEvent();

  // Friends and leaderboards.

  /// Asks the social network for all friends. A guest gets LEADERBOARD_LOADED instead.
  virtual void loadLeaderboard(const Promise::Answer& callback);
  /// Calls back with the parsed reply, and raises no event.
  virtual void getFriendsDetails(const List<Text>& socialIds,
                                 const Callback<const Value&>& onSuccess,
                                 const Callback<>& onFail = {});
  void loadTopSegmented(const Value& type, const Value& period, std::int32_t archive = 0);
  void loadLeaderboardUserInfo(std::int32_t userId);
  void getUserFbId(std::int32_t userId);
  void getRecentRecipients(bool isInvite);
  virtual void sendInvite(const Text& socialId, const Text& matchString);
  void getInvitation();
  void answerOnInvitation(bool accept);
  void getUserGifts();
  void acceptGift(const Value& giftId, const Text& senderSocialId);
  virtual void sendGiftToUsers(const List<Text>& socialIds);
  void getFreeGiftsPopupValid();

  // Stores and coupons.

  void getCoinsStore();
  void checkDeserveCoins();
  void getSpecialSale(bool isWin, bool isDrop);
  void giveCoupon(const Value& couponId);
  void claimCoupon(const Value& couponId);
  void getVirtualItems();
  void getStoreItems(const Text& rnd);
  void purchaseItem(const Value& itemId);
  void useItem(std::int32_t userId, const Value& itemId, const Text& hash, bool isSingle);
  void selectItem(bool selected, const Value& itemId);

  // Bonuses.

  void loadSlotConfig(std::int32_t userId);
  void getSpins();
  void spin();
  void loadMegaBonusStage(std::int32_t userId);
  void collectMegaBonusStage(std::int32_t userId);

  // Mini-games.

  void loadSlotsConfig();
  void spinSlots(std::int32_t lines, double bet);
  void loadHighOrLowConfig();
  void highOrLowPlay(std::int32_t bet, const Value& dices, bool lower);
  void loadBlackJackConfig();
  void blackJackStart(std::int32_t bet);
  void splitBlackJack(const Value& matchId);
  void hitBlackJack(const Value& matchId);
  void doubleBlackJack(const Value& matchId);
  void standBlackJack(const Value& matchId);

 protected:
  /// Sends one request, whose body holds "method" and the operation's fields.
  virtual void callService(Dict body, const CallOptions& options = {});
};

}  // namespace bg
