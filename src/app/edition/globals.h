#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/record.h"

#include <cstdint>
#include <optional>

namespace bg {

class Container;

/// The session's addresses and keys, also from settings.json.
struct GlobalSettings {
  GlobalSettings();

  // Store pages of the game and of the messenger app.
  Text IOS_BG_URL;
  Text ANDROID_BG_URL;
  Text IOS_MIRVO_URL;
  Text ANDROID_MIRVO_URL;
  // The prefixes of coupon links.
  Text IOS_COUPON_URL;
  Text ANDROID_COUPON_URL;
  Text FB_GRAPH_API_URL;
  Text APPSFLYER_DEVELOPER_KEY;  ///< identifies the app to the attribution service
  Text HASH_KEY;                 ///< signs the use of items; the game server has it, too
  Text STATIC_KEY;               ///< signs other requests; the game server has it, too
  Text USER_DATA_KEY;            ///< signs the user data that players store in the room server
  Text SUPPORT_MAIL;
};
FIELDS(GlobalSettings, IOS_BG_URL, ANDROID_BG_URL, IOS_MIRVO_URL, ANDROID_MIRVO_URL, IOS_COUPON_URL,
       ANDROID_COUPON_URL, FB_GRAPH_API_URL, APPSFLYER_DEVELOPER_KEY, HASH_KEY, STATIC_KEY,
       USER_DATA_KEY, SUPPORT_MAIL)

/// The state of the session: `Globals->userId`. A reset clears only the guid.
class SessionGlobals final : public GlobalSettings {
 public:
  static constexpr const char* AMAZON_BG_URL = "";
  static constexpr const char* FB_GRAPH_API_VERSION = "v2.2";
  static constexpr bool DYNAMIC_PRICES_ENABLED = false;
  /// The social network's display name.
  const Text SOCIAL_NAME;

  SessionGlobals();

  Text rootUrl;
  Text serviceUrl;
  Text errorUrl;
  Text fbAppId;
  /// The base addresses of the sounds and of the share pictures.
  Text getSoundsUrl() const { return rootUrl + "/sounds/"; }
  Text getShareIconsUrl() const { return rootUrl + "/icons/Share/"; }

  std::int32_t userId = 0;  ///< 0: not signed in
  Text userSocialId;
  std::optional<std::int32_t> xpLevel;  ///< empty until the player's XP is known
  bool isGuest = false;
  bool isNew = false;
  bool isPremium = false;

  /// The game server's session id. Once set it stays until the next reset.
  const Text& guid() const { return guid_; }
  void setGuid(const Text& guid);
  void resetApp() { guid_ = nullptr; }

  /// The coupon to offer in the lobby. Setting one dispatches COUPON_RECIEVED; "" clears it.
  const Text& coupon() const { return coupon_; }
  void setCoupon(const Text& coupon);

  bool isFirstBot = false;  ///< this is the player's first match, against the bot
  bool isUncheckedIGB = false;
  bool isPurchaseProcessing = false;
  bool useLongPolling = false;
  bool useLocalConfig = false;
  bool openStoreAfterDropPotential = false;
  bool hasMatchStartFailed = false;  ///< and the player has not been told yet
  Ref<Container> mainReelclip;       ///< the root of the display tree

  // Analytics labels: where a purchase, a gift or a share began.
  Text purchaseSource;
  Text sendGiftSource;
  Text shareSource;
  List<Value> achievement = List<Value>::make();  ///< achievements still to be shown

 private:
  Text guid_;
  Text coupon_ = "";
};
inline const PerWorld<SessionGlobals> Globals;

}  // namespace bg
