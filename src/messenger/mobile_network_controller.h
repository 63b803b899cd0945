#pragma once

#include "connection/server_connection.h"
#include "messenger/web_network_controller.h"
#include "runtime/world/timer.h"

namespace bg {

/// Tells the player when the network is lost, and that it is back by taking the message away. After
/// a long outage the game server has forgotten the player, and a new session begins.
class MobileNetworkController final : public WebNetworkController {
 public:
  static constexpr double LONGEST_OUTAGE = ServerConnection::VEXEL_SEND_ALIVE_EVERY_MILLI - 1000;

  MobileNetworkController();

 private:
  void networkChanged();
  void check();
  void lost();
  void isBack();
  void retry();

  const Ref<Timer> outage_ = make<Timer>(LONGEST_OUTAGE, 1);
  bool isTelling_ = false;  // the message shows
  bool isLong_ = false;     // and has done so for too long
};

}  // namespace bg
