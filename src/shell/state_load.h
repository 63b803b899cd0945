#pragma once

#include "app/screens/state_base.h"
#include "app/services/bg_loader_event.h"

namespace bg {

/// The way into every session: logs in to the game server, loads the configuration, starts all that
/// needs it, and enters the lobby. Each wait for the server ends on a screen with a way on.
class StateLoad final : public StateBase {
 public:
  void init() override;
  void setSize(std::int32_t width, std::int32_t height) override;
  void dispose() override;

 private:
  void showPicture(bool shown);
  void login();
  void loggedIn(const BGLoaderEvent& result);
  void loginLost(const BGLoaderEvent& failure);
  void loginFailed();
  void backToSignIn();
  void sessionExpired();
  void loadConfig();
  void configLost(const BGLoaderEvent& failure);
  void configLoaded(const BGLoaderEvent& result);
  bool tryAgain(const Callback<>& request);
  void checkLink();
  void tellBlocked();
  void startSession(const Value& document);
  bool needsUpdate() const;
  void demandUpdate();
  void waitForPlatform();
  void enterLobby();

  std::int32_t lostTries_ = 0;
  Callback<> afterOutage_;  // the request that waits for the network
  Text serverVersion_;      // the newest version of the app
};

}  // namespace bg
