#pragma once

#include "model/api/web_service.h"

namespace bg {

/// The local edition's game-server client, which logs in and polls for updates by itself. It is one
/// object across session resets, so its listeners keep hearing it.
class LocalService final : public WebService {
 public:
  static Ref<LocalService> getInstance();

  void login(const Text& accessToken) override;
  /// Loads the player's file from the development host where `Globals->useLocalConfig` is set.
  void loadConfig(std::int32_t userId) override;
  void registerEvents() override;
  void sendInvite(const Text& socialId, const Text& matchString) override;

 private:
  void gotLogin(const Value& reply);
  void gotConfigFile(const HttpAnswer& answer);

  std::int32_t logins_ = 0;  // only the answers to the latest login count
};

}  // namespace bg
