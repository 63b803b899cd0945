#pragma once

#include "model/api/web_service.h"

namespace bg {

/// The game-server API of phones and tablets: logins that are bound to the device, and a poll in
/// place of the hosting page's pushes.
class MobileService : public WebService {
 public:
  static Ref<MobileService> getInstance();

  void login(const Text& accessToken) override;
  void loginAsGuest() override;
  void registerEvents() override { startPolling(); }
  /// A guest has no friends: LEADERBOARD_LOADED lists the player alone, and nothing calls back.
  void loadLeaderboard(const Promise::Answer& callback) override;

  /// Reports the token for push notifications.
  void setPwToken(const Text& pushWooshToken);
  /// Sends a serialized store purchase. PURCHASE_COMPLETE or PURCHASE_ITEM_FAIL.
  void reportPurchase(const Dict& purchase);

 protected:
  /// Adds the device's fields to "method" and the credentials. Only the latest login is answered.
  void sendLogin(Dict body, const char* successEvent);

 private:
  void gotLogin(const Value& reply, const char* successEvent);

  std::int32_t logins_ = 0;
};

/// The messenger edition's service, which logs in with the messenger's token.
class MirvoService final : public MobileService {
 public:
  static Ref<MirvoService> getInstance();

  void login(const Text& accessToken) override;
};

}  // namespace bg
