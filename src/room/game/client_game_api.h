#pragma once

#include "framework/t.h"
#include "protocol/game_api.h"
#include "room/game/base_game_api.h"
#include "runtime/data/handles.h"

namespace bg {

/// The base of a game. It overrides the callbacks that it needs, and answers with send().
class ClientGameAPI : public BaseGameAPI, public API_Message {
 public:
  explicit ClientGameAPI(const Ref<Container>& view) : BaseGameAPI(view) {}

  /// The own user; 0 before the container has named it.
  static std::int32_t getMyUserId() {
    return T::custom(CUSTOM_INFO_KEY_myUserId, 0).as<std::int32_t>();
  }

  /// The settings are available through T by then.
  virtual void gotCustomInfo(const API_GotCustomInfo&) {}
  virtual void gotUserInfo(const API_GotUserInfo&) {}
  virtual void gotUserDisconnected(const API_GotUserDisconnected&) {}
  virtual void gotKeyboardEvent(const API_GotKeyboardEvent&) {}

  virtual void gotMatchStarted(const API_GotMatchStarted&) {}
  virtual void gotStateChanged(const API_GotStateChanged&) {}
  virtual void gotMatchEnded(const API_GotMatchEnded&) {}
  /// The answer must hold API_DoAllStoreStateCalculation.
  virtual void gotRequestStateCalculation(const API_GotRequestStateCalculation&) {}

 protected:
  void dispatchMessage(const Record& message) override;
};
HANDLES(ClientGameAPI, gotCustomInfo, gotUserInfo, gotUserDisconnected, gotKeyboardEvent,
        gotMatchStarted, gotStateChanged, gotMatchEnded, gotRequestStateCalculation)

}  // namespace bg
